// A scope guard that keeps a pause from causing a reconnect, while a platform or system screen is open.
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
