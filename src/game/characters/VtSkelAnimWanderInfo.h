// Lets a character or an animal stroll around on its own.
#pragma once

#include "engine/scene/Component.h"

class VtSkelAnimWanderInfo final : public Component {
    CLASS_TYPE(VtSkelAnimWanderInfo)

public:
    float MoveSpeed = 5;  // world units a second
    // The side of the square that it strolls in, in tiles. The maximum is excluded.
    int32_t WanderTileRangeMin = 10, WanderTileRangeMax = 15;
};
