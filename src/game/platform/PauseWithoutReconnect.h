// A scope guard for opening a system screen. The screen pauses the game, and the guard prevents a reconnect afterwards.
#pragma once

#include "game/platform/VtPlatformMgr.h"

class PauseWithoutReconnect {
public:
    PauseWithoutReconnect() { Set(false); }
    ~PauseWithoutReconnect() { Set(true); }
    PauseWithoutReconnect(const PauseWithoutReconnect&) = delete;

private:
    static void Set(bool isOn) {
        if (VtPlatformMgr::IsInstancing()) VtPlatformMgr::Get()->IsPauseToReConnectCheck = isOn;
    }
};
