// Checks the level and the affection needed for a quest or a villager's request.
#pragma once

#include <cstdint>

// Whether a value lies within the limits of a table's row. 0 means no limit.
inline bool IsWithinLimits(int32_t value, int32_t least, int32_t most) {
    return (least == 0 || value >= least) && (most == 0 || value <= most);
}
