/*
 * Fills a worn item from a server record or from plain ids. The item's data is set first, because
 * the SetByDB without parameters then looks up its row.
 */
#include "game/dress/CDEquipItem.h"

#include "generated/data/DBC_ItemData.h"
#include "generated/net/dbitems.h"

DESCRIBE(CDEquipItem, CDInventoryUniqItem, FIELD(SkinName), FIELD(IsDirtySkinColorID))

void CDEquipItem::SetByDB(const UserDressroomItem& record) {
    CDInventoryUniqItem::SetByDB(record);
    SetByDB();
}

void CDEquipItem::SetByDB(const VtDBEquipItem& record) {
    CDInventoryUniqItem::SetByDB(record);
    SetByDB();
}

void CDEquipItem::SetByDB(int32_t itemId, int32_t colorIdA, int32_t colorIdB) {
    Item_ID = itemId;
    SetSkinColorIdA(colorIdA);
    SetSkinColorIdB(colorIdB);
    SetByDB();
}

void CDEquipItem::SetByDB() {
    // If the item has no row, SkinName keeps its previous value.
    if (const Row<DBC_ItemData> item = ItemData()) SkinName = item->SkinName;
}
