// Generates unique 64-bit keys for new items, objects and requests. The keys stay unique even if the clock is set back.
#pragma once

#include <cstdint>
#include <mutex>
#include <string>
#include <string_view>

class VtKeyGenerator {
public:
    static VtKeyGenerator& Instance();
    // The path of a file that keeps the keys unique if the clock is set back between two runs. The file stores the
    // earliest time that the next run may use in its keys. If the path is empty, nothing is saved.
    static inline std::string noteFile;

    // Returns a unique key. Thread-safe. The arguments only document the call site.
    int64_t NewKey(std::string_view userID = {}, std::string_view comment = {});

private:
    static constexpr int64_t m_maxOrderCount = 10'000;  // the most keys in one second

    void Begin();
    void Reserve();

    std::mutex m_mutex;
    int64_t m_orderCount = -1;   // the counter in the latest key; it restarts at 0 each second
    int64_t m_LastDateTime = 0;  // the time in the latest key, in seconds
    int64_t reservedUntil = 0;   // the time that noteFile contains, in seconds; 0 until the first key is made
};
