// The CDField functions that load a field's data from records and apply the changes that replies report.
#include "core/diagnostics/VtDebug.h"
#include "game/edit/CDRoomInfo.h"
#include "game/edit/CDSkinItem.h"
#include "game/farm/parking/CDGreenHouseObject.h"
#include "game/field/model/CDField.h"
#include "game/field/model/CDFieldObject.h"
#include "game/field/model/CDZone.h"
#include "game/player/CDHome.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "generated/data/DBC_FieldPreset.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/Ref_UiLinkType.h"
#include "generated/enums/Type_FarmType.h"
#include "generated/net/dbhome.h"
#include "generated/net/field.h"
#include "generated/net/guild.h"
#include "generated/net/localhome.h"
#include "generated/net/packets.h"
#include "net/ModifiedInfo.h"

// Sorts the records into buckets by zone and joins the buckets again. Records without a zone come
// first, then each zone's records in the order of ZoneDic, with the input order kept inside a
// bucket. Records of a zone that the field doesn't hold are dropped, so the zones have to be
// loaded before this runs. The result points to the caller's records and doesn't copy them.
template <class Record>
RecordRefs<Record> CDField::GetInculdeFielObjectList(const RecordRefs<Record>& records) const {
    if (records.empty()) return {};
    // The first group is for the records without a zone. After it comes a group for each zone key.
    std::unordered_map<int32_t, size_t> groupOfZone;
    // The first zone key gets group 1, the second gets 2, and so on. A key that occurs twice isn't
    // inserted again and doesn't raise the size, so the numbers have no gaps and size() + 1 groups
    // are enough.
    for (const auto& [zoneId, zone] : ZoneDic) groupOfZone.emplace(zone->Zone_UniqueKey, groupOfZone.size() + 1);
    std::vector<RecordRefs<Record>> groups(groupOfZone.size() + 1);

    const bool isHomeField = Field_ID == CDHome::VelmoraFieldID();
    for (const Record* record : records) {
        // Only the home field takes objects without a zone. In any other field, a zoneSeq of 0
        // needs a zone with that key, or the record is dropped.
        if (isHomeField && record->zoneSeq < 1)
            groups.front().push_back(record);
        else if (const auto group = groupOfZone.find(record->zoneSeq); group != groupOfZone.end())
            groups[group->second].push_back(record);
    }
    // In the home field with the zone keys 7 and 9 in this order, records of the zones 9, 0, 7 and
    // 5 come out as 0, 7, 9. The record of zone 5 is left out.
    RecordRefs<Record> included;
    for (const auto& group : groups) included.insert(included.end(), group.begin(), group.end());
    return included;
}
// The template's body is in this .cpp file, so code elsewhere can link only to the record types
// that are instantiated here.
template RecordRefs<UserFieldObject> CDField::GetInculdeFielObjectList(const RecordRefs<UserFieldObject>&) const;
template RecordRefs<GuildFieldObject> CDField::GetInculdeFielObjectList(const RecordRefs<GuildFieldObject>&) const;

template <class Record>
void CDField::ReplaceZones(const RecordRefs<Record>& zones) {
    // Take the list before the clear, because the last loop looks for the invented zones in it.
    const std::vector<Zone> before = ZoneList();
    ZoneDic.clear();
    for (const Record* record : zones) {
        auto zone = std::make_shared<CDZone>();
        // Fill the zone first, because its Zone_ID is the key in the next line.
        zone->SetByDB(*this, *record);
        ZoneDic.Set(zone->Zone_ID, zone);
    }
    // Zones that the client invented are missing in the server's list. Keep these zones.
    for (const Zone& zone : before)
        if (zone->IsInvented) ZoneDic.Add(zone->Zone_ID, zone);
    SetClosedZoneList();
    RebuildSkinMap();
}

void CDField::SetZoneList(const RecordRefs<UserZone>& zones) {
    // An invented zone survives ReplaceZones. If it kept a key that the server has now given to a
    // real zone, two zones would share the key, and the objects couldn't be told apart by zone.
    for (const UserZone* zone : zones) ReleaseInventedZoneKey(zone->zoneSeq);
    ReplaceZones(zones);
}

void CDField::SetZoneList(const RecordRefs<GuildZone>& zones) { ReplaceZones(zones); }

void CDField::SetZoneList(const RecordRefs<VtDBZone>& zones) { ReplaceZones(zones); }

// Removes objects that are piled up on one tile. The game's editor prevents such piles, but another player's home may
// have them, and sorting thousands of objects takes minutes.
static void RemovePiles(CDField& field) {
    constexpr int32_t mostOnGround = 30, mostOnOthers = 300;
    std::map<TileCoord, int32_t> onGround, onOthers;
    for (const CDField::FieldObject& object : field.FieldObjectList()) {
        // Objects on different pieces of furniture can have the same tile coordinates, because each piece numbers its
        // own tiles.
        const bool isStacked = object->Parent_UniqueKey != 0;
        const int32_t count = ++(isStacked ? onOthers : onGround)[object->GetBaseTileCoord()];
        // The count goes on rising after a removal, so the first 30 objects in list order stay on
        // a ground tile, and the 31st and later ones go. Stacked objects are counted together for
        // all furniture: ten tables with 30 objects each on their own tile (0, 0) reach 300 and
        // lose nothing.
        if (count > (isStacked ? mostOnOthers : mostOnGround)) field.RemoveFieldObject(object.get());
    }
}

// Shared by the loaders that get zones and objects as separate lists. The caller has to set
// Field_ID first, because the selection of records compares it with the home field's id. Zones
// come before objects, because records are selected by the zones in ZoneDic.
template <class ZoneRecord, class ObjectRecord>
void CDField::Fill(const RecordRefs<ZoneRecord>& zones, const RecordRefs<ObjectRecord>& records,
                   bool ignoreCollectObject) {
    CDField::Clear();
    ReplaceZones(zones);
    const RecordRefs<ObjectRecord> included = GetInculdeFielObjectList(records);
    // This is an upper bound, since AddFieldObject may still refuse some records. It saves
    // rehashing while thousands of objects are added.
    byUniqueKey.reserve(included.size());
    for (const ObjectRecord* record : included) AddFieldObject(*record, ignoreCollectObject);
    if (ignoreCollectObject) RemovePiles(*this);
    // Parents come last, when all objects are in the field and the piles are gone. A child may
    // come before its parent in the records.
    SettingParent();
}

void CDField::SetByDB(const UserField& field, const RecordRefs<UserZone>& zones,
                      const RecordRefs<UserFieldObject>& records, bool ignoreCollectObject) {
    Field_ID = field.fieldId;
    Field_UniqueKey = field.fieldSeq;
    Fill(zones, records, ignoreCollectObject);
    // This has to follow Fill, which rebuilds the skin map by way of ReplaceZones.
    if (ignoreCollectObject) SkinObjectDic.clear();  // in a friend's field, skins give no points
}

void CDField::SetByDB(const GuildField& field, const RecordRefs<GuildZone>& zones,
                      const RecordRefs<GuildFieldObject>& records, bool ignoreCollectObject) {
    Field_ID = Field_UniqueKey = field.fieldId;
    Fill(zones, records, ignoreCollectObject);
}

void CDField::SetByDB(const CDRoomInfo& room, const RecordRefs<UserZone>& zones,
                      const RecordRefs<UserFieldObject>& records) {
    Field_ID = room.Field_ID;
    Field_UniqueKey = room.Field_UniqueKey;
    // With false, gathering spots are loaded too, and piles aren't removed.
    Fill(zones, records, false);
}

// Doesn't use Fill: each object is added without a look at its zone, so the zones can be set after
// the objects here.
void CDField::SetByDB(const VtDBField& record) {
    FieldName = record.FieldName;
    Field_UniqueKey = record.Field_UniqueKey;
    Field_ID = record.Field_ID;
    CDField::Clear();
    for (const auto& [key, object] : record.FieldObjectDic) AddFieldObject(object, 0);
    for (const auto& [key, spot] : record.CollectFarmDic) AddCollectFarm(spot);
    SetZoneList(record.ZoneDic);
    SettingParent();
}

// Builds the field from preset rows, which refer to each other by index. A table with CreateIndex
// 1 gets the unique key 1, and a plate with ParentIndex 1 then finds it as its parent. The field
// isn't cleared first, so the presets join the objects that are already there.
void CDField::MakePresetFieldObjects(int32_t FieldID) {
    Field_ID = FieldID;
    for (Row<DBC_FieldPreset> preset : DBC_FieldPreset::GetAll(FieldID)) {
        const FieldObject object =
            AddFieldObject(preset->ItemId, 0, preset->IsFlip, preset->TileCoordX, preset->TileCoordY);
        // The field already holds the object, so the key has to go through the setter, which
        // invalidates the field's index.
        object->SetFieldObject_UniqueKey(preset->CreateIndex);
        object->Parent_UniqueKey = preset->ParentIndex;
    }
    SettingParent();
}

// Refuses a key that the field already holds, an item without a row and, on request, a gathering
// spot. When a key comes twice, the first object therefore stays as it is, and the second record
// is ignored.
bool CDField::Accepts(int64_t uniqueKey, int32_t itemId, bool ignoreCollectObject) const {
    if (IsHaveFieldObjectByFieldObjectUniqueKey(uniqueKey)) return false;
    const Row<DBC_ItemData> item = DBC_ItemData::GetData(itemId, true);
    return item && !(ignoreCollectObject && item->FarmType == Type_FarmType::COLLECTTYPE);
}

bool CDField::AddFieldObject(const UserFieldObject& record, bool ignoreCollectObject) {
    if (!Accepts(record.id, record.itemId, ignoreCollectObject)) return false;
    auto object = std::make_shared<CDFieldObject>();
    // Fill the object before the field gets it, so that the field takes it with its final keys.
    // The `true` gives a gathering spot a new tile.
    object->SetByDB(record, true, eModifiedOption::None);
    AddFieldObject(std::move(object));
    return true;
}

bool CDField::AddFieldObject(const GuildFieldObject& record, bool ignoreCollectObject) {
    if (!Accepts(record.id, record.itemId, ignoreCollectObject)) return false;
    auto object = std::make_shared<CDFieldObject>();
    object->SetByDB(record);
    // Accepts has already checked that the item has a row, so it can be read without a test. This
    // block has to stay above the move, which leaves `object` empty.
    if (object->ItemData()->UiLinkType == Ref_UiLinkType::GREENHOUSE) {
        CDGreenHouseObject::Get()->SetGreenHouseObjectContext(record);
        if (CDUser* me = CDUser::Mine()) me->Profile->SetGreenHouseObjectUniqueKey(record.id);
    }
    AddFieldObject(std::move(object));
    return true;
}

bool CDField::AddFieldObject(const VtDBFieldObject& record, int32_t lockedZoneID) {
    if (!Accepts(record.FieldObject_UniqueKey, record.Item_ID, false)) return false;
    auto object = std::make_shared<CDFieldObject>();
    object->SetByDB(record);
    object->LockedZone_ID = lockedZoneID;
    AddFieldObject(std::move(object));
    return true;
}

bool CDField::AddCollectFarm(const VtDBCollectFarm& record) {
    if (!Accepts(record.CollectFarm_UniqueKey, record.Item_ID, false)) return false;
    auto object = std::make_shared<CDFieldObject>();
    // A new spot gets a tile here. SetByModifiedInfo passes false for a spot that is already in
    // the field, so that the spot keeps its tile.
    object->SetByDB(record, true);
    AddFieldObject(std::move(object));
    return true;
}

void CDField::RemoveFieldObjects(const List<int64_t>& uniqueKeys) {
    for (int64_t key : uniqueKeys) RemoveFieldObjectByFieldObjectUniqueKey(key);
}

void CDField::SetByModifiedInfo(const ModifiedInfo<int64_t, UserFieldObject>* changes, eModifiedOption option) {
    if (changes) SetByModifiedInfo(changes->added, changes->updated, changes->removed, option);
}

// Applies additions, updates and removals in this order, then links the parents anew. Additions
// and updates of zones that the field doesn't hold are skipped, as are updates of unknown keys.
// Removals go by key alone.
void CDField::SetByModifiedInfo(const RecordRefs<UserFieldObject>& added, const RecordRefs<UserFieldObject>& updated,
                                const List<int64_t>& removed, eModifiedOption option) {
    // This has to come before the additions. If an invented object has the key 12 and the server
    // now reports its own object 12, Accepts would refuse the server's record as a duplicate.
    for (const UserFieldObject* record : added) ReleaseInventedObjectKey(record->id);
    for (const UserFieldObject* record : GetInculdeFielObjectList(added)) AddFieldObject(*record, false);
    for (const UserFieldObject* record : GetInculdeFielObjectList(updated))
        if (const FieldObject object = GetFieldObjectByFieldObjectUniqueKey(record->id))
            object->SetByDB(*record, true, option);
    RemoveFieldObjects(removed);
    SettingParent();
}

void CDField::SetByModifiedInfo(const ModifiedInfo<int64_t, GuildFieldObject>* changes) {
    if (changes) SetByModifiedInfo(changes->added, changes->updated, changes->removed);
}

void CDField::SetByModifiedInfo(const RecordRefs<GuildFieldObject>& added, const RecordRefs<GuildFieldObject>& updated,
                                const List<int64_t>& removed) {
    for (const GuildFieldObject* record : GetInculdeFielObjectList(added)) AddFieldObject(*record, false);
    for (const GuildFieldObject* record : GetInculdeFielObjectList(updated))
        if (const FieldObject object = GetFieldObjectByFieldObjectUniqueKey(record->id)) object->SetByDB(*record);
    RemoveFieldObjects(removed);
    SettingParent();
}

void CDField::SetByModifiedInfo(const VtPacketFieldModifiedInfo* changes) {
    if (!changes) return;
    // The packet doesn't separate new objects from changed ones, so the key decides: a known key
    // is updated in place, and an unknown one is added.
    for (const auto& [key, record] : changes->UpdateFieldObjectDic) {
        if (const FieldObject object = GetFieldObjectByFieldObjectUniqueKey(record.FieldObject_UniqueKey))
            object->SetByDB(record);
        else
            AddFieldObject(record, 0);
    }
    // Gathering spots are looked up by the same unique keys as other objects. Removing first frees
    // a key before the loop below may add a spot with it.
    RemoveFieldObjects(changes->RemoveFieldObjectList);
    for (const auto& [key, record] : changes->UpdateCollectFarmDic) {
        if (const FieldObject object = GetFieldObjectByFieldObjectUniqueKey(record.CollectFarm_UniqueKey))
            object->SetByDB(record, false);
        else
            AddCollectFarm(record);
    }
    RemoveFieldObjects(changes->RemoveCollectFarmList);
    SettingParent();
}

void CDField::SetByZoneSkinModifiedInfo(const VtPacketFieldModifiedInfo* changes) {
    if (!changes) return;
    // Removals come first, so a swap takes the old skin out before the new one goes in. The skin
    // type is in the item's row, so a record without a row is skipped.
    for (const VtDBSkinItem& record : changes->RemoveZoneSkinItemList)
        if (const Row<DBC_ItemData> item = DBC_ItemData::GetData(record.Item_ID, true))
            RemoveSkinItem(record.Zone_UniqueKey, item->PlaceSkinType, 0, record.Item_ID);
    for (const VtDBSkinItem& record : changes->UpdateZoneSkinItemList) {
        auto skin = std::make_shared<CDSkinItem>();
        skin->SetByDB(record);
        AddSkinItem(skin);
    }
}

void CDField::UpdateByFarmingHarvestOne(const RES_FARMING_HARVEST& res) {
    SetByModifiedInfo(res.FieldModifiedInfo.Get());
}

void CDField::UpdateByOpenZone(const OpenZoneRes& res) {
    if (!res.zone) return;
    ReleaseInventedZoneKey(res.zone->zoneSeq);
    // The zone needs its server key before the objects are applied. Otherwise
    // GetInculdeFielObjectList wouldn't find the zone and would drop its objects.
    GetZone(res.zone->zoneId, true)->SetByDB(*this, *res.zone);
    SetByModifiedInfo(res.fieldObjects.Get(), eModifiedOption::None);
}

void CDField::UpdateByOpenZone(const RES_OPEN_ZONE& res) {
    const Zone zone = GetZone(res.Zone_ID);
    if (!zone) return VtDebug::LogError(eVtDebug::Field, "Field {0} has no zone {1} to open", Field_ID, res.Zone_ID);
    if (res.Zone) zone->SetByDB(*this, *res.Zone);
    // Set this after SetByDB, so that the zone ends up open whatever the record has written.
    zone->ZoneState = eVtZoneState::Opened;
    UpdateByUnLockFieldObjects(res.UnLockedFieldObjects);
}

void CDField::UpdateByOpenZone(int32_t zoneId, const Dict<int64_t, UserFieldObject>& records) {
    GetZone(zoneId, true)->ZoneState = eVtZoneState::Opened;
    // All records count as added: invented objects give up their keys, and the server's objects
    // that the field already holds stay unchanged.
    SetByModifiedInfo(records, {}, {}, eModifiedOption::None);
}

void CDField::UpdateByOpenZone(int32_t zoneID, const List<VtDBFieldObject>& records) {
    // If the zone isn't locked, its records are ignored as well, so a repeated call does nothing.
    if (!IsLockZoneID(zoneID)) return;
    GetZone(zoneID)->ZoneState = eVtZoneState::Opened;
    UpdateByUnLockFieldObjects(records);
}

void CDField::UpdateByUnLockFieldObjects(const List<VtDBFieldObject>& records) {
    for (const VtDBFieldObject& record : records) AddFieldObject(record, 0);
}

// Makes room for a server zone whose key an invented zone is using. Nothing happens if the key is
// free or belongs to a real zone.
void CDField::ReleaseInventedZoneKey(int32_t key) {
    const Zone zone = GetZoneByUniqueKey(key);
    if (!zone || !zone->IsInvented) return;
    // The server's keys count up from 1 and never reach INT32_MAX.
    zone->Zone_UniqueKey = zone->Skin_Wall->Zone_UniqueKey = zone->Skin_Floor->Zone_UniqueKey = INT32_MAX;
    // The objects have to move with their zone. With the old key, they would count as objects of
    // the server's zone.
    for (const auto& [clientKey, object] : objects)
        if (object->Zone_UniqueKey == key) object->Zone_UniqueKey = INT32_MAX;
    RebuildSkinMap();
}

// Makes room for a server object whose key an invented object is using. The invented object takes
// its client key as its unique key.
void CDField::ReleaseInventedObjectKey(int64_t key) {
    const FieldObject invented = GetFieldObjectByFieldObjectUniqueKey(key);
    if (!invented || !invented->IsInvented) return;
    invented->SetFieldObject_UniqueKey(invented->FieldObject_ClientKey);
    // Children also name their parent by unique key. If an invented table goes from key 12 to its
    // client key 900, the plate on it has to change from 12 to 900, or it would belong to the
    // server's object 12.
    for (const FieldObject& child : GetChildFieldObject(*invented))
        child->Parent_UniqueKey = invented->FieldObject_UniqueKey();
}
