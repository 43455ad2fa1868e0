/*
 * Builds and searches the fields of a local player's home, and refreshes their farms and
 * decoration totals. A new field takes its key from the home's counter, gets a summary in RoomDic
 * and then its default zones, and each new zone places its preset objects. Lookups read the
 * summaries or walk FieldDic. The skin functions also note their changes in ModifiedInfo when it
 * is set. UpdateHome hands one decoration sum down through fields to objects, while the returned
 * flag reports changes to farms.
 */
#include "game/devtools/localdb/LocalHome.h"

#include "core/collections/VtKeyGenerator.h"
#include "core/time/VtTimeSystem.h"
#include "data/indexes/VtNetGameData.h"
#include "data/rules/ItemGrade.h"
#include "data/rules/KnownItems.h"
#include "engine/base/Flags.h"
#include "game/devtools/localdb/LocalFarming.h"
#include "game/devtools/localdb/LocalFieldObjects.h"
#include "game/devtools/localdb/LocalWallet.h"
#include "generated/data/DBC_FieldGroup.h"
#include "generated/data/DBC_FieldList.h"
#include "generated/data/DBC_FieldPreset.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_ZoneList.h"
#include "generated/enums/Type_FarmType.h"
#include "generated/enums/Type_FieldType.h"
#include "generated/enums/Type_ItemPlaceSkinType.h"
#include "generated/enums/Type_ItemPlaceType.h"
#include "generated/net/dbhome.h"
#include "generated/net/dbplayer.h"
#include "generated/net/packets.h"

namespace LocalDB {

namespace {

// A field id without a row counts as Field, so UpdateHome still counts the decoration of such a
// field.
Type_FieldType TypeOfRow(const VtDBRoomInfo& room) {
    const Row<DBC_FieldList> row = DBC_FieldList::GetData(room.Field_ID, false);
    return row ? row->FieldType : Type_FieldType::Field;
}

// Works in two passes, because a preset can name a parent that comes later in the table. The first
// pass gives each object its key, and the second turns parent indexes into keys. For example, a
// preset with CreateIndex 3 and ParentIndex 7 gets the key made for index 7, wherever that row
// stands.
void MakePresetFieldObjects(VtDBUser& user, VtDBField& field, const VtDBZone& zone) {
    Dict<int32_t, int64_t> keys;  // by CreateIndex
    std::vector<std::pair<Row<DBC_FieldPreset>, VtDBFieldObject>> objects;
    for (const Row<DBC_FieldPreset> preset : DBC_FieldPreset::GetAll(field.Field_ID)) {
        if (preset->ZoneId != zone.Zone_ID) continue;
        VtDBFieldObject object;
        // StarTree_Base is a placeholder in the table. The tree that is placed is the one in the
        // player's profile.
        object.Item_ID = preset->ItemId == VtNetConstants::StarTree_Base ? user.Profile->StarTreeID : preset->ItemId;
        object.Zone_UniqueKey = zone.Zone_UniqueKey;
        object.FieldObject_UniqueKey = VtKeyGenerator::Instance().NewKey();
        object.isFlip = preset->IsFlip;
        object.baseTileCoord_X = preset->TileCoordX;
        object.baseTileCoord_Y = preset->TileCoordY;
        keys.Add(preset->CreateIndex, object.FieldObject_UniqueKey);
        objects.emplace_back(preset, std::move(object));
    }
    for (auto& [preset, object] : objects) {
        // Only presets of this zone are in `keys`. A parent index of 0 or less, or one that
        // belongs to another zone, gives the parent key 0.
        const int64_t* parent = preset->ParentIndex > 0 ? keys.Find(preset->ParentIndex) : nullptr;
        object.Parent_UniqueKey = parent ? *parent : 0;
        AddFieldObject(user, field, std::move(object));
    }
}

std::optional<VtDBField> MakeField(VtDBHome& home, int32_t fieldID) {
    const Row<DBC_FieldList> row = DBC_FieldList::GetData(fieldID, true);
    if (!row) return {};
    VtDBField field;
    field.FieldName = row->GetName();
    field.Field_ID = fieldID;
    // The counter is shared by home fields and rooms, so a key identifies one field across both
    // dictionaries and can index the common RoomDic of summaries. An unknown field returns earlier
    // and uses up no key.
    field.Field_UniqueKey = ++home.LastUniqueKey_Field;
    return field;
}

VtDBField* AddField(VtDBUser& user, Dict<int32_t, VtDBField>& fields, int32_t fieldID) {
    std::optional<VtDBField> made = MakeField(*user.Home, fieldID);
    if (!made) return nullptr;
    const int32_t key = made->Field_UniqueKey;
    fields.Set(key, std::move(*made));
    // The zones must be added to the stored field, not to the moved-from local one, and the
    // returned pointer refers to this stored field too.
    VtDBField& field = *fields.Find(key);
    // This has to come before the zones. CreateZone adds a zone's group to the summary only if it
    // finds one, so without this entry the default zones would be missing from OpenZoneGroupIds.
    SetRoomInfo(user.Home->RoomDic[key], field);
    if (const RowList<DBC_ZoneList> zones = VtNetGameData::Get().GetDefaultZoneList(fieldID))
        for (const Row<DBC_ZoneList> zone : *zones) CreateZone(user, field, zone->ZoneId);
    return &field;
}

// Adds the object's decoration to `sum`, and returns true only if its farm changed. Decoration has
// no effect on the result.
bool UpdateObject(VtDBFieldObject& object, eVtDBUpdate updateKind, VtDBDecoInfo& sum) {
    using enum Type_ItemPlaceType;
    const Row<DBC_ItemData> item = DBC_ItemData::GetData(object.Item_ID, false);
    // Furniture counts as decoration, and so do produce objects unless their farm type is
    // COLLECTTYPE.
    const bool isDecoration =
        item && (item->PlaceType == FUNITURETYPE ||
                 (item->PlaceType == PRODUCETYPE && item->FarmType != Type_FarmType::COLLECTTYPE));
    if (isDecoration && HasFlag(updateKind, eVtDBUpdate::DecoPoint)) {
        AddCalculateDecoPoint(sum, GradedDecoPoint(item->DecoPoint, object.Item_ID));
        sum.m_UseTileCount += item->DecoPanaltyTileCnt;
    }
    return HasFlag(updateKind, eVtDBUpdate::FarmingTime) && object.FarmInfo && UpdateFarm(*object.FarmInfo);
}

bool UpdateField(VtDBUser& user, VtDBField& field, eVtDBUpdate updateKind, VtDBDecoInfo& sum) {
    bool isChanged = false;
    // The operator |= doesn't short-circuit, so objects after the first changed one are still
    // updated. Rewriting this with || would stop their farms and leave their points out of `sum`.
    for (auto& [key, object] : field.FieldObjectDic) isChanged |= UpdateObject(object, updateKind, sum);
    if (HasFlag(updateKind, eVtDBUpdate::FarmingTime))
        for (auto& [key, spot] : field.CollectFarmDic) isChanged |= UpdateFarm(spot);
    if (HasFlag(updateKind, eVtDBUpdate::DecoPoint))
        for (const auto& [key, zone] : field.ZoneDic)
            if (const auto row = DBC_ZoneList::GetData(zone.Zone_ID, false))
                sum.m_TotalTileCount += row->PlaceableTileCount;
    if (HasFlag(updateKind, eVtDBUpdate::CollectFarmList)) isChanged |= UpdateCollectFarms(user, field);
    return isChanged;
}

// Finds the record of the wall or floor that the item covers.
VtDBSkinItem* GetPlace(VtDBField& field, const VtPacketInvenToZoneSkinItem& item) {
    const Row<DBC_ItemData> row = DBC_ItemData::GetData(item.Item_ID, false);
    return row ? GetSkinItem(field, item.SkinItem_ZoneUniqueKey, row->PlaceSkinType) : nullptr;
}

}  // namespace

void AllDefaultFieldOpen(VtDBUser& user) {
    VtDBHome& home = *user.Home;
    // Read before the loop, because the first field created makes FieldDic non-empty. Inside the
    // loop, the test would stop the start position from moving on to the last default field.
    const bool isNew = home.FieldDic.empty();
    for (const Row<DBC_FieldList> row : *VtNetGameData::Get().DefaultFields()) {
        if (GetFieldByFieldID(home, row->FieldId)) continue;
        const VtDBField* field = CreateField(user, row->FieldId);
        if (!field || !isNew) continue;
        home.CurrentFieldID = field->Field_ID;
        home.CurrentFieldUniqueKey = field->Field_UniqueKey;
    }
}

VtDBField* CreateField(VtDBUser& user, int32_t fieldID) { return AddField(user, user.Home->FieldDic, fieldID); }
VtDBField* CreateRoomField(VtDBUser& user, int32_t fieldID) { return AddField(user, user.Room->RoomDic, fieldID); }

// A field holds at most one zone per group. The check comes before the counter is raised, so a
// refused zone uses up no key.
VtDBZone* CreateZone(VtDBUser& user, VtDBField& field, int32_t zoneID) {
    const Row<DBC_ZoneList> row = DBC_ZoneList::GetData(zoneID, true);
    if (!row || GetZoneByGroupID(field, row->ZoneGroupId)) return nullptr;
    const int32_t key = ++user.Home->LastUniqueKey_Zone;
    VtDBZone& zone = field.ZoneDic[key];
    zone.Zone_ID = zoneID;
    zone.Zone_GroupID = row->ZoneGroupId;
    // The wall and floor records carry the zone's key too, so a copy of one in ModifiedInfo still
    // tells which zone it belongs to.
    zone.Zone_UniqueKey = zone.Skin_Wall->Zone_UniqueKey = zone.Skin_Floor->Zone_UniqueKey = key;
    zone.Field_UniqueKey = field.Field_UniqueKey;
    zone.regData = VtTimeSystem::UtcNow();
    if (VtDBRoomInfo* room = user.Home->RoomDic.Find(field.Field_UniqueKey))
        room->OpenZoneGroupIds.Set(key, zone.Zone_GroupID);
    // Comes after the ids are set, since the preset objects are chosen by Zone_ID and store
    // Zone_UniqueKey.
    MakePresetFieldObjects(user, field, zone);
    return &zone;
}

// Walks the fields in dictionary order and returns the first match. The predicate gets a field it
// may change, which IsCheckZoneOpen needs because GetZoneByGroupID can write a group id.
template <class Matches>
static VtDBField* FindField(VtDBHome& home, const Matches& matches) {
    for (auto& [key, field] : home.FieldDic)
        if (matches(field)) return &field;
    return nullptr;
}

VtDBField* GetFieldByFieldID(VtDBHome& home, int32_t fieldID) {
    return FindField(home, [&](const VtDBField& field) { return field.Field_ID == fieldID; });
}

VtDBField* GetFieldByZoneUniqueKey(VtDBHome& home, int32_t zoneKey) {
    return FindField(home, [&](const VtDBField& field) { return field.ZoneDic.Contains(zoneKey); });
}

VtDBField* GetFieldByFieldObjectUniqueKey(VtDBHome& home, int64_t objectKey) {
    return FindField(home, [&](const VtDBField& field) { return field.FieldObjectDic.Contains(objectKey); });
}

// Searches the summaries. AddField makes one for home fields and rooms alike, so unlike
// GetFieldByFieldID this can find a room.
VtDBRoomInfo* GetRoomInfoByFieldID(VtDBHome& home, int32_t fieldID) {
    for (auto& [key, room] : home.RoomDic)
        if (room.Field_ID == fieldID) return &room;
    return nullptr;
}

// This lookup can write: a zone with the group id 0 takes its group from the table and keeps it
// for later calls. Therefore the field can't be const, here or in callers.
VtDBZone* GetZoneByGroupID(VtDBField& field, int32_t groupId) {
    for (auto& [key, zone] : field.ZoneDic) {
        if (zone.Zone_GroupID == 0)  // older records have none
            if (const auto row = DBC_ZoneList::GetData(zone.Zone_ID, false)) zone.Zone_GroupID = row->ZoneGroupId;
        if (zone.Zone_GroupID == groupId) return &zone;
    }
    return nullptr;
}

// Goes from the key to the summary, from its field id to the main field of the group, and from
// there to the key of that field. The result is also -1 if the main field isn't in the home yet.
int32_t GetMainFieldUniqueKeyByFieldUniqueKey(VtDBHome& home, int32_t fieldKey) {
    const VtDBRoomInfo* room = home.RoomDic.Find(fieldKey);
    if (!room) return -1;
    const VtDBField* main = GetFieldByFieldID(home, VtNetGameData::Get().GetMainFieldID(room->Field_ID));
    return main ? main->Field_UniqueKey : -1;
}

// A key without a summary gives Room as well, because it can't be shown to be a main field.
Type_FieldType GetFieldType(const VtDBHome& home, int32_t fieldKey) {
    const VtDBRoomInfo* room = home.RoomDic.Find(fieldKey);
    const bool isMain = room && VtNetGameData::Get().GetMainFieldID(room->Field_ID) == room->Field_ID;
    return isMain ? TypeOfRow(*room) : Type_FieldType::Room;
}

// Looks at the summaries of the fields listed in DBC_FieldGroup and not at the zones themselves.
// The answer is therefore right only as long as OpenZoneGroupIds follows the zones, as CreateZone
// ensures.
bool HasSameZoneGroup(VtDBHome& home, int32_t zoneGroup) {
    const auto isOpenIn = [&](Row<DBC_FieldGroup> group) {
        const VtDBRoomInfo* room = GetRoomInfoByFieldID(home, group->FieldId);
        return room &&
               std::ranges::any_of(room->OpenZoneGroupIds, [&](auto& open) { return open.second == zoneGroup; });
    };
    for (const Row<DBC_FieldGroup> group : DBC_FieldGroup::GetAll())
        if (isOpenIn(group)) return true;
    return false;
}

// Tests the zone's group and not its id: if two zones share group 5, opening one makes the other
// count as open too. An unknown zone isn't open.
bool IsCheckZoneOpen(VtDBHome& home, int32_t zoneID) {
    const Row<DBC_ZoneList> row = DBC_ZoneList::GetData(zoneID, false);
    return row && FindField(home, [&](VtDBField& field) { return GetZoneByGroupID(field, row->ZoneGroupId); });
}

// `gradeValue` is a minimum: with 2, a placed item of grade 3 also satisfies the test.
bool IsCheckPlacementObject(const VtDBHome& home, int32_t itemGroupId, int32_t gradeValue) {
    for (const auto& [fieldKey, field] : home.FieldDic)
        for (const auto& [key, object] : field.FieldObjectDic) {
            const Row<DBC_ItemData> item = DBC_ItemData::GetData(object.Item_ID, false);
            if (item && item->ItemGroupId == itemGroupId && item->Grade >= gradeValue) return true;
        }
    return false;
}

int32_t GetFieldItemCount(const VtDBHome& home, int32_t itemID) {
    const Row<DBC_ItemData> item = DBC_ItemData::GetData(itemID, false);
    if (!item) return 0;
    int32_t count = 0;
    for (const auto& [fieldKey, field] : home.FieldDic) {
        // Skins are stored in the zones' wall and floor records, other items as field objects, so
        // the item's type decides where to look. Each comparison adds 0 or 1: an item on the
        // floors of two zones gives 2.
        if (item->PlaceType == Type_ItemPlaceType::SKINTYPE)
            for (const auto& [key, zone] : field.ZoneDic)
                count += (zone.Skin_Floor->Item_ID == itemID) + (zone.Skin_Wall->Item_ID == itemID);
        else
            for (const auto& [key, object] : field.FieldObjectDic) count += object.Item_ID == itemID;
    }
    return count;
}

void SetRoomInfo(VtDBRoomInfo& room, const VtDBField& field) {
    room.Field_UniqueKey = field.Field_UniqueKey;
    room.Field_ID = field.Field_ID;
    // Starting from an empty dictionary drops groups left from earlier contents. In AddField the
    // new field has no zones yet, so the list stays empty until CreateZone fills it.
    room.OpenZoneGroupIds = Dict<int32_t, int32_t>::Empty();
    for (const auto& [key, zone] : field.ZoneDic) room.OpenZoneGroupIds.Set(key, zone.Zone_GroupID);
}

VtDBSkinItem* GetSkinItem(VtDBField& field, int32_t zoneKey, Type_ItemPlaceSkinType skinType) {
    VtDBZone* zone = field.ZoneDic.Find(zoneKey);
    if (!zone) return nullptr;
    // CEILINGSKIN selects the wall record.
    if (skinType == Type_ItemPlaceSkinType::CEILINGSKIN) return zone->Skin_Wall.Get();
    return skinType == Type_ItemPlaceSkinType::FLOORSKIN ? zone->Skin_Floor.Get() : nullptr;
}

// The result tells only whether the zone exists. An item that is unknown or isn't a wall or floor
// skin changes nothing, yet returns true for an existing zone.
bool AddSkinItem(VtDBField& field, const VtPacketInvenToZoneSkinItem& item) {
    if (VtDBSkinItem* place = GetPlace(field, item)) {
        place->Item_ID = item.Item_ID;
        // Noted after the assignment, so the list holds the record with its new item.
        if (field.ModifiedInfo) field.ModifiedInfo->UpdateZoneSkinItemList.push_back(*place);
    }
    return field.ZoneDic.Contains(item.SkinItem_ZoneUniqueKey);
}

// The packet must name the skin being removed, because the type of that item decides between wall
// and floor.
bool RemoveSkinItem(VtDBField& field, const VtPacketInvenToZoneSkinItem& item) {
    if (VtDBSkinItem* place = GetPlace(field, item)) {
        // Noted before the item is cleared, so the entry still names the skin that was taken off.
        if (field.ModifiedInfo) field.ModifiedInfo->RemoveZoneSkinItemList.push_back(*place);
        place->Item_ID = 0;
    }
    return field.ZoneDic.Contains(item.SkinItem_ZoneUniqueKey);
}

bool UpdateHome(VtDBUser& user, eVtDBUpdate updateKind, VtDBDecoInfo& sum) {
    // Clears just the DecoPoint bit. An update for FarmingTime and DecoPoint thus still runs the
    // farms of fields that aren't of type Field, but leaves their objects and tiles out of `sum`.
    const auto withoutDecoration = eVtDBUpdate(int32_t(updateKind) & ~int32_t(eVtDBUpdate::DecoPoint));
    bool isChanged = false;
    for (auto& [key, field] : user.Home->FieldDic) {
        const VtDBRoomInfo* room = user.Home->RoomDic.Find(key);
        const bool isField = room && TypeOfRow(*room) == Type_FieldType::Field;
        isChanged |= UpdateField(user, field, isField ? updateKind : withoutDecoration, sum);
    }
    // Rooms add the points kept in their summaries instead of points counted from objects. This
    // also covers rooms outside FieldDic, which the loop above doesn't visit.
    if (HasFlag(updateKind, eVtDBUpdate::DecoPoint))
        for (const auto& [key, room] : user.Home->RoomDic)
            if (TypeOfRow(room) == Type_FieldType::Room) AddCalculateDecoPoint(sum, room.m_LimitedDeco);
    return isChanged;
}

}  // namespace LocalDB
