#include "game/field/objects/VtFieldObject.h"

#include "game/NotBuilt.h"

DESCRIBE_EMPTY(VtFieldObject, VtFieldDepthTrigger)

void VtFieldObject::PrepareForUI(Node& copy) { NotBuilt(); }

void VtFieldObject::SetSpawnedForUI(Node& copy, int32_t SpawnUI_ItemID) { NotBuilt(); }
