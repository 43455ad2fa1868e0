#include "game/field/objects/VtPlacementObjectWithBalloon.h"

DESCRIBE_EMPTY(VtPlacementObjectWithBalloon, VtPlacementObject)
