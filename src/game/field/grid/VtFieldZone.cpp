#include "game/field/grid/VtFieldZone.h"

DESCRIBE_EMPTY(VtFieldZone, Component)
