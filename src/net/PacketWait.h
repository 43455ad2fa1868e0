// Shows the wait indicator and locks input while a routine waits for the server. Both end with the routine; see
// ScreenLock.h.
#pragma once

#include "core/state/ScreenLock.h"

class PacketWait : public ScreenLock {
public:
    explicit PacketWait(eVtLock key);
};
