// While it lives, a pause is no sign of a lost connection: the player is on a screen of the platform or the system.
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
