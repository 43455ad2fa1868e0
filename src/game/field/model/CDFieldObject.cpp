/*
 * Converts a placed object between its form in memory and the records of the server and the local
 * data, and works out what may be done with it. Most answers depend on the item's table row, so
 * the item id has to be set before farm, servings or upgrade state are handled. The setters of the
 * unique key and the item id tell the field in `holder` that its indexes are stale. CurrentFarm
 * makes the farm on demand, while code that must not create one reads m_CurrentFarm. Upgrade flags
 * share FieldObjectState with other bits, so SetUpgradeState changes them under a mask.
 */
#include "game/field/model/CDFieldObject.h"

#include "core/collections/VtKeyGenerator.h"
#include "core/diagnostics/VtUtilCrash.h"
#include "core/state/VtNetworkState.h"
#include "data/indexes/VtNetGameData.h"
#include "data/indexes/VtUtilItemTemplate.h"
#include "engine/base/Members.h"
#include "game/farm/CDFarm.h"
#include "game/farm/parking/CDGreenHouseObject.h"
#include "game/farm/parking/CDParkingObject.h"
#include "game/field/model/CDField.h"
#include "game/field/model/CDZone.h"
#include "game/player/ContextUtills.h"
#include "game/social/profile/CDProfileImageSlot.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/Ref_ItemType.h"
#include "generated/enums/Type_FarmType.h"
#include "generated/enums/Type_ItemPlaceType.h"
#include "generated/net/dbhome.h"
#include "generated/net/field.h"
#include "generated/net/guild.h"

// The unique key and the item id are described through their setters, so a generic copy into a
// held object also marks the field's indexes as stale. Members that aren't listed, such as the
// password, guests, farms and status, need their own lines in CopyValuesFrom.
DESCRIBE(
    CDFieldObject, Context, FIELD(FieldObject_ClientKey), FIELD(Parent_ClientKey),
    describe::Property<Self, &Self::FieldObject_UniqueKey, &Self::SetFieldObject_UniqueKey>("FieldObject_UniqueKey"),
    FIELD(Parent_UniqueKey), FIELD(Item_UniqueKey), FIELD(Zone_UniqueKey),
    describe::Property<Self, &Self::Item_ID, &Self::SetItem_ID>("Item_ID"), FIELD(LockedZone_ID), FIELD(RemainCount),
    FIELD(startZone_GroupID), FIELD(endZone_GroupID), FIELD(isFlip), FIELD(baseTileCoord_X), FIELD(baseTileCoord_Y),
    FIELD(UpgradeTime), FIELD(FieldObjectState), FIELD(PlacementClientTime), FIELD(IsInvented))

template <class T>
static std::vector<std::shared_ptr<T>> CloneAll(const std::vector<std::shared_ptr<T>>& items) {
    std::vector<std::shared_ptr<T>> copies;
    for (const auto& item : items) copies.push_back(item->Clone());
    return copies;
}

// A farm without a server record matches no time.
static bool HasRegTime(const CDFarm& farm, int64_t regTime) {
    return farm.ServerRecord() && farm.ServerRecord()->regTime == regTime;
}

// Each object has a client key from the start. Clone and CDField::AddFieldObject replace it with
// the key that they need.
CDFieldObject::CDFieldObject()
    : FieldObject_ClientKey(VtKeyGenerator::Instance().NewKey("Local Client", "CDFieldObject.Create")),
      PlacementClientTime(VtTimeSystem::UtcNow().Ticks()) {}

template <class Record>
void CDFieldObject::ReadPlacement(const Record& record) {
    SetFieldObject_UniqueKey(record.id);
    // Only the parent's unique key is known here. CDField::SettingParent derives Parent_ClientKey
    // from it once the objects are in the field.
    Parent_UniqueKey = record.parentId;
    SetItem_ID(record.itemId);
    Zone_UniqueKey = record.zoneSeq;
    isFlip = record.isFlip;
    SetBaseTileCoord({record.posX, record.posY});
}

void CDFieldObject::SetByDB(const UserFieldObject& record, bool initCollectFarmPos, eModifiedOption option) {
    ReadPlacement(record);
    const Row<DBC_ItemData> item = ItemData();
    // With IgnoreFoodRemainCount a dish keeps its present servings. Other objects still take the
    // count from the record.
    if (option != eModifiedOption::IgnoreFoodRemainCount || !item || !item->Eatable) RemainCount = record.remainedCount;
    IsHavePassword = record.isSetPassword;
    FoodPasswordColor = record.passwordColor;
    FoodPassword = record.password;

    if (record.state == UserFieldObject::STATE_NORMAL) {
        SetUpgradeState(eFieldObjectState::None);
        UpgradeTime = VtTimeSystem::MinValue;
    } else {
        // The remaining time is measured on the server's clock and then added to the device's
        // clock, so a difference between the two does no harm. If the upgrade ends at 12:05 and
        // the server's time is 12:00, 5 minutes remain; a device that shows 11:58 stores 12:03. No
        // remaining time, or a negative one, means that the upgrade is finished.
        const TimeSpan remaining =
            Date::FromUnixMilliseconds(record.upgradeTime) - VtNetworkState::PacketRecvServerTime;
        SetUpgradeState(remaining.count() > 0 ? eFieldObjectState::UpgradeProgress : eFieldObjectState::UpgradeFinish);
        UpgradeTime = VtTimeSystem::UtcNow() + remaining;
    }
    // Must follow the reading of the state: it turns None into UpgradeReady if the conditions are
    // met, but would leave a later state from the record alone.
    SettingFieldObjectState();

    if (!item || item->FarmType == Type_FarmType::NOFARMTYPE) return;
    if (const auto farm = CurrentFarm()) farm->SetByDB(record);
    if (initCollectFarmPos && item->FarmType == Type_FarmType::COLLECTTYPE)
        SetStatus(eStatus::CollectFarm_Need_PosSetting, true);
}

// Reads a record of the guild hall. Nobody eats there, so a dish still has all its servings.
void CDFieldObject::SetByDB(const GuildFieldObject& record) {
    ReadPlacement(record);
    if (const Row<DBC_ItemData> item = ItemData(); item && item->Eatable) RemainCount = item->EatableCnt;
}

// The generic copy comes first because CurrentFarm and SettingFieldObjectState depend on the item
// id that it sets.
void CDFieldObject::SetByDB(const VtDBFieldObject& record) {
    ::CopyTo(*this, record);
    IsHavePassword = record.IsHavePassword;
    FoodPasswordColor = record.FoodPasswordColor;
    FoodPassword = record.FoodPassword;
    // A record without farm data empties the farm, so that no old crop remains.
    if (const auto farm = CurrentFarm()) record.FarmInfo ? farm->SetByDB(*record.FarmInfo) : farm->Clear();
    // Without this, reading a second record would list the guests twice.
    ClearFoodInfo();
    for (const VtDBEater& eater : record.EaterList) AddEater(eater.UserID, "", eater.ProfileUrl);
    SettingFieldObjectState();
    // Moves the placement time to the device's clock by way of the object's age. Placed at 09:50
    // with the server's time at 10:00, the object is 10 minutes old; a device that shows 10:03
    // stores 09:53.
    PlacementClientTime =
        (VtTimeSystem::UtcNow() - (VtNetworkState::PacketRecvServerTime - record.PlacementTime)).Ticks();
}

// The item id must be set first, because it decides whether CurrentFarm gives a farm.
void CDFieldObject::SetByDB(const VtDBCollectFarm& record, bool initPos) {
    SetItem_ID(record.Item_ID);
    SetFieldObject_UniqueKey(record.CollectFarm_UniqueKey);
    if (initPos) SetStatus(eStatus::CollectFarm_Need_PosSetting, true);
    if (const auto farm = CurrentFarm()) farm->SetByDB(record);
}

template <class Record>
void CDFieldObject::WritePlacement(Record& record) const {
    // Keys that the client invented mean nothing to the server, so 0 is written for them, also
    // where they refer to a parent or zone. A parent or zone that can't be found, or an object
    // without a field, keeps the stored key.
    const auto parent =
        holder && Parent_UniqueKey > 0 ? holder->GetFieldObjectByFieldObjectUniqueKey(Parent_UniqueKey) : nullptr;
    const auto zone = holder ? holder->GetZoneByUniqueKey(Zone_UniqueKey) : nullptr;
    record.id = IsInvented ? 0 : uniqueKey;
    record.parentId = parent && parent->IsInvented ? 0 : Parent_UniqueKey;
    record.itemId = itemId;
    record.zoneSeq = zone && zone->IsInvented ? 0 : Zone_UniqueKey;
    record.isFlip = isFlip;
    record.posX = baseTileCoord_X;
    record.posY = baseTileCoord_Y;
}

void CDFieldObject::ApplyToVO(UserFieldObjectEx& record) const {
    // The client keys still identify the object and its parent when WritePlacement has to write 0
    // for their unique keys.
    record.clientKey = FieldObject_ClientKey;
    record.clientParentKey = Parent_ClientKey;
    ApplyToVO(record.fieldObject.Make());
}

void CDFieldObject::ApplyToVO(UserFieldObject& record) const {
    WritePlacement(record);
    record.remainedCount = RemainCount;
    record.isSetPassword = IsHavePassword;
    record.passwordColor = FoodPasswordColor;
    record.password = FoodPassword;
    if (const auto& farm = CurrentFarm()) farm->ApplyToVO(record);
}

void CDFieldObject::ApplyToVO(GuildFieldObjectEx& record) const {
    record.clientKey = FieldObject_ClientKey;
    record.clientParentKey = Parent_ClientKey;
    ApplyToVO(record.fieldObject.Make());
}

// The guild's record gets the placement only, without servings, password or farm.
void CDFieldObject::ApplyToVO(GuildFieldObject& record) const { WritePlacement(record); }

// Copies everything but the current farm.
void CDFieldObject::CopyValuesFrom(const CDFieldObject& other) {
    ::CopyTo(*this, other);
    IsHavePassword = other.IsHavePassword;
    FoodPasswordColor = other.FoodPasswordColor;
    FoodPassword = other.FoodPassword;
    // Guests and reserved farms are cloned, so that the two objects don't share them.
    EatingUserSlotList = CloneAll(other.EatingUserSlotList);
    ReservedFarmDataList = CloneAll(other.ReservedFarmDataList);
    // Set last, so that OnStatusChanged sees the other values already copied.
    SetClientStatus(other.mStatus);
}

std::shared_ptr<CDFieldObject> CDFieldObject::Clone() const {
    auto copy = std::make_shared<CDFieldObject>();
    copy->CopyValuesFrom(*this);
    // Reads the member directly, because CurrentFarm would create a farm in the source. The copy
    // belongs to no field until one adds it.
    if (m_CurrentFarm) copy->m_CurrentFarm = m_CurrentFarm->Clone();
    return copy;
}

void CDFieldObject::CopyTo(CDFieldObject& destination) const {
    destination.CopyValuesFrom(*this);
    // The values are copied first because the new item id decides whether the destination can have
    // a farm. CurrentFarm then creates a missing one, which makes the dereference valid. If the
    // source has no farm, the destination's farm isn't touched.
    if (m_CurrentFarm && destination.CurrentFarm()) m_CurrentFarm->CopyTo(*destination.m_CurrentFarm);
}

void CDFieldObject::SetByOther(const CDFieldObject& other) {
    CopyValuesFrom(other);
    if (other.m_CurrentFarm && CurrentFarm()) m_CurrentFarm->SetByOther(*other.m_CurrentFarm);
}

// Compares identity, parent, position and password only. Changes of the servings, the farm or the
// upgrade state don't count as modifications.
bool CDFieldObject::IsModifed(const CDFieldObject& other) const {
    const auto saved = [](const CDFieldObject& o) {
        return std::tie(o.FieldObject_ClientKey, o.uniqueKey, o.Parent_ClientKey, o.Parent_UniqueKey, o.isFlip,
                        o.baseTileCoord_X, o.baseTileCoord_Y, o.IsHavePassword, o.FoodPassword, o.FoodPasswordColor);
    };
    return saved(*this) != saved(other);
}

void CDFieldObject::SetFieldObject_UniqueKey(int64_t key) {
    // Setting the same key again changes nothing, so it neither counts as a change nor costs the
    // field a rebuild of its indexes.
    if (std::exchange(uniqueKey, key) == key) return;
    ++uniqueKeyChanges;
    if (holder) holder->InvalidateIndexes();
}

void CDFieldObject::SetItem_ID(int32_t id) {
    // The field's item index files the object under its old item, so a real change has to mark it
    // as stale.
    if (std::exchange(itemId, id) != id && holder) holder->InvalidateIndexes();
}

Row<DBC_ItemData> CDFieldObject::ItemData() const { return DBC_ItemData::GetData(itemId, true); }

std::string CDFieldObject::TemplateName() const {
    const auto& farm = CurrentFarm();
    return VtUtil::GetFieldObjectTemplateName(ItemData(), farm ? farm->FarmData() : nullptr);
}

eBundleNameType CDFieldObject::TemplateBundleNameType() const {
    return VtUtil::GetFieldObjectTemplateBundleNameType(ItemData());
}

bool CDFieldObject::IsMove() const {
    const Row<DBC_ItemData> item = ItemData();
    return item && item->IsMove;
}

// Whether a crop is ripe. Also checks the time, because the edit mode uses copies of farms, whose status isn't updated.
static bool IsRipe(const CDFarm& farm) {
    // Relies on the order of the enum: every status from Complete upwards counts as ripe.
    return farm.CurrentStatus() >= CDFarm::eStatus::Complete ||
           (farm.IsGrowing() && farm.CompleteTime <= VtNetworkState::CalculateServerUtcNow());
}

bool CDFieldObject::IsEatenFrom() const {
    const Row<DBC_ItemData> item = ItemData();
    // A dish for 5 with 4 servings left has been eaten from; with 5 left it hasn't.
    return item && item->Eatable && RemainCount < item->EatableCnt;
}

// True only if the item is known, which lets IsSell and IsKeep use ItemData() without a check of
// their own. Gathering spots, dishes that someone has eaten from, ripe crops and objects with a
// running or finished upgrade must stay. UpgradeReady doesn't hold an object back.
bool CDFieldObject::CanLeaveField() const {
    if (!ItemData() || FarmingKind() == eFarmingKind::CollectFarming || IsEatenFrom()) return false;
    if (m_CurrentFarm && IsRipe(*m_CurrentFarm)) return false;
    constexpr int32_t upgrading =
        int32_t(eFieldObjectState::UpgradeProgress) | int32_t(eFieldObjectState::UpgradeFinish);
    return (int32_t(FieldObjectState) & upgrading) == 0;
}

bool CDFieldObject::IsSell() const { return CanLeaveField() && ItemData()->IsSell; }

bool CDFieldObject::IsKeep() const { return CanLeaveField() && ItemData()->IsStore; }

void CDFieldObject::SetBaseTileCoord(TileCoord coord) {
    baseTileCoord_X = coord.x;
    baseTileCoord_Y = coord.y;
}

void CDFieldObject::SetClientStatus(eStatus status) {
    // The new status is stored before the notification, so the handler already sees it. Setting
    // the same status again notifies nobody.
    const eStatus previous = std::exchange(mStatus, status);
    if (previous != status) OnStatusChanged(previous, status);
}

void CDFieldObject::SetStatus(eStatus bit, bool on) {
    // Changes one flag and keeps the others. With a status of 5, switching 4 off gives 1 and
    // switching 2 on gives 7.
    SetClientStatus(eStatus(on ? int32_t(mStatus) | int32_t(bit) : int32_t(mStatus) & ~int32_t(bit)));
}

void CDFieldObject::SetIsWrongPosition(bool wrong) {
    if (startZone_GroupID == CDParkingObject::Get()->ParkingZone_GroupID ||
        startZone_GroupID == CDGreenHouseObject::Get()->GreenHouseZone_GroupID)
        SetStatus(eStatus::WrongPosition, false);
    SetStatus(eStatus::WrongPosition, wrong);
}

CDFieldObject::eFarmingKind CDFieldObject::FarmingKind() const {
    const Row<DBC_ItemData> item = ItemData();
    if (!item || item->ItemType != Ref_ItemType::PLACEITEM || item->PlaceType != Type_ItemPlaceType::PRODUCETYPE)
        return eFarmingKind::None;
    // Every producing item that isn't a gathering spot counts as BaseFarming, even with
    // NOFARMTYPE, so SetByDB tests for that type itself.
    return item->FarmType == Type_FarmType::COLLECTTYPE ? eFarmingKind::CollectFarming : eFarmingKind::BaseFarming;
}

// Creates the farm on the first call if the item is a producing one, and otherwise returns null.
// The result refers to the member itself, so copy the pointer to keep the farm beyond this object.
const std::shared_ptr<CDFarm>& CDFieldObject::CurrentFarm() const {
    if (!m_CurrentFarm && FarmingKind() != eFarmingKind::None) m_CurrentFarm = std::make_shared<CDFarm>();
    return m_CurrentFarm;
}

// The registration time identifies a reservation: a record with a known time updates that farm,
// and another one is appended.
void CDFieldObject::SetReservedFarmDataToCDFarm(const UserFarmData& record) {
    const auto known =
        std::ranges::find_if(ReservedFarmDataList, [&](const auto& farm) { return HasRegTime(*farm, record.regTime); });
    const auto farm =
        known != ReservedFarmDataList.end() ? *known : ReservedFarmDataList.emplace_back(std::make_shared<CDFarm>());
    farm->SetByDB(record);
}

// Compares addresses, so a clone of a reserved farm removes nothing.
void CDFieldObject::RemoveReservedFarmData(const CDFarm* farm) {
    std::erase_if(ReservedFarmDataList, [&](const auto& reserved) { return reserved.get() == farm; });
}

void CDFieldObject::RemoveReservedFarmByRegTime(int64_t regTime) {
    std::erase_if(ReservedFarmDataList, [&](const auto& farm) { return HasRegTime(*farm, regTime); });
}

std::vector<std::shared_ptr<CDFarm>> CDFieldObject::GetAllFarmingData() const {
    // The current farm comes first, even if it is null; the filter below then drops it. Farms that
    // the server has given no id are dropped too.
    std::vector<std::shared_ptr<CDFarm>> farms{m_CurrentFarm};
    farms.insert(farms.end(), ReservedFarmDataList.begin(), ReservedFarmDataList.end());
    std::erase_if(farms, [](const auto& farm) {
        return !farm || !farm->ServerRecord() || farm->ServerRecord()->farmingDataId <= 0;
    });
    return farms;
}

// The slot is on the heap and belongs to the list, so the returned reference survives later
// additions but not the removal of the slot.
CDProfileImageSlot& CDFieldObject::AddEater(const Text& playerId, const Text& nickName, const Text& profileUrl) {
    CDProfileImageSlot& eater = *EatingUserSlotList.emplace_back(std::make_shared<CDProfileImageSlot>());
    eater.SetPlayerID(playerId);
    eater.SetPlayerNickName(nickName);
    eater.SetProfileUrl(profileUrl);
    eater.SetIsNpc(playerId.find("npc.") != std::string::npos);
    return eater;
}

bool CDFieldObject::RecountServings(const char* reportTitle) {
    const Row<DBC_ItemData> item = ItemData();
    // One serving per guest is taken from the full number, but never below 0: with 5 servings, 2
    // guests leave 3 and 7 guests leave 0. If the item is unknown, the old count stays and the
    // problem is reported.
    if (item)
        RemainCount = std::max(0, item->EatableCnt - int32_t(EatingUserSlotList.size()));
    else
        VtUtil::Crash_Exception(reportTitle, Format("ItemID = {0}", itemId), 2);
    return item != nullptr;
}

// Only adds the guest. After the last record, the caller must use SetFoodInfoRemainCount to update
// the servings. A guest without a nickname is marked as invalid.
bool CDFieldObject::SetFoodInfo(const UserFoodTableEx& record) {
    AddEater(record.eaterId, record.eaterNickName, record.profileUrl).SetIsInvalidUser(record.eaterNickName.empty());
    return true;
}

void CDFieldObject::SetFoodInfo(const Text& eaterId, const Text& eaterNickName, const Text& eaterProfilUrl,
                                int32_t remainCount) {
    AddEater(eaterId, eaterNickName, eaterProfilUrl);
    // The guest must already be in the list for this count. If the caller's number differs, the
    // difference is reported and the object's own count stays. An unknown item is reported only
    // once, because the comparison is then skipped.
    if (RecountServings("CDFieldObject.SetFoodInfo(string, string, int) dbcItemData is null") &&
        RemainCount != remainCount)
        VtUtil::Crash_Exception("CDFieldObject.SetFoodInfo(string, string, int) remainCount miss Matching",
                                Format("newRemainCount = {0}, remainCount = {1}", RemainCount, remainCount), 2);
}

void CDFieldObject::SetFoodInfoRemainCount() {
    RecountServings("CDFieldObject.SetFoodInfo(UserFoodTableEx) dbcItemData is null");
}

eFieldObjectState CDFieldObject::UpgradeState() const {
    return eFieldObjectState(int32_t(FieldObjectState) & int32_t(eFieldObjectState::UpgradeFlags));
}

void CDFieldObject::SetUpgradeState(eFieldObjectState state) {
    constexpr auto mask = int32_t(eFieldObjectState::UpgradeFlags);
    // Replaces the bits under the mask and keeps the rest. If the mask were 14, a state of 9 with
    // the new value 4 would become 5.
    FieldObjectState = eFieldObjectState((int32_t(FieldObjectState) & ~mask) | (int32_t(state) & mask));
}

void CDFieldObject::SettingFieldObjectState() {
    const Row<DBC_ItemData> item = ItemData();
    if (!item || !item->Upgradeable) return SetUpgradeState(eFieldObjectState::None);
    const int32_t nextId = VtNetGameData::Get().GetSubGroupGradeItemID(item, item->Grade + 1);
    // Without a higher grade the state becomes UpgradeMax, whatever it was before.
    if (nextId == -1) return SetUpgradeState(eFieldObjectState::UpgradeMax);
    // Leaves a ready, running or finished upgrade as it is, so repeated calls don't disturb it.
    // Once set, UpgradeReady isn't checked against the conditions again here.
    if (UpgradeState() != eFieldObjectState::None) return;
    const Row<DBC_ItemData> next = DBC_ItemData::GetData(nextId, false);
    if (next && ContextUtills::IsCheckOpenCondition(next->OpenDataIdArray, next->OpenValueArray))
        SetUpgradeState(eFieldObjectState::UpgradeReady);
}

void CDFieldObject::SetUpgradeEndTime(double UpgradeTimeTotalSeconds) {
    // The argument is the number of seconds from now and may have a fraction, so it has to be
    // rounded to the whole ticks of TimeSpan.
    UpgradeTime =
        VtTimeSystem::UtcNow() + std::chrono::round<TimeSpan>(std::chrono::duration<double>(UpgradeTimeTotalSeconds));
    SetUpgradeState(eFieldObjectState::UpgradeProgress);
}

// Returns true only for the call that moves the upgrade from running to finished, so a caller can
// react to it once. An end time equal to the present counts as reached.
bool CDFieldObject::CheckFinishUpgrade() {
    if (UpgradeState() != eFieldObjectState::UpgradeProgress || UpgradeTime > VtTimeSystem::UtcNow()) return false;
    SetUpgradeState(eFieldObjectState::UpgradeFinish);
    return true;
}
