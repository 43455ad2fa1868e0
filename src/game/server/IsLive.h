// Tells whether the game server or the device itself answers requests. Before the login, both functions return false.
#pragma once

#include "core/state/VtNetworkState.h"

// Whether requests go to the game server.
inline bool IsLive() { return VtNetworkState::Kind == eVtNetworkKind::Nimbo; }
// Whether the device itself answers requests, instead of a server.
inline bool IsDeveloperMode() { return VtNetworkState::Kind == eVtNetworkKind::Client; }

// Call this before anything that only the game server can do. Without the server it shows a message and returns false.
bool RequireServer();
