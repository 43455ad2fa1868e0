#include "game/pet/field/VtPetAICtrl.h"

#include "game/NotBuilt.h"

DESCRIBE_EMPTY(VtPetAICtrl, Component)

VtWaypointMap VtPetAICtrl::MoveOnSquare(TileCoord baseCoord) { return NotBuilt(VtWaypointMap()); }

void VtPetAICtrl::TouchAnimation() { NotBuilt(); }
