// The sums of decoration that the game shows and the server settles.
#pragma once

#include <algorithm>
#include <cstdint>

// How crowded a home is, in percent. Worn clothes relieve it by so many percent. The server rounds in the same steps,
// so their order must stay.
inline float CrowdingPenalty(int32_t filledTiles, int32_t totalTiles, int32_t relief) {
    if (totalTiles <= 0) return 0;
    return float(filledTiles * 100) / float(totalTiles) * float(std::max(0, 100 - relief)) / 100;
}
