// Builds a home from the server's field data, or from the developer mode's record.
#include <deque>
#include <unordered_set>

#include "core/diagnostics/VtUtilCrash.h"
#include "data/rules/KnownItems.h"
#include "game/edit/CDRoomInfo.h"
#include "game/field/model/CDField.h"
#include "game/field/model/CDFieldObject.h"
#include "game/field/model/CDZone.h"
#include "game/player/CDHome.h"
#include "game/player/Saturate.h"
#include "generated/data/DBC_FieldList.h"
#include "generated/data/DBC_FieldPreset.h"
#include "generated/data/DBC_ZoneList.h"
#include "generated/net/dbhome.h"
#include "generated/net/field.h"
#include "generated/net/guild.h"

namespace {

// Every home needs this zone and a parking sign, which older homes on the server lack.
constexpr int32_t RequiredZoneId = 35;
// The lowest keys that RepairedFieldData gives to a zone and a parking sign when it adds them.
constexpr int32_t PreferredZoneSeq = 16;
constexpr int64_t PreferredObjectId = 1234;

// The zones and objects of a reply. The constructor adds the required zone and parking sign if they are missing.
class RepairedFieldData {
public:
    // The three steps depend on this order: RepairZonesOfObjects checks keys against `zoneSeqs`,
    // which must already contain the required zone, and the parking sign needs that zone's key.
    // The reply's records aren't changed, as repairs are made on copies.
    explicit RepairedFieldData(const UserFieldData& data) : objects(data.velmoraFieldObjects), zones(data.zones) {
        for (const UserZone& zone : zones) zoneSeqs.insert(zone.zoneSeq);
        const int32_t requiredZoneSeq = EnsureRequiredZone(data.fields);
        RepairZonesOfObjects();
        EnsureRequiredObject(requiredZoneSeq);
    }

    // A zone that was added with fieldSeq 0, because no field suited it, goes to no field whose
    // own key isn't 0.
    List<UserZone> ZonesOf(const UserField& field) const {
        List<UserZone> own;
        std::ranges::copy_if(zones, std::back_inserter(own),
                             [&](const UserZone& zone) { return zone.fieldSeq == field.fieldSeq; });
        return own;
    }

    // Marks the added zone and object, which the server doesn't know.
    void MarkInvented(const CDField& field) const {
        // SetByDB calls this for each main field, and the added zone and object may belong to
        // another one, so a lookup that finds nothing is normal.
        if (const auto zone = inventedZoneSeq ? field.GetZoneByUniqueKey(*inventedZoneSeq) : nullptr)
            zone->IsInvented = true;
        if (const auto object =
                inventedObjectId ? field.GetFieldObjectByFieldObjectUniqueKey(*inventedObjectId) : nullptr)
            object->IsInvented = true;
    }

    // An entry points either to a record of the reply or to an element of `changed`. Both the
    // reply and this object must therefore outlive every use of the list.
    RecordRefs<UserFieldObject> objects;

private:
    const UserZone* FindZone(int32_t zoneId) const {
        const auto found = std::ranges::find(zones, zoneId, &UserZone::zoneId);
        return found == zones.end() ? nullptr : &*found;
    }

    // Returns the key of the zone with RequiredZoneId, adding the zone first if the reply lacks
    // it. Without a row in DBC_ZoneList, the zone goes to the field with fieldId 1 and gets group
    // 16.
    int32_t EnsureRequiredZone(const List<UserField>& fields) {
        if (const UserZone* zone = FindZone(RequiredZoneId)) return zone->zoneSeq;
        const Row<DBC_ZoneList> row = DBC_ZoneList::GetData(RequiredZoneId, true);
        int32_t last = 0;
        for (const UserZone& zone : zones) last = std::max(last, zone.zoneSeq);
        const auto field = std::ranges::find(fields, row ? row->FieldId : 1, &UserField::fieldId);

        UserZone& zone = zones.emplace_back();
        // If the highest key is 9, the new zone gets 16. If it is 20, the zone gets 21, unless the
        // table row is missing and 16 is still free: then it gets 16.
        const bool takesPreferred = last < PreferredZoneSeq || (!row && !zoneSeqs.contains(PreferredZoneSeq));
        zone.zoneSeq = takesPreferred ? PreferredZoneSeq : SaturatingAdd(last, 1);
        zone.fieldSeq = field != fields.end() ? field->fieldSeq : 0;
        zone.zoneId = RequiredZoneId;
        zone.zoneGroupId = row ? row->ZoneGroupId : 16;
        // Without this, RepairZonesOfObjects would report objects in the new zone as invalid and
        // move them to 0.
        zoneSeqs.insert(zone.zoneSeq);
        inventedZoneSeq = zone.zoneSeq;
        return zone.zoneSeq;
    }

    // Finds the first preset with the same item, position and flip. An object that the player has
    // moved or turned doesn't match its old preset, so the result is null.
    static Row<DBC_FieldPreset> FindPreset(const UserFieldObject& object) {
        for (Row<DBC_FieldPreset> preset : DBC_FieldPreset::GetAll())
            if (preset->ItemId == object.itemId && preset->TileCoordX == object.posX &&
                preset->TileCoordY == object.posY && preset->IsFlip == object.isFlip)
                return preset;
        return nullptr;
    }

    // Takes the pointer by reference, so that the entry in `objects` is redirected to the changed
    // copy and the reply's const record stays as it was.
    void MoveToZone(const UserFieldObject*& object, int32_t zoneSeq) {
        UserFieldObject& copy = changed.emplace_back(*object);
        copy.zoneSeq = zoneSeq;
        object = &copy;
    }

    // Objects without a zone get theirs from DBC_FieldPreset. Unknown zones are replaced with 0 (the home field).
    void RepairZonesOfObjects() {
        bool anyInvalid = false;
        for (const UserFieldObject*& object : objects) {
            // An object with zoneSeq 0 whose preset names zone 35 gets the key of the home's zone
            // 35.
            if (object->zoneSeq < 1) {
                const Row<DBC_FieldPreset> preset = FindPreset(*object);
                // An object without a zone and without a preset keeps its key and isn't reported
                // as invalid.
                if (!preset) continue;
                // If the home doesn't have the preset's zone, the object keeps its key and goes
                // through the check below like any other.
                if (const UserZone* zone = FindZone(preset->ZoneId)) MoveToZone(object, zone->zoneSeq);
            }
            if (zoneSeqs.contains(object->zoneSeq)) continue;
            // `std::exchange` returns the old flag, so the list of zones is logged once, before
            // the first invalid object.
            if (!std::exchange(anyInvalid, true)) LogKnownZones();
            VtUtil::Crash_Log(
                Format("FieldObject Has invalid ZoneSeq...!! zoneSeq = {0}, field uniqueKey = {1}, itemId = {2}",
                       object->zoneSeq, object->id, object->itemId));
            // Comes after the log call, which has to print the key that the server sent.
            MoveToZone(object, 0);
        }
        // Waits until the loop has repaired all objects, and reports once however many were
        // invalid.
        if (anyInvalid) VtUtil::Crash_Exception("FieldObject Has invalid ZoneSeq...!!");
    }

    // Lists each key once, in the order of the zones: the keys 3, 5, 3 give "3, 5, ".
    void LogKnownZones() const {
        std::string known;
        std::unordered_set<int32_t> listed;
        for (const UserZone& zone : zones)
            if (listed.insert(zone.zoneSeq).second) known += std::to_string(zone.zoneSeq) + ", ";
        VtUtil::Crash_Log(Format("-- Has ZoneSeq List...!! {0}", known));
    }

    // A parking sign in any zone is enough. Otherwise one is added at the position of its first
    // preset, or at (1, 42) if it has none. Its id counts up from PreferredObjectId until it is
    // free: if 1234 and 1235 are taken, it gets 1236.
    void EnsureRequiredObject(int32_t zoneSeq) {
        if (std::ranges::find(objects, VtNetConstants::ParkingSign, &UserFieldObject::itemId) != objects.end()) return;
        const Rows<DBC_FieldPreset> presets = DBC_FieldPreset::GetAll();
        const auto preset = std::find_if(presets.begin(), presets.end(),
                                         [](auto row) { return row->ItemId == VtNetConstants::ParkingSign; });

        UserFieldObject& object = changed.emplace_back();
        object.id = PreferredObjectId;
        while (std::ranges::find(objects, object.id, &UserFieldObject::id) != objects.end()) ++object.id;
        object.itemId = VtNetConstants::ParkingSign;
        object.zoneSeq = zoneSeq;
        object.posX = preset != presets.end() ? (*preset)->TileCoordX : 1;
        object.posY = preset != presets.end() ? (*preset)->TileCoordY : 42;
        // Added only after the search for a free id, which would otherwise find the new object
        // itself and never end.
        objects.push_back(&object);
        inventedObjectId = object.id;
    }

    List<UserZone> zones;
    // The keys of all zones, including the added one. EnsureRequiredZone must update it together
    // with `zones`.
    std::unordered_set<int32_t> zoneSeqs;
    // Owns the changed and added objects. Adding to the end of a deque doesn't move its elements,
    // so the pointers in `objects` stay valid. A vector would break them when it grows.
    std::deque<UserFieldObject> changed;
    // Empty if the reply already had the required zone.
    std::optional<int32_t> inventedZoneSeq;
    std::optional<int64_t> inventedObjectId;
};

}  // namespace

// Leaves m_MainFieldUniqueKey alone, so a reload without a main field keeps the previous one.
// FieldHavCount must be cleared along with RoomDic, because AddRoomInfo only counts up.
void CDHome::ClearAll() {
    fields.clear();
    FieldHavCount.clear();
    RoomDic.clear();
    m_CurrentField = nullptr;
}

void CDHome::SetByDB(const UserFieldData& data, const List<UserFoodTableEx>& foods, bool ignoreCollectObject,
                     int32_t mainFieldUniqueKey) {
    // A reply without fields keeps the home that is already loaded.
    if (data.fields.IsNone()) return;
    ClearAll();
    const RepairedFieldData repaired(data);
    for (const UserField& record : data.fields) {
        const List<UserZone> zones = repaired.ZonesOf(record);
        if (IsMainField(record.fieldId)) {
            auto field = std::make_shared<CDField>();
            field->SetByDB(record, zones, repaired.objects, ignoreCollectObject);
            repaired.MarkInvented(*field);
            fields.Set(KeyOf(Owner::Player, record.fieldSeq), std::move(field));
        }
        // Main fields get a room info too, so FieldHavCount also counts them.
        auto room = std::make_shared<CDRoomInfo>();
        room->SetByDB(record, zones);
        if (!IsMainField(record.fieldId))
            for (const UserFieldObject* object : repaired.objects)
                if (room->OpenZoneGroupIds.Contains(object->zoneSeq)) room->Furniture.Set(object->id, object->itemId);
        AddRoomInfo(std::move(room));
    }
    // Comes after the loop, because a square field is created only if no loaded field has its id.
    AddSquareFields();
    if (mainFieldUniqueKey > 0) m_MainFieldUniqueKey = mainFieldUniqueKey;
    // Needs the filled `fields`, as the foods are handed to the fields that are loaded at this
    // moment.
    SetFoodInfo(foods, true);
    SettingCurrentField(Type_FieldType::Field, false);

    for (const auto& [objectId, slots] : data.userFarmSlotDataMap) SetUserFarmSlotData(&slots);
    // Farm data comes last because it is attached to objects that the loop over the fields has
    // created. A reservation whose object isn't found is skipped.
    for (const auto& [objectId, reservations] : data.reservedFarmDataList)
        for (const UserReservedFarmingData& crop : reservations)
            if (const FieldObject object = GetFieldObjectByFieldObjectUniqueKey(crop.userFieldObjectId))
                object->SetReservedFarmDataToCDFarm(crop);
}

// Takes the record as it is, without RepairedFieldData. Unlike the overload above, it also clears
// the home if the record is empty, and it takes over any main field key, even 0.
void CDHome::SetByDB(const VtDBHome& record, int32_t mainFieldUniqueKey) {
    ClearAll();
    for (const auto& [key, field] : record.FieldDic) AddField(field);
    for (const auto& [key, room] : record.RoomDic) AddRoomInfo(room);
    AddSquareFields();
    m_MainFieldUniqueKey = mainFieldUniqueKey;
    SettingCurrentField(Type_FieldType::Field, false);
}

// Square fields are keyed by their table id and the player's fields by their unique key. The owner
// in KeyOf tells the two kinds of number apart.
void CDHome::AddSquareFields() {
    for (Row<DBC_FieldList> row : DBC_FieldList::GetAll()) {
        if (row->FieldType != Type_FieldType::Square) continue;
        Field square = GetFieldByFieldID(row->FieldId);
        if (!square) square = fields.Set(KeyOf(Owner::Square, row->FieldId), std::make_shared<CDField>());
        square->MakePresetFieldObjects(row->FieldId);
    }
}

// Doesn't clear anything first: a guild field with the same key is replaced, and other fields stay
// loaded.
void CDHome::LoadGuildFields(const List<GuildField>& guildFields, const List<GuildZone>& zones,
                             const Dict<int64_t, GuildFieldObject>& objects) {
    for (const GuildField& record : guildFields) {
        if (!IsMainField(record.fieldId)) continue;
        auto field = std::make_shared<CDField>();
        field->SetByDB(record, zones, objects, true);
        // `field` is copied here, not moved, because the next statement still needs it.
        fields.Set(KeyOf(Owner::Guild, field->Field_UniqueKey), field);
        // If the player is in this guild field, the new CDField becomes the current field.
        if (isInAssociation() && m_CurrentField->Field_UniqueKey == field->Field_UniqueKey) m_CurrentField = field;
    }
}

void CDHome::SetByGuildDB(const EnterGuildLoungeRes& res) {
    LoadGuildFields(res.guildFieldList, res.guildZoneList, res.guildFieldObjectMap);
}

// Unlike entering the lounge, a donation also selects the guild's field as the current one, after
// the new fields are stored.
void CDHome::SetByGuildDB(const DonateItemRes& res) {
    LoadGuildFields(res.guildFieldList, res.guildZoneList, res.guildFieldObjects);
    SettingCurrentField(Type_FieldType::Association, true);
}
