// Shows the wait indicator and locks input while a routine waits for the server. ScreenLock.h tells how long.
#pragma once

#include "core/state/ScreenLock.h"

class PacketWait : public ScreenLock {
public:
    explicit PacketWait(eVtLock key);
};
