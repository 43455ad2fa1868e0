// The calculations for farming. The game shows their results, and the server applies them.
#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>

#include "generated/enums/Type_FarmType.h"

// Whether objects of this type, such as the mine, take several production orders and carry them out one at a time.
inline bool HasFarmSlots(Type_FarmType type) {
    return type == Type_FarmType::RESERVETYPE || type == Type_FarmType::RESERVEUSEITEMTYPE;
}

// The price of finishing the growth at once: the full price times the fraction of the growth time that remains, rounded
// up. It is at least 1.
inline int32_t FarmPassPrice(float remainSeconds, int32_t fullPrice, float growthSeconds) {
    if (fullPrice < 1 || remainSeconds <= 0 || growthSeconds <= 0) return 1;
    return int32_t(std::clamp(std::ceil(remainSeconds * float(fullPrice) / growthSeconds), 1.0f, 1e9f));
}

// Buffs shorten the growth time, first by lessSeconds and then by lessPercent. They never lengthen it.
inline int32_t BuffedGrowthTime(int32_t growthTime, int32_t lessSeconds, int32_t lessPercent) {
    const int64_t rest = std::max<int64_t>(0, int64_t(growthTime) - lessSeconds);
    return int32_t(std::min<int64_t>(growthTime, std::max<int64_t>(0, (100 - int64_t(lessPercent)) * rest / 100)));
}

// The extra experience from a buff of this many percent.
inline int32_t BuffedFarmExp(int32_t exp, int32_t percent) {
    return int32_t(int64_t(exp) * std::max(0, percent) / 100);
}
