// What the whole game knows of its connection: which server it plays on, who the player is, and the server's clock. The
// request pipeline, VtNetwork, derives from this class and keeps it up to date.
#pragma once

#include "core/time/VtTimeSystem.h"

// Client: the device itself answers the game's requests, for developers. Nimbo: the live service.
enum class eVtNetworkKind : int32_t { None = 0, Client = 1, Http = 2, Nimbo = 3 };
ENUM_TYPE(eVtNetworkKind)

class VtNetworkState {
public:
    static inline eVtNetworkKind Kind = eVtNetworkKind::None;
    static Text m_userID;

    // The server's time in its last reply, and how far it is ahead of the device's.
    static inline Date PacketRecvServerTime;
    static inline TimeSpan PacketRecvTimeGap{0};

    // The current server time.
    static Date CalculateServerUtcNow() { return VtTimeSystem::UtcNow() + PacketRecvTimeGap; }
    static Date CalculateServerKstNow() { return VtTimeSystem::KstNow() + PacketRecvTimeGap; }
    static Date CalculateServerLocalNow() { return VtTimeSystem::Now() + PacketRecvTimeGap; }
};
