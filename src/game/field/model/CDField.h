// The data of one field: its placed objects, its zones and the zones' skins. A field is a home field, a room, the guild
// field or the square. CDHome owns the fields. The edit mode works on a copy, and ObjectManager shows the current
// field. Objects and zones keep the order in which they were added. If several objects match, a lookup returns the
// oldest one.
#pragma once

#include "data/store/Row.h"
#include "engine/bind/Context.h"
#include "game/items/ItemIndex.h"
#include "generated/enums/eModifiedOption.h"
#include "generated/enums/Type_FieldType.h"

class CDFieldObject;
class CDRoomInfo;
class CDSkinItem;
class CDZone;
struct DBC_FieldList;
struct GuildField;
struct GuildFieldObject;
struct GuildZone;
struct OpenZoneRes;
struct RES_FARMING_HARVEST;
struct RES_OPEN_ZONE;
struct UserField;
struct UserFieldObject;
struct UserFoodTableEx;
struct UserZone;
struct VtDBCollectFarm;
struct VtDBField;
struct VtDBFieldObject;
struct VtDBZone;
struct VtPacketFieldModifiedInfo;
struct ZoneSkinInfo;
template <class K, class V>
struct ModifiedInfo;
enum class Ref_FieldGroup : int32_t;
enum class Ref_UiLinkType : int32_t;
enum class Type_ItemPlaceSkinType : int32_t;

// Pointers to the records in a reply. The reply can contain the records in a list or in a map.
template <class Record>
struct RecordRefs : std::vector<const Record*> {
    RecordRefs() = default;
    RecordRefs(const List<Record>& records) {
        this->reserve(records.size());
        for (const Record& record : records) this->push_back(&record);
    }
    template <class Key>
    RecordRefs(const Dict<Key, Record>& records) {
        this->reserve(records.size());
        for (const auto& [key, record] : records) this->push_back(&record);
    }
};

class CDField : public Context {
    CLASS_TYPE(CDField)

public:
    using FieldObject = std::shared_ptr<CDFieldObject>;
    using FieldObjects = std::vector<FieldObject>;
    using Zone = std::shared_ptr<CDZone>;
    using Skin = std::shared_ptr<CDSkinItem>;

    CDField() = default;
    CDField(const CDField&) = delete;
    CDField& operator=(const CDField&) = delete;
    ~CDField() override;

    // Replace the field's zones and objects. Objects of other fields are ignored.
    // ignoreCollectObject leaves out the gathering spots. It is set for friends' fields and guild halls.
    void SetByDB(const UserField& field, const RecordRefs<UserZone>& zones, const RecordRefs<UserFieldObject>& objects,
                 bool ignoreCollectObject);
    void SetByDB(const GuildField& field, const RecordRefs<GuildZone>& zones,
                 const RecordRefs<GuildFieldObject>& objects, bool ignoreCollectObject);
    void SetByDB(const CDRoomInfo& room, const RecordRefs<UserZone>& zones, const RecordRefs<UserFieldObject>& objects);
    void SetByDB(const VtDBField& record);
    // Adds the objects that DBC_FieldPreset lists for a new field.
    void MakePresetFieldObjects(int32_t FieldID);
    // Replace the zones, but not the objects. Zones without a record are added as closed zones.
    void SetZoneList(const RecordRefs<UserZone>& zones);
    void SetZoneList(const RecordRefs<GuildZone>& zones);
    void SetZoneList(const RecordRefs<VtDBZone>& zones);
    // Removes all objects and zones.
    virtual void Clear();

    // Apply the changes that a reply reports. Null pointers and updates of unknown objects are ignored.
    void SetByModifiedInfo(const ModifiedInfo<int64_t, UserFieldObject>* changes, eModifiedOption option);
    void SetByModifiedInfo(const RecordRefs<UserFieldObject>& added, const RecordRefs<UserFieldObject>& updated,
                           const List<int64_t>& removed, eModifiedOption option);
    void SetByModifiedInfo(const ModifiedInfo<int64_t, GuildFieldObject>* changes);
    void SetByModifiedInfo(const RecordRefs<GuildFieldObject>& added, const RecordRefs<GuildFieldObject>& updated,
                           const List<int64_t>& removed);
    // Apply changes made in the developer mode. If the field lacks an updated object, the object is added.
    void SetByModifiedInfo(const VtPacketFieldModifiedInfo* changes);
    void SetByZoneSkinModifiedInfo(const VtPacketFieldModifiedInfo* changes);
    void UpdateByFarmingHarvestOne(const RES_FARMING_HARVEST& res);
    // Open a zone, and add the zone's objects from the server's reply.
    void UpdateByOpenZone(const OpenZoneRes& res);
    void UpdateByOpenZone(const RES_OPEN_ZONE& res);
    void UpdateByOpenZone(int32_t zoneId, const Dict<int64_t, UserFieldObject>& objects);
    void UpdateByOpenZone(int32_t zoneID, const List<VtDBFieldObject>& objects);
    void UpdateByUnLockFieldObjects(const List<VtDBFieldObject>& objects);

    // Add an object from a record. Return false for an existing key, an unknown item or an ignored gathering spot.
    bool AddFieldObject(const UserFieldObject& record, bool ignoreCollectObject);
    bool AddFieldObject(const GuildFieldObject& record, bool ignoreCollectObject);
    bool AddFieldObject(const VtDBFieldObject& record, int32_t lockedZoneID);
    bool AddCollectFarm(const VtDBCollectFarm& record);
    // Add a new, unsaved object for an item that the player places.
    FieldObject AddFieldObject(int32_t Item_ID, int64_t parentClientKey, bool isFlip, int32_t tileCoordX,
                               int32_t tileCoordY);
    FieldObject AddFieldObject(int32_t Item_ID, int64_t myClientKey, int64_t parentClientKey, bool isFlip,
                               int32_t tileCoordX, int32_t tileCoordY);
    // Adds an object that belongs to no field yet. It replaces an object with the same client key.
    void AddFieldObject(FieldObject object);
    void AddPetTamingFieldObject();
    // Removes the object that has the same client key as `object`. Returns false only if `object` is null.
    bool RemoveFieldObject(const CDFieldObject* object);
    bool RemoveFieldObjectByFieldObjectUniqueKey(int64_t uniqueKey);
    // Sets each Parent_ClientKey from Parent_UniqueKey. Ignores circular links, in which an object stands on its own
    // child.
    void SettingParent();
    // The records that belong to this field, zone by zone. For the home field, those without a zone come first.
    template <class Record>
    RecordRefs<Record> GetInculdeFielObjectList(const RecordRefs<Record>& records) const;

    // The objects by client key.
    const Dict<int64_t, FieldObject>& FieldObjectDic() const { return objects; }
    FieldObjects FieldObjectList() const;
    // These lookups use indexes. They return null or an empty list when nothing matches.
    FieldObject GetFieldObjectByClientKey(int64_t key) const;
    bool IsHaveFieldObjectByClientKey(int64_t key) const { return objects.Contains(key); }
    FieldObject GetFieldObjectByFieldObjectUniqueKey(int64_t key) const;
    bool IsHaveFieldObjectByFieldObjectUniqueKey(int64_t key) const { return UniqueKeyIndex().contains(key); }
    FieldObjects GetFieldObjectsByItemId(int32_t itemId) const;
    FieldObjects GetFieldObjectsByItemGroupId(int32_t groupId) const;
    void FindFieldObjectsByItemID(int32_t itemID, FieldObjects& resultList) const;
    // The objects with the given item id or item group. The span becomes invalid when the field's objects change.
    std::span<const FieldObject> ObjectsOfItem(int32_t itemId) const { return ItemsIndex().OfItem(itemId); }
    std::span<const FieldObject> ObjectsOfGroup(int32_t groupId) const { return ItemsIndex().OfGroup(groupId); }
    // These lookups go through all objects.
    FieldObject GetFieldObjectsByUILinkeType(Ref_UiLinkType type) const;
    FieldObjects GetFieldObjectListByUILinkeType(Ref_UiLinkType type) const;
    FieldObjects GetChildFieldObject(const CDFieldObject& object) const;

    // The zone with the given id, or null. With bMake, a missing zone is added as a closed one.
    Zone GetZone(int32_t zoneID, bool bMake = false);
    std::vector<Zone> ZoneList() const;
    void SetClosedZoneList();
    Zone GetZoneByUniqueKey(int32_t key) const;
    Zone GetZoneByGroupID(int32_t groupId) const;
    // The unique key of a zone, or -1 when the field has no such zone.
    int32_t GetZoneUniqueKeyByID(int32_t zoneId) const;
    // Whether a zone is closed. False for a zone that the field lacks.
    bool IsLockZoneID(int32_t zoneID) const;
    // Before adding a zone from the server, call this function with the zone's key. If a zone that the client invented
    // has the same key, the invented zone gets another key.
    void ReleaseInventedZoneKey(int32_t key);

    // Gets the wall skin (CEILINGSKIN) or the floor skin of a zone. On failure, `item` is an empty skin.
    bool GetSkinItem(int32_t zoneUniqueKey, Type_ItemPlaceSkinType skinType, Skin& item) const;
    // Puts a skin on its zone. Item id 0 removes the zone's skin. False if the zone or the type of skin is unknown.
    bool AddSkinItem(const ZoneSkinInfo& record);
    bool AddSkinItem(const Skin& item);
    // Adds a skin to SkinObjectDic. Does nothing while a friend's home or the square is shown.
    void AddSkinItemToSkinDic(const Skin& item);
    bool RemoveSkinItem(const CDSkinItem* item);
    bool RemoveSkinItem(int32_t zoneUniqueKey, Type_ItemPlaceSkinType skinType, int64_t clientKey, int32_t itemId);
    // A short key of a placed skin. It is not unique, so SkinObjectDic uses longer keys.
    static int64_t GetSkinItemKey(int32_t zoneKey, int32_t itemId) { return zoneKey + itemId * 10'000; }
    // Shows the zones' skins in the scene.
    void UpdateZoneData();
    bool IsZoneSkinLoadComplete() const;

    void ClearFoodInfo();
    // Moves the records about this field's dishes from `records` to the dishes. Returns the changed dishes. If
    // isClearAll is true, first clears the lists of guests who have eaten from this field's dishes.
    List<FieldObject> SetFoodInfo(List<UserFoodTableEx>& records, bool isClearAll);

    // These functions add to the caller's numbers instead of replacing them. `ignore` contains the client keys of the
    // objects and skins to leave out.
    void CalculateDecoPoint(int32_t& plus, int32_t& minus, int32_t& wrongPos, const List<int64_t>& ignore = {}) const;
    void CalculateSkinDecoPoint(int32_t& plus, int32_t& minus, int32_t& wrongPos,
                                const List<int64_t>& ignore = {}) const;
    void CalculateDecoPenalty(int32_t& currentTileCount, int32_t& totalTileCount,
                              const List<int64_t>& ignore = {}) const;

    // Check again which zones can be opened, and which objects can be upgraded.
    void LateUpdateZoneOpenCondition();
    void LateUpdateUpgradeObjectCondition();

    Row<DBC_FieldList> FieldData() const;
    // The type from the table FieldList, or Type_FieldType::Field if the table doesn't list this field.
    Type_FieldType FieldType() const;
    // Whether this is the square or the guild hall, where the objects aren't the player's.
    bool IsShared() const;
    // The group to which the field belongs, or Max.
    Ref_FieldGroup FieldGroup() const;
    void SetGuildUniqueKey(int32_t key) { Field_UniqueKey = key; }

    Text FieldName = "공방";
    int32_t Field_UniqueKey = 0;  // the server's key; the field id for a guild field; 0 for the square
    int32_t Field_ID = 0;
    Dict<int32_t, Zone> ZoneDic;        // the zones, by zone id
    Dict<int64_t, Skin> SkinObjectDic;  // skins that give points; the key is the zone's unique key << 32 | item id

protected:
    // Makes this field a deep copy of another one.
    void CopyFrom(const CDField& other);

private:
    friend class CDFieldObject;
    using KeyMap = std::unordered_map<int64_t, const FieldObject*>;

    template <class ZoneRecord, class ObjectRecord>
    void Fill(const RecordRefs<ZoneRecord>& zones, const RecordRefs<ObjectRecord>& records, bool ignoreCollectObject);
    template <class Record>
    void ReplaceZones(const RecordRefs<Record>& zones);
    bool Accepts(int64_t uniqueKey, int32_t itemId, bool ignoreCollectObject) const;
    void RemoveFieldObjects(const List<int64_t>& uniqueKeys);
    void ClearObjects();
    void ReleaseInventedObjectKey(int64_t key);
    bool StandsOn(const CDFieldObject& object, const CDFieldObject& base) const;
    void RebuildSkinMap();
    bool ReplaceZoneSkin(CDZone& zone, Skin skin);
    const KeyMap& UniqueKeyIndex() const;
    const ItemIndex<CDFieldObject>& ItemsIndex() const;
    void InvalidateIndexes();

    Dict<int64_t, FieldObject> objects;
    mutable KeyMap byUniqueKey;  // points into `objects`
    mutable bool isKeyIndexBuilt = false;
    mutable ItemIndex<CDFieldObject> byItem;
};
