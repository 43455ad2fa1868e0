// Chooses where an object from the inventory or the shop is first put on the field.
#pragma once

#include "game/field/grid/TileCoord.h"

class CDField;
class VtPlacementObject;
struct DBC_ItemData;
enum class eVtFieldAreaKind : int32_t;

namespace VtUtil {

// Returns a tile next to the last placed object of the same item. Returns one near the middle of the screen if there
// is no such object, or if isFirstSetting is true and the item isn't used for farming. If the last object stands on a
// table with a free place, puts the new one there and returns a tile of the table's top. The new object may not fit on
// the returned tile.
// Sets IsFindNearCoord if the last object isn't in the scene, or if it stands on the ground and the tile adjoins it.
TileCoord FindObjectPlacementTileCoord(const CDField& field, VtPlacementObject& object, bool isFirstSetting,
                                       bool& IsFindNearCoord);
// The kind of area on which an item can be placed. False if the item isn't placed as an object.
bool GetPlaceableAreaKind(const DBC_ItemData* item, eVtFieldAreaKind& kind);

}  // namespace VtUtil
