#include "game/edit/LayoutRequests.h"

#include "core/collections/DictSearch.h"
#include "engine/base/Members.h"
#include "game/edit/skins/SkinChangeRecords.h"
#include "game/field/model/CDFieldObject.h"
#include "game/field/model/CDZone.h"
#include "generated/net/field.h"
#include "generated/net/guild.h"
#include "generated/net/localhome.h"

namespace {

using Objects = FieldChanges::Objects;

// Makes the request's entries for objects. Saved objects are identified by their server ids, and new ones by client
// keys.
template <class Entry>
List<Entry> MakeEntries(const Objects& objects, const LayoutChanges& changes) {
    auto entries = List<Entry>::Empty();
    for (const auto& [key, object] : objects) {
        Entry& entry = entries.emplace_back();
        object->ApplyToVO(entry);
        auto& record = *entry.fieldObject;
        if (record.id > 0) entry.clientKey = 0;
        if (const CDField::Zone zone = changes.field.GetZoneByUniqueKey(record.zoneSeq); zone && zone->IsInvented)
            record.zoneSeq = 0;
        if (entry.clientParentKey <= 0 || changes.objects.newFieldObjectDic.Contains(entry.clientParentKey)) continue;
        // The parent isn't new, so parentId replaces clientParentKey. If `parent` is null, FollowMoves has already set
        // parentId.
        const CDField::FieldObject parent = changes.field.GetFieldObjectByClientKey(entry.clientParentKey);
        if (parent) record.parentId = parent->IsInvented ? 0 : parent->FieldObject_UniqueKey();
        if (parent || record.parentId > 0) entry.clientParentKey = 0;
    }
    return entries;
}

List<int64_t> ServerIdsOf(const Objects& objects) {
    auto ids = List<int64_t>::Empty();
    for (const auto& [key, object] : objects)
        if (object->FieldObject_UniqueKey() > 0) ids.push_back(object->FieldObject_UniqueKey());
    return ids;
}

// Converts skin changes for the request. Without changes, the request contains null, not an empty list.
template <class Record>
List<ZoneSkinInfo> MakeSkinList(const List<Record>& records) {
    List<ZoneSkinInfo> skins;
    for (const Record& record : records) {
        ZoneSkinInfo& skin = skins.emplace_back();
        skin.zoneSeq = record.SkinItem_ZoneUniqueKey;
        skin.type = record.SkinType;
        skin.skinItemId = record.Item_ID;
    }
    return skins;
}

// If the player has put an object into the bag and sold an equal item from the bag, the two changes become one: the
// object is sold directly from the field. For each item id, at least one item is still sold from the bag.
void SellStoredObjects(LayoutChanges& changes) {
    for (const CDField::FieldObject& object : ValuesOf(changes.objects.removeFieldObjectDic)) {
        int32_t* sold = changes.items.sellStackItemDic.Find(object->Item_ID());
        if (!sold || *sold < 2) continue;
        --*sold;
        changes.objects.removeFieldObjectDic.Remove(object->FieldObject_ClientKey);
        changes.objects.sellFieldObjectDic.Set(object->FieldObject_ClientKey, object);
    }
}

// Counts the items that are sold from the inventory. This includes objects that were placed and sold in the same edit,
// because the server still has them in the inventory.
CDInventory::StackCounts CountStackSales(const LayoutChanges& changes) {
    auto sales = CDInventory::StackCounts::Empty();
    for (const auto& [key, object] : changes.objects.sellFieldObjectDic)
        if (object->FieldObject_UniqueKey() <= 0 && object->Item_UniqueKey <= 0) ++sales[object->Item_ID()];
    for (const auto& [itemId, count] : changes.items.sellStackItemDic) sales[itemId] += count;
    for (const VtPacketInvenToSellSkinItem& skin : changes.skins.GetInvenToSellList())
        sales[skin.Item_ID] += skin.Count;
    return sales;
}

template <class Request>
void FillCommon(Request& req, const LayoutChanges& changes) {
    using Entry = decltype(req.moveFieldObjects)::value_type;
    req.fieldSeq = changes.field.Field_UniqueKey;
    req.deployNewFieldObjects = MakeEntries<Entry>(changes.objects.newFieldObjectDic, changes);
    req.moveFieldObjects = MakeEntries<Entry>(changes.objects.modifiedFieldObjectDic, changes);
    req.storeFieldObjectIds = ServerIdsOf(changes.objects.removeFieldObjectDic);
    req.changeSkin = MakeSkinList(changes.skins.GetInvenToZoneList());
    req.storeSkin = MakeSkinList(changes.skins.GetZoneToInvenList());
}

// Appends a record for the developer mode. Copies the members that `source` and the record have in common.
template <class Record, class Source>
void Append(List<Record>& records, const Source& source) {
    CopyTo(records.emplace_back(), source);
}

template <class Record>
void AppendAll(List<Record>& records, const Objects& objects) {
    records = List<Record>::Empty();
    for (const auto& [key, object] : objects) Append(records, *object);
}

}  // namespace

FieldEditReq MakeFieldEditReq(LayoutChanges changes) {
    SellStoredObjects(changes);
    FieldEditReq req;
    FillCommon(req, changes);
    req.sellFieldObjectIds = ServerIdsOf(changes.objects.sellFieldObjectDic);
    req.sellInventoryStackItems = CountStackSales(changes);
    req.sellSkin = MakeSkinList(changes.skins.GetZoneToSellList());
    return req;
}

GuildFieldEditReq MakeGuildFieldEditReq(const LayoutChanges& changes, int64_t editTime) {
    GuildFieldEditReq req;
    FillCommon(req, changes);
    req.editTime = editTime;
    return req;
}

REQ_FIELD_EDIT MakeDeveloperFieldEditReq(const LayoutChanges& changes) {
    REQ_FIELD_EDIT req;
    req.FieldUniqueKey = changes.field.Field_UniqueKey;
    AppendAll(req.FieldObjectKeyPairs, changes.field.FieldObjectDic());
    // If a parent was put away and placed again, its children refer to it by its old keys (see FollowMoves).
    // FieldObjectDic lacks these keys, so add them here.
    for (const Objects* objects : {&changes.objects.newFieldObjectDic, &changes.objects.modifiedFieldObjectDic})
        for (const auto& [key, object] : *objects)
            if (object->Parent_UniqueKey > 0)
                req.FieldObjectKeyPairs.push_back({object->Parent_ClientKey, object->Parent_UniqueKey});
    AppendAll(req.InvenToFieldObjects, changes.objects.newFieldObjectDic);
    AppendAll(req.FieldObjectToInvens, changes.objects.removeFieldObjectDic);
    AppendAll(req.FieldObjectMoves, changes.objects.modifiedFieldObjectDic);
    for (const auto& [key, object] : changes.objects.sellFieldObjectDic) {
        if (object->FieldObject_UniqueKey() > 0)
            Append(req.FieldObjectSells, *object);
        else if (object->Item_UniqueKey > 0)
            Append(req.InvenUniqItemSells, *object);
    }
    for (const auto& [key, unique] : changes.items.sellUniqItemDic) Append(req.InvenUniqItemSells, *unique);
    for (const auto& [itemId, count] : CountStackSales(changes)) {
        VtPacketInvenStackItemSell& sale = req.InvenStackItemSells.emplace_back();
        sale.Item_ID = itemId;
        sale.Item_Count = count;
    }
    req.InvenToZoneSkinItems = changes.skins.GetInvenToZoneList();
    req.ZoneToInvenSkinItems = changes.skins.GetZoneToInvenList();
    req.ZoneToSellSkinItems = changes.skins.GetZoneToSellList();
    return req;
}
