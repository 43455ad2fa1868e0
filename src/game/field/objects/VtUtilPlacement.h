// Chooses where an object from the inventory or the shop is first put on the field.
#pragma once

#include "game/field/grid/TileCoord.h"

class CDField;
class VtPlacementObject;
struct DBC_ItemData;
enum class eVtFieldAreaKind : int32_t;

namespace VtUtil {

// Returns a tile next to the last placed object of the same item; or near the middle of the screen if there is none, or
// if this is the first object that is placed (isFirstSetting) and no farm. If the last one stands on a table with a
// free place, the object is put there, and the tile is one of the table's top. The object may not fit on the tile.
// IsFindNearCoord tells whether the tile adjoins an earlier object on the ground, or that object isn't on screen.
TileCoord FindObjectPlacementTileCoord(const CDField& field, VtPlacementObject& object, bool isFirstSetting,
                                       bool& IsFindNearCoord);
// The kind of area that takes an item; false for what is not placed as an object.
bool GetPlaceableAreaKind(const DBC_ItemData* item, eVtFieldAreaKind& kind);

}  // namespace VtUtil
