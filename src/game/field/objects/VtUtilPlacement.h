// Chooses where an object from the inventory or the shop is first put on the field.
#pragma once

#include "game/field/grid/TileCoord.h"

class CDField;
class VtPlacementObject;
struct DBC_ItemData;
enum class eVtFieldAreaKind : int32_t;

namespace VtUtil {

// Returns a tile near the last placed object of this item, or near the middle of the screen. The object may not fit
// there. If the last object stands on a table, this function may put the new object on the table at once.
//   isFirstSetting   if true, only farming items get a tile near earlier objects
//                    if false, the object is also flipped like the last placed one
//   IsFindNearCoord  no caller uses this result
TileCoord FindObjectPlacementTileCoord(const CDField& field, VtPlacementObject& object, bool isFirstSetting,
                                       bool& IsFindNearCoord);
// Finds the kind of area on which an item can be placed. Returns false if the item can't be placed as an object.
bool GetPlaceableAreaKind(const DBC_ItemData* item, eVtFieldAreaKind& kind);

}  // namespace VtUtil
