/*
 * Represents the skin on one wall or floor of a zone, built from server records or copied from
 * another skin. The skin type has two sources: the item's row in the table, and placeSkinType as
 * the fallback when there is no row. That fallback lets a bare surface with item id 0 still know
 * its kind.
 */
#include "game/edit/CDSkinItem.h"

#include "core/collections/VtKeyGenerator.h"
#include "engine/base/Format.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/net/dbhome.h"
#include "generated/net/field.h"

DESCRIBE(CDSkinItem, CDInventoryItem, FIELD(Zone_UniqueKey), FIELD(FieldObject_UniqueKey), FIELD(Item_UniqueKey),
         FIELD(placeSkinType))

CDSkinItem::CDSkinItem(Type_ItemPlaceSkinType skinType) : placeSkinType(skinType) {
    Item_ClientKey = VtKeyGenerator::Instance().NewKey("Local Client", "CDFieldObject.Create");
}

CDSkinItem::CDSkinItem(const ZoneSkinInfo& record) : CDSkinItem(record.type) {
    SetByDB(record.zoneSeq, record.skinItemId);
}

void CDSkinItem::SetByDB(int32_t zoneUniqueKey, int32_t itemId) {
    Zone_UniqueKey = zoneUniqueKey;
    Item_ID = itemId;
}

void CDSkinItem::SetByDB(const VtDBSkinItem& record) {
    SetByDB(record.Zone_UniqueKey, record.Item_ID);
    placeSkinType = record.placeSkinType;
}

void CDSkinItem::SetItem(const CDSkinItem& other) {
    *this = other;
    // Has to follow the assignment, because the lookup uses the item just copied. Without a row,
    // it returns the type copied from the other skin.
    placeSkinType = GetItemPlaceSkinType();
}

void CDSkinItem::Clear() {
    Item_UniqueKey = 0;
    // No new client key is made here; only the constructors generate one.
    Item_ClientKey = 0;
    Item_ID = 0;
    SetItem_Count(0);
}

Type_ItemPlaceSkinType CDSkinItem::GetItemPlaceSkinType() const {
    const Row<DBC_ItemData> item = ItemData();
    return item ? item->PlaceSkinType : placeSkinType;
}

std::string CDSkinItem::ToString() const {
    const Row<DBC_ItemData> item = Item_ID != 0 ? ItemData() : nullptr;
    return Format("[CDSkinItem] Zone_UniqueKey : {0}, Item_Name : {1}, Item_ID : {2}, ItemClientKey : {3}",
                  Zone_UniqueKey, item ? item->GetName() : Text(""), Item_ID, Item_ClientKey);
}
