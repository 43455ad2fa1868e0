// Shows the waiting sign and locks the player's input while a routine waits for the server. Both end with this object,
// however the routine ends.
#pragma once

#include <cstdint>

enum class eVtLock : int32_t;

class PacketWait {
public:
    explicit PacketWait(eVtLock key);
    ~PacketWait();
    PacketWait(const PacketWait&) = delete;
    PacketWait& operator=(const PacketWait&) = delete;

private:
    eVtLock key;
};
