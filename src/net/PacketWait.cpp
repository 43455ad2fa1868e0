/*
 * Gives ScreenLock a function that forwards the key and its held state to Hooks::setPacketWait.
 */
#include "net/PacketWait.h"

#include "core/Hooks.h"
#include "generated/enums/eVtLock.h"

PacketWait::PacketWait(eVtLock key)
    : ScreenLock([](eVtLock key, bool isHeld) { Hooks::setPacketWait(key, isHeld); }, key) {}
