/*
 * Counts holds per callback and key, so overlapping locks free the input only when the last one
 * ends.
 */
#include "core/state/ScreenLock.h"

#include <map>

namespace {

std::map<std::pair<void (*)(eVtLock, bool), eVtLock>, int> holders;

}  // namespace

struct ScreenLock::Hold {
    Set set;
    eVtLock key;

    Hold(Set set, eVtLock key) : set(set), key(key) {
        ++holders[{set, key}];
        set(key, true);
    }
    ~Hold() {
        if (--holders[{set, key}] == 0) set(key, false);
    }
};

// Copies share this Hold and count once.
ScreenLock::ScreenLock(Set set, eVtLock key) : hold(std::make_shared<const Hold>(set, key)) {}
