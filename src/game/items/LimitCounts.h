// Counts what the player has towards an item's limit. If the item has a group, the whole group counts. If it has only a
// limit-share group, the items of that group count, each with a weight. Otherwise the item alone counts.
#pragma once

#include "game/items/CDInventory.h"

class CDField;
class CDHome;

int64_t CountStacked(const CDInventory::StackList& stacks, int32_t itemId, const DBC_ItemData& item);
int64_t CountPlaced(const CDField& field, int32_t itemId, const DBC_ItemData& item);
// Counts the pieces in all rooms, loaded or not. The room with the key `exceptKey` is left out.
int64_t CountInRooms(const CDHome& home, int32_t itemId, const DBC_ItemData& item, int32_t exceptKey = 0);
