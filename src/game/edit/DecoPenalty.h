#pragma once

#include <cstdint>

#include "game/player/PenaltyWithoutTiles.h"

// How crowded a layout would be, in percent, less the player's buff. The order of the steps decides the rounding, and
// with it what is just within the limit.
inline float PenaltyOf(int64_t filled, int32_t total, int32_t buff) {
    if (buff >= 100 || filled == 0) return 0;
    if (total <= 0) return PenaltyWithoutTiles;
    return float(filled * 100) / float(total) * 0.01f * float(100 - buff);
}
