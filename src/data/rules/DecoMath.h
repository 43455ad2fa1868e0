// The calculations for decoration. The game shows their results, and the server applies them.
#pragma once

#include <algorithm>
#include <cstdint>

// The penalty for a home that has objects but no tiles. It is far above DECO_PENALTY_LIMIT, but fits in an int32_t.
inline constexpr float PenaltyWithoutTiles = 1'000'000;

// How crowded a home is, in percent. The player's buffs can lower this value by `relief` percent. Don't reorder the
// operations. Otherwise, rounding could make the result differ from the server's.
inline float CrowdingPenalty(int32_t filledTiles, int32_t totalTiles, int32_t relief) {
    if (totalTiles <= 0) return 0;
    return float(filledTiles * 100) / float(totalTiles) * float(std::max(0, 100 - relief)) / 100;
}

// Like CrowdingPenalty, for a layout that is being edited. Keep the order of the operations, since it affects rounding.
inline float EditedCrowdingPenalty(int64_t filledTiles, int32_t totalTiles, int32_t relief) {
    if (relief >= 100 || filledTiles == 0) return 0;
    if (totalTiles <= 0) return PenaltyWithoutTiles;
    return float(filledTiles * 100) / float(totalTiles) * 0.01f * float(100 - relief);
}
