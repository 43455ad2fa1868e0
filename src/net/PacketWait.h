// Shows the waiting sign and locks the player's input while a routine waits for the server. Both end with this object,
// however the routine ends.
#pragma once

#include <functional>

enum class eVtLock : int32_t;

class PacketWait {
public:
    explicit PacketWait(eVtLock key) : key(key) {
        if (setActive) setActive(key, true);
    }
    ~PacketWait() {
        if (setActive) setActive(key, false);
    }
    PacketWait(const PacketWait&) = delete;
    PacketWait& operator=(const PacketWait&) = delete;

    // Installed by the common windows, which own the sign.
    static inline std::function<void(eVtLock key, bool isActive)> setActive;

private:
    eVtLock key;
};
