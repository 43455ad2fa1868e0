#include "game/field/grid/VtFieldTileMgr.h"

#include "game/NotBuilt.h"

DESCRIBE_EMPTY(VtFieldTileMgr, Component)

VtFieldZone* VtFieldTileMgr::GetFieldZone(int32_t) const { return NotBuilt(nullptr); }

bool VtFieldTileMgr::IsExistCraftingObject(int32_t, int32_t) const { return NotBuilt(false); }
