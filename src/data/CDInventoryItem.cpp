/*
 * Describes the fields of bag entries, the observed ones apart from the plain ones, and finds an
 * entry's table row by its Item_ID.
 */
#include "data/CDInventoryItem.h"

#include "generated/data/DBC_ItemData.h"

DESCRIBE(CDInventoryItem, Context, FIELD(Item_ID), FIELD(ItemState), FIELD(IsEmpty),
         OBSERVED_AS(Item_Count, ItemCountProperty))
DESCRIBE(CDInventoryUniqItem, CDInventoryItem, FIELD(Item_UniqueKey), FIELD(BuffEndTime), FIELD(AvatarId),
         OBSERVED(SkinColorIdA), OBSERVED(SkinColorIdB))

Row<DBC_ItemData> CDInventoryItem::ItemData() const { return DBC_ItemData::GetData(Item_ID, true); }
