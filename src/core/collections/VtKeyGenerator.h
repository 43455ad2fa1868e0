// Generates the 64-bit keys of new items, objects and requests from the current second and a counter.
#pragma once

#include <cstdint>
#include <mutex>
#include <string_view>

class VtKeyGenerator {
public:
    static VtKeyGenerator& Instance();

    // Returns a unique key. Thread-safe. The arguments only document the call site.
    int64_t NewKey(std::string_view userID = {}, std::string_view comment = {});

private:
    static constexpr int64_t m_maxOrderCount = 10'000;  // keys in a second

    std::mutex m_mutex;
    int64_t m_orderCount = 0;
    int64_t m_LastDateTime = 0;
};
