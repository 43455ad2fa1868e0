/*
 * Keeps the objects and zones of one field and answers questions about them: lookups, stacking,
 * guests at dishes, decoration points and zone locks. The dictionary `objects`, keyed by client
 * key, is the real store. The indexes by unique key and by item are derived from it, built on
 * first use and marked stale when an object changes its unique key or item. Objects report such
 * changes through `holder`, so they must enter and leave by way of AddFieldObject,
 * RemoveFieldObject and ClearObjects, which keep the dictionary, the indexes and `holder` in step.
 */
#include "game/field/model/CDField.h"

#include "core/collections/DictSearch.h"
#include "core/collections/VtKeyGenerator.h"
#include "core/collections/VtUtilList.h"
#include "data/indexes/VtNetGameData.h"
#include "data/rules/ItemGrade.h"
#include "game/edit/CDSkinItem.h"
#include "game/farm/parking/CDParkingObject.h"
#include "game/field/model/CDFieldObject.h"
#include "game/field/model/CDZone.h"
#include "game/field/model/TamingSpot.h"
#include "generated/data/DBC_FarmData.h"
#include "generated/data/DBC_FieldGroup.h"
#include "generated/data/DBC_FieldList.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_ZoneList.h"
#include "generated/enums/Ref_FieldGroup.h"
#include "generated/enums/Type_FarmType.h"
#include "generated/enums/Type_ItemPlaceType.h"
#include "generated/net/farming.h"

DESCRIBE(CDField, Context, FIELD(FieldName), FIELD(Field_UniqueKey), FIELD(Field_ID))

namespace {

using FieldObject = CDField::FieldObject;
using FieldObjects = CDField::FieldObjects;

bool HasUiLink(const CDFieldObject& object, Ref_UiLinkType type) {
    const Row<DBC_ItemData> item = object.ItemData();
    return item && item->UiLinkType == type;
}

// How many servings a new dish has, or how many harvests a new farm gives before it is used up. 0 if there is no limit.
int32_t InitialRemainCount(const CDFieldObject& object) {
    const Row<DBC_ItemData> item = object.ItemData();
    if (!item) return 0;
    if (item->Eatable) return item->EatableCnt;
    // Farms of another type than CONSUMETYPE can be harvested without limit, and gathering spots
    // are not BaseFarming, so both give 0.
    if (object.FarmingKind() != CDFieldObject::eFarmingKind::BaseFarming ||
        item->FarmType != Type_FarmType::CONSUMETYPE)
        return 0;
    const Row<DBC_FarmData> farm = DBC_FarmData::GetData(item->FarmId, true);
    return farm ? farm->LifeCnt : 0;
}

// The object's item, or null if the object doesn't count as decoration.
Row<DBC_ItemData> DecorationOf(const CDFieldObject& object, const List<int64_t>& ignore) {
    // An object of a locked zone doesn't count, whatever its item is.
    if (object.LockedZone_ID > 0 || ignore.Contains(object.FieldObject_ClientKey)) return nullptr;
    const Row<DBC_ItemData> item = object.ItemData();
    if (!item) return nullptr;
    // Gathering spots are also PRODUCETYPE, so the farm type has to keep them out.
    const bool isFarm =
        item->PlaceType == Type_ItemPlaceType::PRODUCETYPE && item->FarmType != Type_FarmType::COLLECTTYPE;
    return isFarm || item->PlaceType == Type_ItemPlaceType::FUNITURETYPE ? item : nullptr;
}

// Zero and negative points go to `minus`, and points from 1 upwards go to `plus`. The choice uses
// the points before GradedDecoPoint changes them.
void AddDecoPoint(int32_t itemId, int32_t points, int32_t& plus, int32_t& minus) {
    (points < 1 ? minus : plus) += GradedDecoPoint(points, itemId);
}

}  // namespace

// Objects are shared and can outlive the field. Clearing their `holder` keeps a later SetItem_ID
// or SetFieldObject_UniqueKey from calling a destroyed field.
CDField::~CDField() { ClearObjects(); }

void CDField::Clear() {
    ClearObjects();
    ZoneDic.clear();
}

// The unique-key index points into `objects`, so it has to be marked stale together with the
// clearing.
void CDField::ClearObjects() {
    InvalidateIndexes();
    for (const auto& [key, object] : objects) object->holder = nullptr;
    objects.clear();
}

// The copy gets clones, so changes to it don't reach `other`. The call to Clear is qualified to
// skip overrides in derived classes. `other` must be a different field, because this one is
// emptied before the copying starts.
void CDField::CopyFrom(const CDField& other) {
    FieldName = other.FieldName;
    Field_UniqueKey = other.Field_UniqueKey;
    Field_ID = other.Field_ID;
    CDField::Clear();
    for (const auto& [key, object] : other.objects) AddFieldObject(object->Clone());
    for (const auto& [zoneId, zone] : other.ZoneDic) ZoneDic.Set(zoneId, zone->Clone());
    RebuildSkinMap();
}

// An object with the same client key is removed first, which also takes it out of the indexes.
// `holder` must be set after that step: if the same object is added again, the removal has just
// reset it. A replaced object loses its place in the order and goes to the end.
void CDField::AddFieldObject(FieldObject object) {
    RemoveFieldObject(object.get());
    object->holder = this;
    // Read the key before the call that moves `object` away, because the order in which arguments
    // are evaluated is unspecified.
    const int64_t clientKey = object->FieldObject_ClientKey;
    const FieldObject& held = objects.Set(clientKey, std::move(object));
    // emplace keeps an existing entry, so of several objects with one unique key the oldest stays
    // findable. The index stores the address of the dictionary's own pointer and relies on that
    // address staying the same while the object is held.
    if (isKeyIndexBuilt) byUniqueKey.emplace(held->FieldObject_UniqueKey(), &held);
    byItem.Add(held->Item_ID(), held);
}

FieldObject CDField::AddFieldObject(int32_t Item_ID, int64_t parentClientKey, bool isFlip, int32_t tileCoordX,
                                    int32_t tileCoordY) {
    const int64_t clientKey = VtKeyGenerator::Instance().NewKey("Local Client", "CDFieldObject.Create");
    return AddFieldObject(Item_ID, clientKey, parentClientKey, isFlip, tileCoordX, tileCoordY);
}

FieldObject CDField::AddFieldObject(int32_t Item_ID, int64_t myClientKey, int64_t parentClientKey, bool isFlip,
                                    int32_t tileCoordX, int32_t tileCoordY) {
    auto object = std::make_shared<CDFieldObject>();
    object->FieldObject_ClientKey = myClientKey;
    object->SetItem_ID(Item_ID);
    // The object may take over the client key of one that is already in the field. If object 7
    // stands on object 5 and a new object 5 names 7 as its parent, the link would be circular, so
    // it isn't made. An unknown parent is ignored too.
    if (const FieldObject parent = GetFieldObjectByClientKey(parentClientKey); parent && !StandsOn(*parent, *object)) {
        object->Parent_ClientKey = parentClientKey;
        object->Parent_UniqueKey = parent->FieldObject_UniqueKey();
    }
    object->isFlip = isFlip;
    object->SetBaseTileCoord({tileCoordX, tileCoordY});
    // Needs the item id, so it must come after SetItem_ID.
    object->RemainCount = InitialRemainCount(*object);
    AddFieldObject(object);
    return object;
}

void CDField::AddPetTamingFieldObject() { AddFieldObject(MakeTamingSpot()); }

// Matches by client key and not by address, so a clone can be passed to remove the field's own
// object. For example, if three objects have the unique keys 10, 10 and 20, the index has 2
// entries for 3 objects, and removing one of them marks it stale.
bool CDField::RemoveFieldObject(const CDFieldObject* object) {
    if (!object) return false;
    // This pointer keeps the object alive until the end, even if the dictionary had the last other
    // reference.
    const FieldObject held = GetFieldObjectByClientKey(object->FieldObject_ClientKey);
    if (!held) return true;
    // If several objects share a unique key, byUniqueKey contains only one of them. In that case, don't erase the key,
    // but have the index built again on its next use.
    if (isKeyIndexBuilt && byUniqueKey.size() == objects.size())
        byUniqueKey.erase(held->FieldObject_UniqueKey());
    else
        isKeyIndexBuilt = false;
    byItem.Remove(held->Item_ID(), held);
    held->holder = nullptr;
    objects.Remove(held->FieldObject_ClientKey);
    return true;
}

bool CDField::RemoveFieldObjectByFieldObjectUniqueKey(int64_t uniqueKey) {
    // The temporary pointer lives until the call returns, so the object stays valid during its
    // removal. An unknown key gives null and thus false.
    return RemoveFieldObject(GetFieldObjectByFieldObjectUniqueKey(uniqueKey).get());
}

// Whether `object` is `base`, or is in a stack of objects on top of `base`.
bool CDField::StandsOn(const CDFieldObject& object, const CDFieldObject& base) const {
    const CDFieldObject* at = &object;
    // A chain without a circle visits at most all objects of the field, plus `object` itself if it
    // isn't in the field yet. With 3 objects that makes 4 checks. The limit ends the walk if the
    // links are circular.
    for (size_t steps = 0; at && steps <= objects.size(); ++steps) {
        if (at->FieldObject_ClientKey == base.FieldObject_ClientKey) return true;
        // The raw pointer stays valid because `objects` still owns the parent. A key that the
        // field lacks gives null and ends the walk.
        at = GetFieldObjectByClientKey(at->Parent_ClientKey).get();
    }
    return false;
}

void CDField::SettingParent() {
    // All links are reset first, so that StandsOn follows only links accepted in this run. Old
    // links could make a valid parent look circular.
    for (const auto& [key, object] : objects) object->Parent_ClientKey = 0;
    for (const auto& [key, object] : objects) {
        if (object->Parent_UniqueKey < 1) continue;
        const FieldObject parent = GetFieldObjectByFieldObjectUniqueKey(object->Parent_UniqueKey);
        // If A names B as its parent and B names A, the one that comes first in `objects` gets its
        // link, and the other stays without a parent.
        if (parent && !StandsOn(*parent, *object)) object->Parent_ClientKey = parent->FieldObject_ClientKey;
    }
}

// The exchange marks the index as built and tells whether it was already. Clearing it first drops
// pointers to entries that may no longer exist. Read `byUniqueKey` through this function unless
// isKeyIndexBuilt has been checked.
const CDField::KeyMap& CDField::UniqueKeyIndex() const {
    if (!std::exchange(isKeyIndexBuilt, true)) {
        byUniqueKey.clear();
        for (const auto& [key, object] : objects) byUniqueKey.emplace(object->FieldObject_UniqueKey(), &object);
    }
    return byUniqueKey;
}

const ItemIndex<CDFieldObject>& CDField::ItemsIndex() const {
    if (!byItem.IsBuilt()) {
        byItem.Begin();
        for (const auto& [key, object] : objects) byItem.Add(object->Item_ID(), object);
    }
    return byItem;
}

// Objects call this through `holder` when their unique key or item id changes. It does no
// rebuilding, so many changes in a row cost only one rebuild at the next lookup.
void CDField::InvalidateIndexes() {
    isKeyIndexBuilt = false;
    byItem.Invalidate();
}

FieldObjects CDField::FieldObjectList() const { return ValuesOf(objects); }

FieldObject CDField::GetFieldObjectByClientKey(int64_t key) const { return ValueOrNull(objects, key); }

FieldObject CDField::GetFieldObjectByFieldObjectUniqueKey(int64_t key) const {
    const KeyMap& index = UniqueKeyIndex();
    const auto found = index.find(key);
    return found == index.end() ? nullptr : *found->second;
}

// Returns a copy, so the caller may add or remove objects while going through it, which the span
// from ObjectsOfItem doesn't allow.
FieldObjects CDField::GetFieldObjectsByItemId(int32_t itemId) const {
    const auto found = ObjectsOfItem(itemId);
    return {found.begin(), found.end()};
}

FieldObjects CDField::GetFieldObjectsByItemGroupId(int32_t groupId) const {
    const auto found = ObjectsOfGroup(groupId);
    return {found.begin(), found.end()};
}

// Appends to `resultList` without clearing it, so results for several items can be collected.
void CDField::FindFieldObjectsByItemID(int32_t itemID, FieldObjects& resultList) const {
    std::ranges::copy(ObjectsOfItem(itemID), std::back_inserter(resultList));
}

FieldObject CDField::GetFieldObjectsByUILinkeType(Ref_UiLinkType type) const {
    return FirstWhere(objects, [&](const CDFieldObject& object) { return HasUiLink(object, type); });
}

FieldObjects CDField::GetFieldObjectListByUILinkeType(Ref_UiLinkType type) const {
    return ValuesWhere(objects, [&](const CDFieldObject& object) { return HasUiLink(object, type); });
}

// Finds only the objects directly on top of `object`, not those higher up in the stack.
FieldObjects CDField::GetChildFieldObject(const CDFieldObject& object) const {
    return ValuesWhere(
        objects, [&](const CDFieldObject& child) { return child.Parent_ClientKey == object.FieldObject_ClientKey; });
}

CDField::Zone CDField::GetZone(int32_t zoneID, bool bMake) {
    if (const Zone* zone = ZoneDic.Find(zoneID)) return *zone;
    if (!bMake) return nullptr;
    auto zone = std::make_shared<CDZone>();
    // The zone copies the field's key at this moment, so Field_UniqueKey must be set before zones
    // are made.
    zone->Field_UniqueKey = Field_UniqueKey;
    zone->Zone_ID = zoneID;
    return ZoneDic.Set(zoneID, std::move(zone));
}

std::vector<CDField::Zone> CDField::ZoneList() const { return ValuesOf(ZoneDic); }

// Existing zones stay as they are, because GetZone only makes the missing ones. Field_ID must be
// set before the call.
void CDField::SetClosedZoneList() {
    if (const auto rows = VtNetGameData::Get().GetZoneList(Field_ID))
        for (const auto& [zoneId, row] : *rows) GetZone(zoneId, true);
}

CDField::Zone CDField::GetZoneByUniqueKey(int32_t key) const {
    return FirstWhere(ZoneDic, [&](const CDZone& zone) { return zone.Zone_UniqueKey == key; });
}

CDField::Zone CDField::GetZoneByGroupID(int32_t groupId) const {
    return FirstWhere(ZoneDic, [&](const CDZone& zone) {
        const Row<DBC_ZoneList> row = zone.ZoneListData();
        return row && row->ZoneGroupId == groupId;
    });
}

int32_t CDField::GetZoneUniqueKeyByID(int32_t zoneId) const {
    const Zone* zone = ZoneDic.Find(zoneId);
    return zone ? (*zone)->Zone_UniqueKey : -1;
}

// Every state other than Opened counts as locked.
bool CDField::IsLockZoneID(int32_t zoneID) const {
    const Zone* zone = ZoneDic.Find(zoneID);
    return zone && (*zone)->ZoneState != eVtZoneState::Opened;
}

void CDField::ClearFoodInfo() {
    for (const auto& [key, object] : objects) object->ClearFoodInfo();
}

List<FieldObject> CDField::SetFoodInfo(List<UserFoodTableEx>& records, bool isClearAll) {
    // This return comes before the clearing, so isClearAll has no effect here.
    if (records.IsNone()) return {};
    if (isClearAll) ClearFoodInfo();
    auto dishes = List<FieldObject>::Empty();
    auto unmatched = List<UserFoodTableEx>::Empty();
    for (UserFoodTableEx& record : records) {
        const FieldObject dish = GetFieldObjectByFieldObjectUniqueKey(record.userFieldObjectId);
        if (!dish) {
            // Records without a matching object here are collected and handed back in `records`.
            unmatched.push_back(std::move(record));
            continue;
        }
        // The old guests are cleared only at a dish's first record, so that later records add to
        // the list. Two records for one dish leave it with two guests.
        if (VtUtil::AddItemToCollectionNoDuplicate(dishes, dish)) dish->ClearFoodInfo();
        dish->SetFoodInfo(record);
    }
    // Servings are counted once all guests are known. A dish with 5 servings and 2 guests has 3
    // left.
    for (const FieldObject& dish : dishes) dish->SetFoodInfoRemainCount();
    records = std::move(unmatched);
    return dishes;
}

void CDField::CalculateDecoPoint(int32_t& plus, int32_t& minus, int32_t& wrongPos, const List<int64_t>& ignore) const {
    for (const auto& [key, object] : objects) {
        const Row<DBC_ItemData> item = DecorationOf(*object, ignore);
        if (!item) continue;
        AddDecoPoint(object->Item_ID(), item->DecoPoint, plus, minus);
        // A misplaced object still adds to `plus`. `wrongPos` gets its points without the grade
        // and ignores objects worth less than 1 point or in the parking zone.
        if (item->DecoPoint >= 1 && object->IsWrongPosition() &&
            object->startZone_GroupID != CDParkingObject::Get()->ParkingZone_GroupID)
            wrongPos += item->DecoPoint;
    }
    CalculateSkinDecoPoint(plus, minus, wrongPos, ignore);
}

// The third number is unnamed because a skin can't be misplaced here, so it stays unchanged.
void CDField::CalculateSkinDecoPoint(int32_t& plus, int32_t& minus, int32_t&, const List<int64_t>& ignore) const {
    for (const auto& [key, skin] : SkinObjectDic) {
        const Row<DBC_ItemData> item = skin->ItemData();
        if (item && item->PlaceType == Type_ItemPlaceType::SKINTYPE && !ignore.Contains(skin->Item_ClientKey))
            AddDecoPoint(skin->Item_ID, item->DecoPoint, plus, minus);
    }
}

void CDField::CalculateDecoPenalty(int32_t& currentTileCount, int32_t& totalTileCount,
                                   const List<int64_t>& ignore) const {
    for (const auto& [key, object] : objects)
        if (const Row<DBC_ItemData> item = DecorationOf(*object, ignore)) currentTileCount += item->DecoPanaltyTileCnt;
    for (const auto& [zoneId, zone] : ZoneDic) {
        // Only opened zones contribute tiles to the total.
        const Row<DBC_ZoneList> row = zone->ZoneState == eVtZoneState::Opened ? zone->ZoneListData() : nullptr;
        if (row) totalTileCount += row->PlaceableTileCount;
    }
}

void CDField::LateUpdateZoneOpenCondition() {
    bool hasNext = false;
    for (const Zone& zone : ZoneList()) {
        zone->LateUpdateZoneOpenCondition();
        // Only the first ready zone in the field's order becomes the next to open. If A isn't
        // ready but B and C are, B is marked and C isn't. Each zone must update its condition
        // before this line reads it.
        zone->SetIsNextToOpen(zone->IsReadyToOpen() && !hasNext);
        hasNext |= zone->IsNextToOpen();
    }
}

void CDField::LateUpdateUpgradeObjectCondition() {
    if (IsShared()) return;  // the player can't upgrade objects of shared fields
    for (const auto& [key, object] : objects) object->SettingFieldObjectState();
}

Row<DBC_FieldList> CDField::FieldData() const { return DBC_FieldList::GetData(Field_ID, true); }

Type_FieldType CDField::FieldType() const {
    const Row<DBC_FieldList> row = FieldData();
    return row ? row->FieldType : Type_FieldType::Field;
}

// A field that the table doesn't list has the type Field, so it isn't shared.
bool CDField::IsShared() const {
    return FieldType() == Type_FieldType::Square || FieldType() == Type_FieldType::Association;
}

Ref_FieldGroup CDField::FieldGroup() const {
    const Row<DBC_FieldGroup> group = VtNetGameData::Get().GetFieldGroupByFieldID(Field_ID);
    return group ? Ref_FieldGroup(group->Value) : Ref_FieldGroup::Max;
}
