/*
 * Finds loaded fields, zones and objects, tracks the current field, and adds up decoration points.
 * `fields` is keyed by owner and unique key and has no rooms, so a room can be reached only
 * through m_CurrentField, and searches of `fields` alone miss it. For rooms that aren't loaded,
 * RoomDic supplies the data: SetCurrentField saves the furniture there before it unloads a room,
 * and the point totals read the stored points. GetUserFarmSlotDataById fills in a farming object's
 * first slots on demand.
 */
#include "game/player/CDHome.h"

#include "core/collections/DictSearch.h"
#include "data/indexes/VtNetGameData.h"
#include "game/edit/CDRoomInfo.h"
#include "game/field/grid/VtFieldTileMgr.h"
#include "game/field/model/CDField.h"
#include "game/field/model/CDFieldObject.h"
#include "game/field/model/CDZone.h"
#include "game/field/objects/ObjectManager.h"
#include "generated/data/DBC_FarmSlotData.h"
#include "generated/data/DBC_FieldGroup.h"
#include "generated/data/DBC_FieldList.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/Ref_FieldGroup.h"
#include "generated/enums/Ref_PriceType.h"
#include "generated/net/farming.h"

DESCRIBE(CDHome, Context, FIELD(m_MainFieldUniqueKey), FIELD(m_CurrentField), FIELD(RoomDic), FIELD(FieldHavCount))

namespace {

using Field = CDHome::Field;

// The fallback is used only if the group has no table row.
int32_t MainFieldOf(Ref_FieldGroup group, int32_t fallback) {
    const Row<DBC_FieldGroup> row = DBC_FieldGroup::GetData(group, true);
    return row ? row->FieldId : fallback;
}

}  // namespace

int32_t CDHome::VelmoraFieldID() { return MainFieldOf(Ref_FieldGroup::Home, 1); }

int32_t CDHome::MyVillaFieldID() { return MainFieldOf(Ref_FieldGroup::Villa, 300); }

// The table maps a main field to itself, and a room to the main field to which it belongs.
bool CDHome::IsMainField(int32_t fieldId) { return VtNetGameData::Get().GetMainFieldID(fieldId) == fieldId; }

void CDHome::ClearField() {
    for (const auto& [key, field] : fields) field->Clear();
}

CDHome::RoomInfo CDHome::CurrentRoominfo() const {
    // Fields of other owners may reuse the player's keys. Without the check for a common field,
    // the square could return the info of one of the player's rooms.
    return m_CurrentField && !IsInCommonField() ? GetRoomInfoByUniqueKey(m_CurrentField->Field_UniqueKey) : nullptr;
}

int32_t CDHome::CurrentFieldID() const { return m_CurrentField ? m_CurrentField->Field_ID : 0; }

int32_t CDHome::CurrentFieldUniqueKey() const { return m_CurrentField ? m_CurrentField->Field_UniqueKey : 0; }

bool CDHome::IsCurrent(Type_FieldType type) const { return m_CurrentField && m_CurrentField->FieldType() == type; }

void CDHome::SetCurrentField(Field field) {
    // A field that isn't a room counts as another field even if its key is the same, because keys
    // repeat between owners. Going from room 7 to a square with key 7 unloads the room, but
    // setting room 7 again doesn't. A null field doesn't unload the room either.
    const bool isOtherField =
        field && (field->Field_UniqueKey != CurrentFieldUniqueKey() || field->FieldType() != Type_FieldType::Room);
    if (isInRoom() && isOtherField) {
        // This must happen before Clear, which drops the objects, and before m_CurrentField
        // changes, because CurrentRoominfo reads it. A room without an info is still cleared.
        if (const RoomInfo room = CurrentRoominfo()) {
            room->Furniture.clear();
            for (const auto& [key, object] : m_CurrentField->FieldObjectDic())
                room->Furniture.Set(object->FieldObject_UniqueKey(), object->Item_ID());
        }
        m_CurrentField->Clear();
    }
    m_CurrentField = std::move(field);
}

void CDHome::SettingCurrentField(Type_FieldType type, bool isGuildReload) {
    Field field =
        m_MainFieldUniqueKey > 0 && !isGuildReload ? FindLoaded(Owner::Player, m_MainFieldUniqueKey) : nullptr;
    if (!field)
        field = FirstWhere(fields, [&](const CDField& loaded) {
            const Row<DBC_FieldList> row = loaded.FieldData();
            return row && row->FieldType == type && row->BuyPriceType == Ref_PriceType::DEFAULT;
        });
    // If neither search finds a field, the current one stays.
    if (field) SetCurrentField(std::move(field));
}

Field CDHome::FindLoaded(Owner owner, int32_t key) const { return ValueOrNull(fields, KeyOf(owner, key)); }

Field CDHome::FindOwnField(int32_t uniqueKey) const {
    // The player's room isn't in `fields`, so the current field is checked first. Common fields
    // are excluded because their keys may equal a key of the player's.
    if (m_CurrentField && m_CurrentField->Field_UniqueKey == uniqueKey && !IsInCommonField()) return m_CurrentField;
    return FindLoaded(Owner::Player, uniqueKey);
}

std::vector<Field> CDHome::OwnFields() const {
    // A field is the player's if its key, looked up under Owner::Player, leads back to the same
    // object. Comparing the keys alone would let in a guild field that shares its key with one of
    // the player's fields.
    return ValuesWhere(
        fields, [&](const CDField& field) { return FindLoaded(Owner::Player, field.Field_UniqueKey).get() == &field; });
}

std::vector<Field> CDHome::GetFieldList() const { return ValuesOf(fields); }

Field CDHome::GetFieldByUniqueKey(int32_t uniqueKey) const {
    if (m_CurrentField && m_CurrentField->Field_UniqueKey == uniqueKey) return m_CurrentField;
    if (Field own = FindLoaded(Owner::Player, uniqueKey)) return own;
    // The last resort accepts a field of any owner. If several share the key, the first in the
    // dictionary wins.
    return FirstWhere(fields, [&](const CDField& field) { return field.Field_UniqueKey == uniqueKey; });
}

Field CDHome::GetFieldByFieldID(int32_t fieldId) const {
    return FirstWhere(fields, [&](const CDField& field) { return field.Field_ID == fieldId; });
}

Field CDHome::GetFieldByZoneID(int32_t zoneId) const {
    return FirstWhere(fields, [&](const CDField& field) { return field.ZoneDic.Contains(zoneId); });
}

Field CDHome::GetFieldByFieldObjectUniqueKey(int64_t uniqueKey) const {
    // Prefers the player's own fields, which may come after the square's field in the dictionary.
    Field found;
    for (const auto& [key, field] : fields) {
        if (!field->IsHaveFieldObjectByFieldObjectUniqueKey(uniqueKey)) continue;
        if (key == KeyOf(Owner::Player, field->Field_UniqueKey)) return field;
        // Remembers the first match of another owner, but goes on in case one of the player's
        // fields also has the object.
        if (!found) found = field;
    }
    return found;
}

Field CDHome::GetFieldByFieldGroupType(Ref_FieldGroup group) const {
    const Row<DBC_FieldGroup> row = DBC_FieldGroup::GetData(group, true);
    return row ? GetFieldByFieldID(row->FieldId) : nullptr;
}

CDHome::RoomInfo CDHome::GetRoomInfoByUniqueKey(int32_t uniqueKey) const { return ValueOrNull(RoomDic, uniqueKey); }

CDHome::RoomInfo CDHome::GetRoomInfoByFieldID(int32_t fieldId) const {
    return FirstWhere(RoomDic, [&](const CDRoomInfo& room) { return room.Field_ID == fieldId; });
}

int32_t CDHome::GetFieldHavCount(int32_t fieldId) const {
    const int32_t* count = FieldHavCount.Find(fieldId);
    return count ? *count : 0;
}

bool CDHome::HasRoom() const {
    // RoomDic also lists main fields, so an entry alone doesn't prove that there is a room.
    return FirstWhere(RoomDic, [](const CDRoomInfo& room) { return room.FieldType() == Type_FieldType::Room; }) !=
           nullptr;
}

CDHome::FieldObject CDHome::GetFieldObjectByFieldObjectUniqueKey(int64_t uniqueKey) const {
    const Field field = GetFieldByFieldObjectUniqueKey(uniqueKey);
    return field ? field->GetFieldObjectByFieldObjectUniqueKey(uniqueKey) : nullptr;
}

CDHome::FieldObjects CDHome::FindFieldObjectsByItemID(int32_t itemId) const {
    FieldObjects found;
    for (const auto& [key, field] : fields) field->FindFieldObjectsByItemID(itemId, found);
    return found;
}

CDHome::FieldObjects CDHome::GetFieldObjectsByItemGroupId(int32_t itemGroupId) const {
    FieldObjects found;
    for (const Field& field : OwnFields())
        if (IsMainField(field->Field_ID))
            std::ranges::copy(field->ObjectsOfGroup(itemGroupId), std::back_inserter(found));
    return found;
}

CDHome::FieldObjects CDHome::GetAllFoodList() const {
    FieldObjects dishes;
    // Dishes in the player's current room aren't included, because rooms aren't in `fields`.
    for (const auto& [key, field] : fields)
        for (const auto& [clientKey, object] : field->FieldObjectDic())
            if (const Row<DBC_ItemData> item = object->ItemData(); item && item->Eatable) dishes.push_back(object);
    return dishes;
}

bool CDHome::IsCheckPlacementObject(int32_t itemGroupId, int32_t grade) const {
    const VtNetGameData& tables = VtNetGameData::Get();
    // Away from home, every loaded field counts, whatever its main field.
    const bool isAway = IsInCommonField() || ObjectManager::GetCurFieldType() == FieldType::FriendHome;
    const int32_t mainFieldId = tables.GetMainFieldID(CurrentFieldID());

    Dict<int32_t, Field> searched;  // by field id
    // Without a main field to compare with, the search is limited to the current field. If there
    // is no current field either, only the grid below can give a match.
    if (!isAway && mainFieldId < 1) {
        if (m_CurrentField) searched.Set(CurrentFieldID(), m_CurrentField);
    } else {
        for (const auto& [key, field] : fields)
            if (isAway || tables.GetMainFieldID(field->Field_ID) == mainFieldId) searched.Set(field->Field_ID, field);
    }
    for (const auto& [fieldId, field] : searched)
        for (const FieldObject& object : field->ObjectsOfGroup(itemGroupId))
            if (const Row<DBC_ItemData> item = object->ItemData(); item && item->Grade >= grade) return true;

    // The grid is asked only after the fields had no match. Without a grid, the answer is false.
    const VtFieldTileMgr* grid = VtFieldTileMgr::Get();
    return grid && grid->IsExistCraftingObject(itemGroupId, grade);
}

std::shared_ptr<CDZone> CDHome::GetZone(int32_t zoneId) const {
    // The current field comes first because GetFieldByZoneID can't find the zones of a room.
    const Field field =
        m_CurrentField && m_CurrentField->ZoneDic.Contains(zoneId) ? m_CurrentField : GetFieldByZoneID(zoneId);
    return field ? field->GetZone(zoneId) : nullptr;
}

std::shared_ptr<CDZone> CDHome::GetZoneByUniqueKey(int32_t uniqueKey) const {
    return m_CurrentField ? m_CurrentField->GetZoneByUniqueKey(uniqueKey) : nullptr;
}

int32_t CDHome::GetZoneUniqueKey(int32_t zoneId) const {
    return m_CurrentField ? m_CurrentField->GetZoneUniqueKeyByID(zoneId) : -1;
}

// One loaded field that has the zone unlocked is enough. A zone that isn't in `fields` counts as
// not open, and this includes the zones of the current room.
bool CDHome::IsCheckZoneOpen(int32_t zoneId) const {
    return FirstWhere(fields, [&](const CDField& field) {
               return field.ZoneDic.Contains(zoneId) && !field.IsLockZoneID(zoneId);
           }) != nullptr;
}

void CDHome::LateUpdateOpenCondition() {
    // The loop runs over a copy, so it stays valid even if `fields` changes during these calls.
    for (const Field& field : GetFieldList()) {
        field->LateUpdateZoneOpenCondition();
        field->LateUpdateUpgradeObjectCondition();
    }
}

// The results are added to the arguments, so the caller sets them to 0 first. Without a current
// field they stay unchanged.
void CDHome::CalculateDecoPoint(int32_t& plus, int32_t& minus, int32_t& wrongPos, const List<int32_t>& ignoreFieldIds,
                                const List<int64_t>& ignoreClientKeys) const {
    if (!m_CurrentField) return;
    if (isInRoom()) return CalculateDecoPointCurrentField(plus, minus, wrongPos, ignoreFieldIds, ignoreClientKeys);
    for (const auto& [key, field] : fields)
        if (field->FieldType() == Type_FieldType::Field && !ignoreFieldIds.Contains(field->Field_ID))
            field->CalculateDecoPoint(plus, minus, wrongPos, ignoreClientKeys);
    // These rooms aren't loaded, so their stored points are used. With 300 points outdoors and
    // rooms of 50 and 80, plus becomes 430.
    for (const auto& [key, room] : RoomDic)
        if (room->FieldType() == Type_FieldType::Room && !ignoreFieldIds.Contains(room->Field_ID))
            plus += room->m_LimitedDeco;
}

void CDHome::CalculateDecoPointCurrentField(int32_t& plus, int32_t& minus, int32_t& wrongPos,
                                            const List<int32_t>& ignoreFieldIds,
                                            const List<int64_t>& ignoreClientKeys) const {
    if (!m_CurrentField) return;
    if (!ignoreFieldIds.Contains(CurrentFieldID())) {
        m_CurrentField->CalculateDecoPoint(plus, minus, wrongPos, ignoreClientKeys);
        // The limit applies to the whole of plus, including what the caller passed in. Starting
        // from 0, a room with 120 points and a maximum of 100 gives 100.
        if (const RoomInfo room = isInRoom() ? CurrentRoominfo() : nullptr) plus = std::min(plus, room->MaxDeco());
    }
    // Only an outdoor field has rooms to add. They are added even if the field itself is in
    // ignoreFieldIds, since each room is checked by its own id.
    if (!IsCurrent(Type_FieldType::Field)) return;

    const VtNetGameData& tables = VtNetGameData::Get();
    const Row<DBC_FieldGroup> group = tables.GetFieldGroupByFieldID(CurrentFieldID());
    for (const auto& [key, room] : RoomDic) {
        // RoomDic also has entries for main fields. These are skipped here, because the points of
        // the current field were added above.
        if (room->FieldType() != Type_FieldType::Room || key == CurrentFieldUniqueKey()) continue;
        if (!ignoreFieldIds.Contains(room->Field_ID) && tables.GetFieldGroupByFieldID(room->Field_ID) == group)
            plus += room->m_LimitedDeco;
    }
}

void CDHome::CalculateDecoPenalty(int32_t& filledTiles, int32_t& totalTiles, const List<int32_t>& ignoreFieldIds,
                                  const List<int64_t>& ignoreClientKeys) const {
    // Only outdoor fields count towards the penalty, so rooms change neither total.
    for (const auto& [key, field] : fields)
        if (field->FieldType() == Type_FieldType::Field && !ignoreFieldIds.Contains(field->Field_ID))
            field->CalculateDecoPenalty(filledTiles, totalTiles, ignoreClientKeys);
}

void CDHome::SetUserFarmSlotData(const UserFarmSlotData* record) {
    if (!record) return;
    // A new key gets a null entry here, which the next line fills. An existing object is
    // overwritten in place, since replacing it would leave earlier callers with outdated slots.
    std::shared_ptr<UserFarmSlotData>& stored = UserFarmSlotDataDic[record->userFieldObjectId];
    if (!stored) stored = std::make_shared<UserFarmSlotData>();
    *stored = *record;
}

std::shared_ptr<UserFarmSlotData> CDHome::GetUserFarmSlotDataById(int64_t fieldObjectUniqueKey) {
    if (auto stored = ValueOrNull(UserFarmSlotDataDic, fieldObjectUniqueKey)) return stored;
    const FieldObject object = GetFieldObjectByFieldObjectUniqueKey(fieldObjectUniqueKey);
    const Row<DBC_ItemData> item = object ? object->ItemData() : nullptr;
    // Objects that aren't loaded and items without farm slots end here, before anything is stored.
    if (!item || item->FarmSlotId <= 0) return nullptr;
    for (Row<DBC_FarmSlotData> step : DBC_FarmSlotData::GetAll()) {
        // The step with SortIndex 1 describes the initial state, so later steps are skipped.
        if (step->SortIndex != 1 || step->FarmSlotId != item->FarmSlotId) continue;
        const UserFarmSlotData first{fieldObjectUniqueKey, step->FarmSlotId, step->FarmSlotIndex, step->FarmSlotCnt};
        SetUserFarmSlotData(&first);
    }
    // Looks again instead of returning from the loop. If the table had no first step for this
    // object, nothing was stored and the result is null.
    return ValueOrNull(UserFarmSlotDataDic, fieldObjectUniqueKey);
}
