#include "core/collections/VtKeyGenerator.h"

#include "core/state/VtGameReset.h"
#include "engine/scene/Clock.h"

static const VtGameReset reset(VtGameReset::Application, [] { VtGameReset::Renew(VtKeyGenerator::Instance()); });

VtKeyGenerator& VtKeyGenerator::Instance() {
    static VtKeyGenerator generator;
    return generator;
}

int64_t VtKeyGenerator::NewKey(std::string_view, std::string_view) {
    std::lock_guard lock(m_mutex);
    int64_t second = (Clock::UtcTicks() + Clock::LocalOffsetTicks()) / Clock::TicksPerSecond;
    ++m_orderCount;
    if (second > m_LastDateTime) {
        m_LastDateTime = second;
        m_orderCount = 0;
    } else if (m_orderCount >= m_maxOrderCount) {
        // The second is used up, or the player has set the clock back. The next second is taken ahead of its time, so
        // that nobody waits and no key comes twice.
        ++m_LastDateTime;
        m_orderCount = 0;
    }
    return 101'000'000'000'000'000 + m_LastDateTime * m_maxOrderCount + m_orderCount;
}
