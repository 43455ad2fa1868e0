// Whether the game server or the device answers the game's requests. Both are false before the login has chosen.
#pragma once

#include "core/state/VtNetworkState.h"

// Whether the game server answers.
inline bool IsLive() { return VtNetworkState::Kind == eVtNetworkKind::Nimbo; }
// Whether the device itself answers.
inline bool IsDeveloperMode() { return VtNetworkState::Kind == eVtNetworkKind::Client; }

// Whether the game server answers. If not, a message says why nothing happens. Call it before what only the server
// does.
bool RequireServer();
