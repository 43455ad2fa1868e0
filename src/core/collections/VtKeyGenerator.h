// Generates the 64-bit keys of new items, objects and requests from the current second and a counter. A file records
// until when keys may be in use, so that no key repeats if the clock is set back between two runs.
#pragma once

#include <cstdint>
#include <mutex>
#include <string>
#include <string_view>

class VtKeyGenerator {
public:
    static VtKeyGenerator& Instance();
    // The path of the file that records up to which second keys are reserved; empty for no file. The application sets
    // this path at its start.
    static inline std::string noteFile;

    // Returns a unique key. Thread-safe. The arguments only document the call site.
    int64_t NewKey(std::string_view userID = {}, std::string_view comment = {});

private:
    static constexpr int64_t m_maxOrderCount = 10'000;  // the most keys in one second

    void Begin();
    void Reserve();

    std::mutex m_mutex;
    int64_t m_orderCount = -1;   // the latest key's number within its second
    int64_t m_LastDateTime = 0;  // the time of the latest key, in seconds
    int64_t reservedUntil = 0;   // the second up to which noteFile reserves keys; 0 before the first key
};
