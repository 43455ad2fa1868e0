// Sums what counts against the same holding limit as an item: its group, else its limit-share group by weight, else
// the item itself.
#pragma once

#include "game/items/CDInventory.h"

class CDField;
class CDHome;

int64_t CountStacked(const CDInventory::StackList& stacks, int32_t itemId, const DBC_ItemData& item);
int64_t CountPlaced(const CDField& field, int32_t itemId, const DBC_ItemData& item);
// In all rooms, loaded or not, except the one with this unique key.
int64_t CountInRooms(const CDHome& home, int32_t itemId, const DBC_ItemData& item, int32_t exceptKey = 0);
