/*
 * Registers the item slot component, without describing any of its fields.
 */
#include "game/items/VtUIBaseItemSlotInfo.h"

#include "game/NotBuilt.h"

DESCRIBE_EMPTY(VtUIBaseItemSlotInfo, Component)

void VtUIBaseItemSlotInfo::SetItemSlot(Row<DBC_ItemData> item, int32_t Item_Count) { NotBuilt(); }
