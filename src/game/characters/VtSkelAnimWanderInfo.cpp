#include "game/characters/VtSkelAnimWanderInfo.h"

DESCRIBE(VtSkelAnimWanderInfo, Component, FIELD(MoveSpeed), FIELD(WanderTileRangeMin), FIELD(WanderTileRangeMax))
