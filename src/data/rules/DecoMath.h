// The sums of decoration that the game shows and the server settles.
#pragma once

#include <algorithm>
#include <cstdint>

// The penalty of objects in a home without tiles: over any limit, yet safe to show and to convert to an integer.
inline constexpr float PenaltyWithoutTiles = 1'000'000;

// How crowded a home is, in percent. Worn clothes relieve it by so many percent. The server rounds in the same steps,
// so their order must stay.
inline float CrowdingPenalty(int32_t filledTiles, int32_t totalTiles, int32_t relief) {
    if (totalTiles <= 0) return 0;
    return float(filledTiles * 100) / float(totalTiles) * float(std::max(0, 100 - relief)) / 100;
}

// The penalty of a layout that is being edited. It rounds in other steps, which decide what is just within the limit.
inline float EditedCrowdingPenalty(int64_t filledTiles, int32_t totalTiles, int32_t relief) {
    if (relief >= 100 || filledTiles == 0) return 0;
    if (totalTiles <= 0) return PenaltyWithoutTiles;
    return float(filledTiles * 100) / float(totalTiles) * 0.01f * float(100 - relief);
}
