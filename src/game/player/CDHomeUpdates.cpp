// Updates a home with the changes from the server's replies.
#include "game/edit/CDRoomInfo.h"
#include "game/field/model/CDField.h"
#include "game/field/model/CDFieldObject.h"
#include "game/field/model/CDZone.h"
#include "game/player/CDHome.h"
#include "generated/net/dbhome.h"
#include "generated/net/farming.h"
#include "generated/net/field.h"
#include "generated/net/guild.h"
#include "generated/net/localhome.h"
#include "generated/net/packets.h"
#include "generated/net/player.h"
#include "generated/net/shop.h"
#include "net/ModifiedInfo.h"

// UpdateZoneData runs once after all the skins, and also if the list is empty. UpdateByFieldEdit
// relies on this to refresh the zones after changing objects.
static void ApplySkins(CDField& field, const List<ZoneSkinInfo>& skins) {
    for (const ZoneSkinInfo& skin : skins) field.AddSkinItem(skin);
    field.UpdateZoneData();
}

// Updates a field after the player has swapped the furniture of the home and a room.
static void ApplySwap(CDField& field, const Dict<int32_t, UserZone>& zones,
                      const ModifiedInfo<int64_t, UserFieldObject>& objects) {
    // An empty list means that the reply has no zone changes, so the field keeps its zones. New
    // zones are set before the objects that may stand in them.
    if (!zones.IsNone()) field.SetZoneList(zones);
    field.SetByModifiedInfo(&objects, eModifiedOption::IgnoreFoodRemainCount);
    field.UpdateZoneData();
}

// Handles the RES_ROOM_SWAP reply, with the same rule for an empty zone list and the same order of
// zones before objects.
static void ApplySwap(CDField& field, const List<VtDBZone>& zones, const VtPacketFieldModifiedInfo& objects) {
    if (!zones.IsNone()) field.SetZoneList(zones);
    field.SetByModifiedInfo(&objects);
}

// Builds the field from the stored room info and the reply's zones and objects. If the room isn't
// in RoomDic, the current field stays. The new field isn't added to `fields`; it is only handed to
// SetCurrentField.
void CDHome::SettingRoomField(const GetFieldObjectListRes& res) {
    const RoomInfo room = GetRoomInfoByUniqueKey(res.fieldSeq);
    if (!room) return;
    auto field = std::make_shared<CDField>();
    field->SetByDB(*room, res.userZones, res.fieldObjects);
    SetCurrentField(std::move(field));
}

// This reply carries the whole field record, so the room info isn't needed.
void CDHome::SettingRoomField(const RES_ROOM_VISIT& res) {
    if (!res.m_dbField) return;
    auto field = std::make_shared<CDField>();
    field->SetByDB(*res.m_dbField);
    SetCurrentField(std::move(field));
}

// `field` must not be null; both callers check it first.
void CDHome::MakeMainField(const Field& field) {
    m_MainFieldUniqueKey = field->Field_UniqueKey;
    SetCurrentField(field);
}

// Only a field of the player that is already loaded can become the main field. Any other key
// changes nothing, and the old main field remains.
void CDHome::SettingMainField(const ChangeMainFieldIdRes& res) {
    if (const Field field = FindLoaded(Owner::Player, res.mainFieldId)) MakeMainField(field);
}

void CDHome::SettingMainField(const RES_FIELD_VISIT& res) {
    const Field field = res.m_dbField ? FindLoaded(Owner::Player, res.m_dbField->Field_UniqueKey) : nullptr;
    if (!field) return;
    // Updates the existing CDField instead of replacing it, so pointers to it, such as
    // m_CurrentField, stay valid. The data is refreshed before the field becomes current.
    field->SetByDB(*res.m_dbField);
    MakeMainField(field);
}

// Gives the complete list to each of the player's own fields and joins the objects that they
// return.
List<CDHome::FieldObject> CDHome::SetFoodInfo(List<UserFoodTableEx> foods, bool isClearAll) {
    // An empty list returns before any field is called, so isClearAll has no effect then.
    if (foods.IsNone()) return {};
    auto dishes = List<FieldObject>::Empty();
    for (const Field& field : OwnFields())
        std::ranges::copy(field->SetFoodInfo(foods, isClearAll), std::back_inserter(dishes));
    return dishes;
}

// Null means that the reply has no changes.
void CDHome::SetByModifiedInfo(const ModifiedInfo<int64_t, UserFieldObject>* changes, eModifiedOption option) {
    if (changes) SetByModifiedInfo(changes->added, changes->updated, changes->removed, option);
}

// Each own field receives all three lists, because the home doesn't sort the objects by field
// here.
void CDHome::SetByModifiedInfo(const Dict<int64_t, UserFieldObject>& added,
                               const Dict<int64_t, UserFieldObject>& updated, const List<int64_t>& removed,
                               eModifiedOption option) {
    for (const Field& field : OwnFields()) field->SetByModifiedInfo(added, updated, removed, option);
}

// Changes a single object in place. A reply without an object, or with one that isn't loaded, is
// ignored.
void CDHome::UpdateByFarmingComplete(const CompleteFarmingObjectRes& res) {
    if (!res.userFieldObject) return;
    if (const FieldObject object = GetFieldObjectByFieldObjectUniqueKey(res.userFieldObject->id))
        object->SetByDB(*res.userFieldObject, false, eModifiedOption::None);
}

// Shared by the farming and ampoule replies below, which name their field by its table id and not
// by its unique key. `changes` may be null and is passed on as it is.
void CDHome::ApplyLocalChanges(int32_t fieldId, const VtPacketFieldModifiedInfo* changes) {
    if (const Field field = GetFieldByFieldID(fieldId)) field->SetByModifiedInfo(changes);
}

void CDHome::UpdateByFarmingComplete(const RES_FARMING_COMPLETE& res) {
    ApplyLocalChanges(res.Field_ID, res.FieldModifiedInfo.Get());
}

void CDHome::UpdateByFarmingHarvest(const RES_FARMING_HARVEST& res) {
    ApplyLocalChanges(res.Field_ID, res.FieldModifiedInfo.Get());
}

void CDHome::UpdateByFarmingSelect(const RES_FARMING_SELECT& res) {
    ApplyLocalChanges(res.Field_ID, res.FieldModifiedInfo.Get());
}

void CDHome::UpdateUseAmpoule(const RES_USE_AMPOULE& res) {
    ApplyLocalChanges(res.Field_ID, res.FieldModifiedInfo.Get());
}

// The skins follow the objects, because ApplySkins ends with the zone update that has to cover
// both.
void CDHome::UpdateByFieldEdit(const FieldEditRes& res) {
    if (const Field field = FindOwnField(res.fieldSeq)) {
        field->SetByModifiedInfo(res.fieldObjects.Get(), eModifiedOption::IgnoreFoodRemainCount);
        ApplySkins(*field, res.changeSkin);
    }
    // Stands outside the condition, as the room's decoration values are kept in RoomDic and must
    // change even if the field isn't loaded.
    UpdateRoominfoDeco(res.userField.Get());
}

// Searches only the guild's fields, so a player's field with the same key can't be changed by
// mistake. There is no room info to update.
void CDHome::UpdateByFieldEdit(const GuildFieldEditRes& res) {
    const Field field = FindLoaded(Owner::Guild, res.fieldSeq);
    if (!field) return;
    field->SetByModifiedInfo(res.fieldObjects.Get());
    ApplySkins(*field, res.changeSkin);
}

void CDHome::UpdateByFieldEdit(const RES_FIELD_EDIT& res) {
    const VtPacketFieldModifiedInfo* changes = res.FieldModifiedInfo.Get();
    // The field's key is part of the changes, so null has to be ruled out before the lookup.
    if (const Field field = changes ? FindOwnField(changes->Field_UniqueKey) : nullptr) {
        field->SetByModifiedInfo(changes);
        field->SetByZoneSkinModifiedInfo(changes);
    }
    UpdateRoominfoDeco(res.Roominfo.Get());
}

// Furniture moves between the home and a room, so the reply has two sets of changes. The home's
// set goes to its CDField. The room's set goes to the CDField if the player is in that room, and
// otherwise only to the furniture list of its room info.
void CDHome::UpdateByRoomSwap(const SwapZoneRes& res) {
    if (const Field main = FindOwnField(res.velmoraFieldSeq); main && res.velmoraFieldObjects)
        ApplySwap(*main, res.velmoraFieldZones, *res.velmoraFieldObjects);
    // Must come before the returns below, which would skip the new decoration values.
    UpdateRoominfoDeco(res.roomField.Get());
    if (!res.roomFieldObjects) return;
    if (const Field room = FindOwnField(res.roomFieldSeq); room && room == m_CurrentField)
        return ApplySwap(*room, res.roomFieldZones, *res.roomFieldObjects);
    const RoomInfo room = GetRoomInfoByUniqueKey(res.roomFieldSeq);
    if (!room) return;
    // Removes before adding, so a key that is in both lists ends up with the added item. With 7
    // removed and 9 added as item 300, entry 7 disappears and 9 maps to 300. Updated objects
    // aren't read, since the list holds only item ids.
    for (const int64_t key : res.roomFieldObjects->removed) room->Furniture.Remove(key);
    for (const auto& [key, object] : res.roomFieldObjects->added) room->Furniture.Set(key, object.itemId);
}

// Either set of changes may be missing, and each is handled on its own. The room's set is applied
// only if that room is the current field.
void CDHome::UpdateByRoomSwap(const RES_ROOM_SWAP& res) {
    if (const auto& changes = res.velmoraFieldModifiedInfo)
        if (const Field main = FindOwnField(changes->Field_UniqueKey))
            ApplySwap(*main, res.velmoraDBZoneList, *changes);
    if (const auto& changes = res.roomFieldModifiedInfo)
        if (const Field room = FindOwnField(changes->Field_UniqueKey); room && room == m_CurrentField)
            ApplySwap(*room, res.roomDBZoneList, *changes);
    UpdateRoominfoDeco(res.Roominfo.Get());
}

void CDHome::UpdateByRoomUpgrade(const FieldUpgradeRes& res) { UpdateRoominfoDeco(res.upgradedUserField.Get()); }

void CDHome::UpdateByRoomUpgrade(const RES_ROOM_UPGRADE& res) { UpdateRoominfoDeco(res.Roominfo.Get()); }

// Does nothing if the reply has no field or the room isn't in RoomDic, so callers can pass the
// pointer without a check.
void CDHome::UpdateRoominfoDeco(const UserField* field) {
    if (const RoomInfo room = field ? GetRoomInfoByUniqueKey(field->fieldSeq) : nullptr) room->SetDecoValues(*field);
}

void CDHome::UpdateRoominfoDeco(const VtDBRoomInfo* record) {
    if (const RoomInfo room = record ? GetRoomInfoByUniqueKey(record->Field_UniqueKey) : nullptr)
        room->SetDecoValues(*record);
}

void CDHome::UpdateByOpenZone(const OpenZoneRes& res) {
    if (!res.zone) return;
    // The server may give the real zone the key that RepairedFieldData chose for an added one,
    // such as 16. The added zone has to give up the key before the real zone arrives.
    ReleaseInventedZoneKey(res.zone->zoneSeq);
    if (const Field field = FindOwnField(res.zone->fieldSeq)) field->UpdateByOpenZone(res);
}

void CDHome::UpdateByOpenZone(const RES_OPEN_ZONE& res) {
    if (const Field field = FindOwnField(res.Field_UniqueKey)) field->UpdateByOpenZone(res);
}

// Asks all own fields, since the home doesn't record which of them has the added zone.
void CDHome::ReleaseInventedZoneKey(int32_t key) {
    for (const Field& field : OwnFields()) field->ReleaseInventedZoneKey(key);
}

// The other overloads end here. A room with the same key is replaced, but FieldHavCount still goes
// up, so each room must be added only once after ClearAll.
void CDHome::AddRoomInfo(RoomInfo room) {
    if (!room) return;
    ++FieldHavCount[room->Field_ID];
    RoomDic.Set(room->Field_UniqueKey, room);
}

void CDHome::AddRoomInfo(const BuyFieldRes& res) {
    if (!res.field) return;
    // Frees the keys of the bought zones, as in UpdateByOpenZone, before the room that uses them
    // is stored.
    for (const UserZone& zone : res.zones) ReleaseInventedZoneKey(zone.zoneSeq);
    auto room = std::make_shared<CDRoomInfo>();
    room->SetByDB(*res.field, res.zones);
    AddRoomInfo(std::move(room));
}

void CDHome::AddRoomInfo(const VtDBRoomInfo& record) {
    auto room = std::make_shared<CDRoomInfo>();
    room->SetByDB(record);
    AddRoomInfo(std::move(room));
}

// Releases the keys before the new field joins `fields`, so that two zones don't share a key. A
// bought field starts without objects.
void CDHome::AddField(const BuyFieldRes& res) {
    if (!res.field) return;
    for (const UserZone& zone : res.zones) ReleaseInventedZoneKey(zone.zoneSeq);
    auto field = std::make_shared<CDField>();
    field->SetByDB(*res.field, res.zones, {}, false);
    fields.Set(KeyOf(Owner::Player, res.field->fieldSeq), std::move(field));
}

// Replaces a loaded field that has the same key. Pointers to the old CDField then no longer refer
// to the one in `fields`.
void CDHome::AddField(const VtDBField& record) {
    auto field = std::make_shared<CDField>();
    field->SetByDB(record);
    fields.Set(KeyOf(Owner::Player, record.Field_UniqueKey), std::move(field));
}
