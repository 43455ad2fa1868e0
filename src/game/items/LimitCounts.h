// Counts what the player has towards an item's limit: all items of its group; without a group, those of its limit-share
// group, each with a weight; without either, the item alone.
#pragma once

#include "game/items/CDInventory.h"

class CDField;
class CDHome;

int64_t CountStacked(const CDInventory::StackList& stacks, int32_t itemId, const DBC_ItemData& item);
int64_t CountPlaced(const CDField& field, int32_t itemId, const DBC_ItemData& item);
// Counts the pieces in all rooms, loaded or not, except the one with this unique key.
int64_t CountInRooms(const CDHome& home, int32_t itemId, const DBC_ItemData& item, int32_t exceptKey = 0);
