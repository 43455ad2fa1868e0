// The record of one placed object: its item, its place, its crop, its servings and its upgrade. A CDField holds the
// record. A VtPlacementObject shows the object in the scene, and listens to the record's farm.
//
// A record has two keys. The client makes the client key, which identifies the record in memory and in edit requests.
// The server makes the unique key, which is 0 until the object is saved.
#pragma once

#include "data/store/Row.h"
#include "engine/base/Date.h"
#include "engine/bind/Context.h"
#include "game/field/grid/TileCoord.h"
#include "generated/enums/eFieldObjectState.h"
#include "generated/enums/eModifiedOption.h"

class CDFarm;
class CDField;
class CDProfileImageSlot;
struct DBC_ItemData;
struct GuildFieldObject;
struct GuildFieldObjectEx;
struct UserFarmData;
struct UserFieldObject;
struct UserFieldObjectEx;
struct UserFoodTableEx;
struct VtDBCollectFarm;
struct VtDBFieldObject;
enum class eBundleNameType : int32_t;

class CDFieldObject final : public Context {
    CLASS_TYPE(CDFieldObject)

public:
    // Bits that only the client knows.
    enum class eStatus : int32_t {
        None = 0,
        CollectFarm_Need_PosSetting = 1,  // a gathering spot that still needs a tile
        HarvestFarming_Direction = 2,     // the harvest animation is running
        WrongPosition = 4
    };
    enum class eFarmingKind : int32_t { None = 0, BaseFarming = 1, CollectFarming = 2, TamingFarming = 3 };

    CDFieldObject();
    CDFieldObject(const CDFieldObject&) = delete;
    CDFieldObject& operator=(const CDFieldObject&) = delete;

    // Read a record. With initCollectFarmPos or initPos, a gathering spot gets a new tile.
    void SetByDB(const UserFieldObject& record, bool initCollectFarmPos, eModifiedOption option);
    void SetByDB(const GuildFieldObject& record);
    void SetByDB(const VtDBFieldObject& record);
    void SetByDB(const VtDBCollectFarm& record, bool initPos);
    // Fill a record for an edit request. Keys that the server hasn't assigned yet are written as 0.
    void ApplyToVO(UserFieldObjectEx& record) const;
    void ApplyToVO(UserFieldObject& record) const;
    void ApplyToVO(GuildFieldObjectEx& record) const;
    void ApplyToVO(GuildFieldObject& record) const;

    // The copy has the same client key, but its own lists and farms. Its OnStatusChanged is empty.
    std::shared_ptr<CDFieldObject> Clone() const;
    // Copy the values of one object to another. If both objects have a farm, copy the farm's values, too.
    void CopyTo(CDFieldObject& destination) const;
    void SetByOther(const CDFieldObject& other);
    // Whether the keys, the place or the password differ. If so, an edit has to save the object.
    bool IsModifed(const CDFieldObject& other) const;

    // The CDField that holds this object has indexes by unique key and by item id. The setters invalidate them.
    int64_t FieldObject_UniqueKey() const { return uniqueKey; }
    void SetFieldObject_UniqueKey(int64_t key);
    // Counts the changes of unique keys in all records. ObjectManager updates its index when this number has changed.
    static uint64_t UniqueKeyChanges() { return uniqueKeyChanges; }
    int32_t Item_ID() const { return itemId; }
    void SetItem_ID(int32_t id);

    // The item's row, or null.
    Row<DBC_ItemData> ItemData() const;
    std::string TemplateName() const;
    eBundleNameType TemplateBundleNameType() const;
    bool IsMove() const;
    // Whether guests have eaten from a dish.
    bool IsEatenFrom() const;
    // Whether the player can sell the object (IsSell) or put the object into storage (IsKeep). Both are false for
    // partly eaten dishes, gathering spots, ripe crops, and objects whose upgrade is running or waits to be collected.
    bool IsSell() const;
    bool IsKeep() const;
    TileCoord GetBaseTileCoord() const { return {baseTileCoord_X, baseTileCoord_Y}; }
    void SetBaseTileCoord(TileCoord coord);

    eStatus ClientStatus() const { return mStatus; }
    // Sets the status, and calls OnStatusChanged if the status has changed.
    void SetClientStatus(eStatus status);
    bool HasStatus(eStatus bit) const { return (int32_t(mStatus) & int32_t(bit)) != 0; }
    void SetStatus(eStatus bit, bool on);
    bool IsWrongPosition() const { return HasStatus(eStatus::WrongPosition); }
    void SetIsWrongPosition(bool wrong);

    eFarmingKind FarmingKind() const;
    // The crop that grows now. For a farming object, the first call creates the CDFarm. For any other object, returns
    // null.
    const std::shared_ptr<CDFarm>& CurrentFarm() const;
    // Copies the record to the reserved farm with the same regTime, or to a new one.
    void SetReservedFarmDataToCDFarm(const UserFarmData& record);
    void RemoveReservedFarmData(const CDFarm* farm);
    void RemoveReservedFarmByRegTime(int64_t regTime);
    // The current and reserved farms whose server records contain a crop.
    std::vector<std::shared_ptr<CDFarm>> GetAllFarmingData() const;

    void ClearFoodInfo() { EatingUserSlotList.clear(); }
    // Adds somebody who has eaten from the dish. The caller then recounts the servings with SetFoodInfoRemainCount.
    bool SetFoodInfo(const UserFoodTableEx& record);
    // Adds somebody who has eaten from the dish, and recounts the servings. Reports an error if the result isn't
    // `remainCount`.
    void SetFoodInfo(const Text& eaterId, const Text& eaterNickName, const Text& eaterProfilUrl, int32_t remainCount);
    void SetFoodInfoRemainCount();

    // The upgrade bits of FieldObjectState.
    eFieldObjectState UpgradeState() const;
    void SetUpgradeState(eFieldObjectState state);
    // Sets the state UpgradeReady if the object is ready for an upgrade, or UpgradeMax if it is fully upgraded.
    void SettingFieldObjectState();
    void SetUpgradeEndTime(double UpgradeTimeTotalSeconds);
    // If the time of a running upgrade is over, sets the state UpgradeFinish and returns true.
    bool CheckFinishUpgrade();

    Callback<eStatus, eStatus> OnStatusChanged;  // gets the previous status and the new one
    int64_t FieldObject_ClientKey;               // don't change it while a CDField holds the object
    // The keys of the furniture under this object, or 0 if there is none.
    int64_t Parent_ClientKey = 0;
    int64_t Parent_UniqueKey = 0;
    int64_t Item_UniqueKey = 0;
    int32_t Zone_UniqueKey = 0;
    int32_t LockedZone_ID = 0;  // if above 0, the object waits in a closed zone and gives no points
    int32_t RemainCount = 0;    // a dish's remaining servings, or a farm's remaining harvests
    // The zone groups of the footprint's first and last tile.
    int32_t startZone_GroupID = 0;
    int32_t endZone_GroupID = 0;
    int32_t baseTileCoord_X = 0;  // relative to the furniture under this object, if any
    int32_t baseTileCoord_Y = 0;
    bool isFlip = false;
    // True if the client added the object because the home lacked it. The server doesn't know the object's key.
    bool IsInvented = false;
    // The password of a dish is a secret, so DESCRIBE leaves these three members out.
    bool IsHavePassword = false;
    int32_t FoodPasswordColor = 0;
    List<int32_t> FoodPassword = List<int32_t>::Empty();
    std::vector<std::shared_ptr<CDProfileImageSlot>> EatingUserSlotList;
    std::vector<std::shared_ptr<CDFarm>> ReservedFarmDataList;
    eFieldObjectState FieldObjectState = eFieldObjectState::None;
    Date UpgradeTime;             // the end of the running upgrade, on the device's clock
    int64_t PlacementClientTime;  // when the object was placed, in ticks of the device's clock

private:
    friend class CDField;

    template <class Record>
    void ReadPlacement(const Record& record);
    template <class Record>
    void WritePlacement(Record& record) const;
    void CopyValuesFrom(const CDFieldObject& other);
    bool CanLeaveField() const;
    CDProfileImageSlot& AddEater(const Text& playerId, const Text& nickName, const Text& profileUrl);
    bool RecountServings(const char* reportTitle);

    static inline uint64_t uniqueKeyChanges = 0;

    int64_t uniqueKey = 0;
    int32_t itemId = 0;
    eStatus mStatus = eStatus::None;
    mutable std::shared_ptr<CDFarm> m_CurrentFarm;
    CDField* holder = nullptr;  // set and cleared by the field
};
