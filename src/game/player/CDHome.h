// The home of the player or of a visited friend. It has the loaded fields (outdoor areas and rooms), and a CDRoomInfo
// for every field that the owner has.
//
// The square and the player's own main fields are always loaded. The guild's fields are loaded when the player goes to
// the guild hall. A room is loaded only while it is the current field, and is never in FieldDic.
//
// Lookups return null or an empty list when nothing matches.
#pragma once

#include "engine/bind/Context.h"
#include "game/player/PlayerRecords.h"
#include "generated/enums/eModifiedOption.h"
#include "generated/enums/Type_FieldType.h"

class CDField;
class CDFieldObject;
class CDRoomInfo;
class CDZone;
template <class K, class V>
struct ModifiedInfo;
enum class Ref_FieldGroup : int32_t;

class CDHome final : public Context {
    CLASS_TYPE(CDHome)

public:
    using Field = std::shared_ptr<CDField>;
    using FieldObject = std::shared_ptr<CDFieldObject>;
    using FieldObjects = std::vector<FieldObject>;
    using RoomInfo = std::shared_ptr<CDRoomInfo>;

    // The table ids of the two main fields (the outdoor areas) that a player can own.
    static int32_t VelmoraFieldID();
    static int32_t MyVillaFieldID();

    // Replaces the whole home and makes the main field current. If `data` has no list of fields, nothing changes.
    // ignoreCollectObject leaves out the gathering spots, which aren't shown to visitors.
    void SetByDB(const UserFieldData& data, const List<UserFoodTableEx>& foods, bool ignoreCollectObject,
                 int32_t mainFieldUniqueKey);
    void SetByDB(const VtDBHome& record, int32_t mainFieldUniqueKey);
    // Load the guild's fields.
    void SetByGuildDB(const EnterGuildLoungeRes& res);
    void SetByGuildDB(const DonateItemRes& res);  // also switches to the guild's field
    // Drops the objects and zones of every field. The fields stay.
    void ClearField();

    const Field& CurrentField() const { return m_CurrentField; }
    RoomInfo CurrentRoominfo() const;
    // The ids of the current field, or 0 if there is none.
    int32_t CurrentFieldID() const;
    int32_t CurrentFieldUniqueKey() const;
    bool isInRoom() const { return IsCurrent(Type_FieldType::Room); }
    bool isInSquare() const { return IsCurrent(Type_FieldType::Square); }
    bool isInAssociation() const { return IsCurrent(Type_FieldType::Association); }
    bool IsInCommonField() const { return isInAssociation() || isInSquare(); }
    // Makes a field current. When the player leaves a room, the room's objects are unloaded.
    void SetCurrentField(Field field);
    void SetCurrentFieldID(int32_t fieldId) { SetCurrentField(GetFieldByFieldID(fieldId)); }
    // Makes the main field current. If isGuildReload is set or the main field isn't loaded, uses a field of the given
    // type instead.
    void SettingCurrentField(Type_FieldType type, bool isGuildReload);
    int32_t MainFieldUniqueKey() const { return m_MainFieldUniqueKey; }
    void UpdateMainFieldUniqueKey(int32_t key) { m_MainFieldUniqueKey = key; }
    // Load a room and make it current.
    void SettingRoomField(const GetFieldObjectListRes& res);
    void SettingRoomField(const RES_ROOM_VISIT& res);
    // Set the main field and the current field to a loaded field.
    void SettingMainField(const ChangeMainFieldIdRes& res);
    void SettingMainField(const RES_FIELD_VISIT& res);

    // These functions apply the changes in a reply. They skip changes to fields and objects that the home doesn't have.
    // SetFoodInfo returns the dishes that have changed.
    List<FieldObject> SetFoodInfo(List<UserFoodTableEx> foods, bool isClearAll);
    void SetByModifiedInfo(const ModifiedInfo<int64_t, UserFieldObject>* changes,
                           eModifiedOption option = eModifiedOption::None);
    void SetByModifiedInfo(const Dict<int64_t, UserFieldObject>& added, const Dict<int64_t, UserFieldObject>& updated,
                           const List<int64_t>& removed, eModifiedOption option = eModifiedOption::None);
    void UpdateByFarmingComplete(const CompleteFarmingObjectRes& res);
    void UpdateByFarmingComplete(const RES_FARMING_COMPLETE& res);
    void UpdateByFarmingHarvest(const RES_FARMING_HARVEST& res);
    void UpdateByFarmingSelect(const RES_FARMING_SELECT& res);
    void UpdateUseAmpoule(const RES_USE_AMPOULE& res);
    void UpdateByFieldEdit(const FieldEditRes& res);
    void UpdateByFieldEdit(const GuildFieldEditRes& res);
    void UpdateByFieldEdit(const RES_FIELD_EDIT& res);
    void UpdateByRoomSwap(const SwapZoneRes& res);
    void UpdateByRoomSwap(const RES_ROOM_SWAP& res);
    void UpdateByRoomUpgrade(const FieldUpgradeRes& res);
    void UpdateByRoomUpgrade(const RES_ROOM_UPGRADE& res);
    void UpdateRoominfoDeco(const UserField* field);
    void UpdateRoominfoDeco(const VtDBRoomInfo* record);
    void UpdateByOpenZone(const OpenZoneRes& res);
    void UpdateByOpenZone(const RES_OPEN_ZONE& res);
    void UpdateByCheatZoneOpen(const RES_CHEAT_COMMAND& res);
    // Add a field that the player has bought: AddRoomInfo for a room, AddField for a main field. A bought main field
    // gets its CDRoomInfo only at the next login.
    void AddRoomInfo(RoomInfo room);
    void AddRoomInfo(const BuyFieldRes& res);
    void AddRoomInfo(const VtDBRoomInfo& record);
    void AddField(const BuyFieldRes& res);
    void AddField(const VtDBField& record);

    // The loaded fields except rooms. Unlike GetFieldList, this function makes no copy. The keys aren't the fields'
    // unique keys.
    const Dict<int64_t, Field>& FieldDic() const { return fields; }
    std::vector<Field> GetFieldList() const;
    int32_t FieldCount() const { return int32_t(fields.size()); }
    // Look up a loaded field. To find the room that the player is in, use GetFieldByUniqueKey.
    Field GetFieldByUniqueKey(int32_t uniqueKey) const;  // prefers the current field, then the player's own fields
    Field GetFieldByFieldID(int32_t fieldId) const;
    Field GetFieldByZoneID(int32_t zoneId) const;
    Field GetFieldByFieldObjectUniqueKey(int64_t uniqueKey) const;
    Field GetFieldByFieldGroupType(Ref_FieldGroup group) const;

    RoomInfo GetRoomInfoByUniqueKey(int32_t uniqueKey) const;
    RoomInfo GetRoomInfoByFieldID(int32_t fieldId) const;
    int32_t GetFieldHavCount(int32_t fieldId) const;
    bool HasFieldByID(int32_t fieldId) const { return GetRoomInfoByFieldID(fieldId) != nullptr; }
    bool HasRoom() const;

    FieldObject GetFieldObjectByFieldObjectUniqueKey(int64_t uniqueKey) const;
    FieldObjects FindFieldObjectsByItemID(int32_t itemId) const;
    // The objects of an item group on the player's own main fields. Objects in the guild hall aren't the player's.
    FieldObjects GetFieldObjectsByItemGroupId(int32_t itemGroupId) const;
    FieldObjects GetAllFoodList() const;
    // Whether a field in FieldDic has an object of this item group with at least this grade. While the player is at
    // home, only the current main field counts. If the player is in a room, the current main field is the one to which
    // the room belongs.
    bool IsCheckPlacementObject(int32_t itemGroupId, int32_t grade) const;

    // The zone in the current field, or in the first field that has it.
    std::shared_ptr<CDZone> GetZone(int32_t zoneId) const;
    // GetZoneByUniqueKey and GetZoneUniqueKey search only the current field. Without a match, they return null or -1.
    std::shared_ptr<CDZone> GetZoneByUniqueKey(int32_t uniqueKey) const;
    int32_t GetZoneUniqueKey(int32_t zoneId) const;
    bool IsCheckZoneOpen(int32_t zoneId) const;
    // Checks again which zones can be opened, and which objects can be upgraded.
    void LateUpdateOpenCondition();

    // In a room, adds the decoration points of this room. Elsewhere, adds the points of the whole home.
    void CalculateDecoPoint(int32_t& plus, int32_t& minus, int32_t& wrongPos, const List<int32_t>& ignoreFieldIds = {},
                            const List<int64_t>& ignoreClientKeys = {}) const;
    // Adds up the decoration points of the current field and its rooms. No room adds more than its maximum.
    void CalculateDecoPointCurrentField(int32_t& plus, int32_t& minus, int32_t& wrongPos,
                                        const List<int32_t>& ignoreFieldIds = {},
                                        const List<int64_t>& ignoreClientKeys = {}) const;
    void CalculateDecoPenalty(int32_t& filledTiles, int32_t& totalTiles, const List<int32_t>& ignoreFieldIds = {},
                              const List<int64_t>& ignoreClientKeys = {}) const;

    // Stores the slots of a farming object. Pointers from GetUserFarmSlotDataById stay valid and show the new values.
    void SetUserFarmSlotData(const UserFarmSlotData* record);
    // The slots of a farming object. If none are stored yet, stores its initial slots. Null for objects without slots.
    std::shared_ptr<UserFarmSlotData> GetUserFarmSlotDataById(int64_t fieldObjectUniqueKey);

    Dict<int32_t, RoomInfo> RoomDic;  // for rooms and main fields, by the field's unique key

private:
    // Two owners may use the same key, so KeyOf combines the key with its owner.
    enum class Owner : int64_t { Player, Square, Guild };
    static int64_t KeyOf(Owner owner, int32_t key) { return int64_t(owner) << 32 | uint32_t(key); }
    static bool IsMainField(int32_t fieldId);

    void ClearAll();
    void AddSquareFields();
    void LoadGuildFields(const List<GuildField>& guildFields, const List<GuildZone>& zones,
                         const Dict<int64_t, GuildFieldObject>& objects);
    void ApplyLocalChanges(int32_t fieldId, const VtPacketFieldModifiedInfo* changes);
    void MakeMainField(const Field& field);
    void ReleaseInventedZoneKey(int32_t key);
    Field FindLoaded(Owner owner, int32_t key) const;
    // Searches the player's loaded fields, including the room that the player is in.
    Field FindOwnField(int32_t uniqueKey) const;
    std::vector<Field> OwnFields() const;
    bool IsCurrent(Type_FieldType type) const;

    Dict<int64_t, Field> fields;
    Field m_CurrentField;
    int32_t m_MainFieldUniqueKey = 0;
    Dict<int32_t, int32_t> FieldHavCount;  // the number of fields that the player owns, by field id
    Dict<int64_t, std::shared_ptr<UserFarmSlotData>> UserFarmSlotDataDic;  // by the farming object's unique key
};
