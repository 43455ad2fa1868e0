// A scope guard that shows the wait indicator and locks input while a routine waits for the server.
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
