#include "game/field/objects/VtUtilPlacement.h"

#include "game/NotBuilt.h"

TileCoord VtUtil::FindObjectPlacementTileCoord(const CDField&, VtPlacementObject&, bool, bool&) {
    return NotBuilt(TileCoord());
}
bool VtUtil::GetPlaceableAreaKind(const DBC_ItemData*, eVtFieldAreaKind&) { return NotBuilt(false); }
