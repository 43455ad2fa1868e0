// These functions count how much of an item's limit the player has used. Items with the same ItemGroupId or
// LimitShareGroupId share a limit.
#pragma once

#include "game/items/CDInventory.h"

class CDField;
class CDHome;

int64_t CountStacked(const CDInventory::StackList& stacks, int32_t itemId, const DBC_ItemData& item);
int64_t CountPlaced(const CDField& field, int32_t itemId, const DBC_ItemData& item);
// Counts the copies of the item in all rooms, except in the room with the key `exceptKey`.
int64_t CountInRooms(const CDHome& home, int32_t itemId, const DBC_ItemData& item, int32_t exceptKey = 0);
