// The hot-air balloon and the ship: placed objects that are pointed at from the edge of the screen.
#pragma once

#include "game/field/objects/VtPlacementObject.h"

class VtPlacementObjectWithBalloon final : public VtPlacementObject {
    CLASS_TYPE(VtPlacementObjectWithBalloon)
};
