// The state of the connection, for the whole game: the kind of server, the player's ID and the server's clock.
// VtNetwork, which sends the requests, derives from this class and updates the state.
#pragma once

#include "core/time/VtTimeSystem.h"

// Client: the developer mode, in which the device itself answers the game's requests. Nimbo: the live service.
enum class eVtNetworkKind : int32_t { None = 0, Client = 1, Http = 2, Nimbo = 3 };
ENUM_TYPE(eVtNetworkKind)

class VtNetworkState {
public:
    static inline eVtNetworkKind Kind = eVtNetworkKind::None;
    static Text m_userID;

    // The time in the server's last reply, and how far the server's clock is ahead of the device's clock.
    static inline Date PacketRecvServerTime;
    static inline TimeSpan PacketRecvTimeGap{0};

    // The current server time.
    static Date CalculateServerUtcNow() { return VtTimeSystem::UtcNow() + PacketRecvTimeGap; }
    static Date CalculateServerKstNow() { return VtTimeSystem::KstNow() + PacketRecvTimeGap; }
    static Date CalculateServerLocalNow() { return VtTimeSystem::Now() + PacketRecvTimeGap; }
};
