#include "net/PacketWait.h"

#include "core/Hooks.h"
#include "generated/enums/eVtLock.h"

PacketWait::PacketWait(eVtLock key) : key(key) { Hooks::setPacketWait(key, true); }

PacketWait::~PacketWait() { Hooks::setPacketWait(key, false); }
