// Makes the 64-bit keys by which the client names new items, objects and requests: the second, and a counter within it.
#pragma once

#include <cstdint>
#include <mutex>
#include <string_view>

class VtKeyGenerator {
public:
    static VtKeyGenerator& Instance();

    // A key that no other call has had. From any thread. The texts tell readers of the calling code who asks.
    int64_t NewKey(std::string_view userID = {}, std::string_view comment = {});

private:
    static constexpr int64_t m_maxOrderCount = 10'000;  // keys in a second

    std::mutex m_mutex;
    int64_t m_orderCount = 0;
    int64_t m_LastDateTime = 0;
};
