/*
 * Fills inventory records from server or local database rows and describes their members to the
 * engine's type system. The conversions write into an existing record, so whatever a row doesn't
 * carry keeps its earlier value. Dye colours go through setters that call a virtual hook, which
 * lets a subclass react while a row is still being loaded.
 */
#include "game/items/CDInventoryItem.h"

#include "engine/base/Members.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/net/dbitems.h"
#include "generated/net/guild.h"
#include "generated/net/items.h"

DESCRIBE(CDInventoryItem, Context, FIELD(Item_ClientKey), FIELD(Item_ID), FIELD(ItemName),
         OBSERVED_AS(Item_Count, ItemCountProperty), FIELD(ItemState), FIELD(IsEmpty))
DESCRIBE(CDInventoryStackItem, CDInventoryItem, FIELD(Item_TypeSortIndex), FIELD(Item_SortIndex), FIELD(isNewItem))
DESCRIBE(CDInventoryUniqItem, CDInventoryItem, FIELD(Item_UniqueKey), FIELD(isNewItemMark), OBSERVED(SkinColorIdA),
         OBSERVED(SkinColorIdB), FIELD(BuffEndTime), FIELD(AccessorySlot), FIELD(AvatarId))

void CDInventoryItem::CopyTo(CDInventoryItem& destObject) const {
    ::CopyTo(destObject.GetType(), &destObject, GetType(), this);
}

// Id 0 stands for an empty slot, so it isn't reported as unknown.
Row<DBC_ItemData> CDInventoryItem::ItemData() const { return DBC_ItemData::GetData(Item_ID, Item_ID != 0); }

// Changes only the id and count; the client key, state, sort indexes and new mark stay as they
// were.
void CDInventoryStackItem::SetByDB(const UserStackItem& record) {
    Item_ID = record.itemId;
    SetItem_Count(record.count);
}

void CDInventoryStackItem::SetGuildItemByDB(const GuildStackItem& record) {
    Item_ID = record.itemId;
    SetItem_Count(record.count);
}

// The order matters: ItemData() below looks up the row by Item_ID. The dye hook first runs before
// AccessorySlot and AvatarId are updated, so an override would still see their old values.
void CDInventoryUniqItem::SetByDB(const UserDressroomItem& record) {
    Item_UniqueKey = record.id;
    Item_ID = record.itemId;
    SetSkinColorIdA(record.skinColorIdA);
    SetSkinColorIdB(record.skinColorIdB);
    AccessorySlot = Type_AccessorySlot(record.slot);
    AvatarId = record.avatarId;

    const Row<DBC_ItemData> item = ItemData();
    // Without a table row there are no defaults, so the record's colours stay, even below 1.
    if (!item) return;
    // With a record colour of 0 and SkinColorAId 7, the dye is set to 0, then 7, and the hook runs
    // both times.
    if (item->IsSkinColorA && SkinColorIdA() < 1) SetSkinColorIdA(item->SkinColorAId);
    if (item->IsSkinColorB && SkinColorIdB() < 1) SetSkinColorIdB(item->SkinColorBId);
}

// Older records don't say in which slot an accessory is worn. For such a record, assumes the first slot.
void CDInventoryUniqItem::SetByDB(const VtDBUniqItem& record) {
    ::CopyTo(*this, record);
    // The item's type isn't checked: any record with AvatarId 3 and slot NONE gets ACC_SLOT_1,
    // while AvatarId 0 keeps NONE.
    if (AvatarId > 0 && AccessorySlot == Type_AccessorySlot::NONE) AccessorySlot = Type_AccessorySlot::ACC_SLOT_1;
}

// Stores the colour before calling the hook, so an override reads the new value. The hook runs
// even if the colour is unchanged.
void CDInventoryUniqItem::SetSkinColorIdA(const int32_t& colorId) {
    SkinColorIdAProperty = colorId;
    OnChangeSkinColorID();
}

void CDInventoryUniqItem::SetSkinColorIdB(const int32_t& colorId) {
    SkinColorIdBProperty = colorId;
    OnChangeSkinColorID();
}
