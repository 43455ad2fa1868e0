// The crop of one farming object: what grows, when it is ready, what it yields, and the potion used on it. This class
// also counts down to the harvest. A CDFieldObject owns its current farm and those that wait in its slots.
#pragma once

#include "data/store/Row.h"
#include "game/player/CDTimer.h"
#include "game/player/ObservableWithSetter.h"
#include "generated/enums/eVtFarmState.h"

struct DBC_FarmData;
struct DBC_ItemData;
struct UserFarmData;
struct UserFieldObject;
struct VtDBFarm;

class CDFarm final : public CDTimer {
    CLASS_TYPE(CDFarm)

public:
    enum class eStatus : int32_t {
        Ready = 0,
        StartByClient = 1,  // planted, and the server hasn't answered yet
        Produce1 = 2,
        Produce2 = 3,  // the crop has reached its second growth stage
        Complete = 4,
        HarvestByClientStart = 5,  // the harvest animation runs; only HarvestByClientEnd can follow
        HarvestByClientEnd = 6
    };
    using Yield = Dict<int32_t, int32_t>;  // how many of each item, by its id

    CDFarm();
    ~CDFarm() override;

    // Load a stored crop. The countdown starts if ObjectManager::instance exists and its IgnoreTimer is false.
    void SetByDB(const UserFarmData& fieldObjectVO);
    void SetByDB(const VtDBFarm& dbFarm);
    // Plants a crop in the tutorial, without the server. False if the row is null.
    bool InitFarmingByTutorial(Row<DBC_FarmData> dbcFarmData, bool isPause, bool isPayFree);
    // Removes the crop, also from ServerRecord(). The status doesn't change.
    void ResetFarmData();
    // Writes the crop, its start time and its end time into an object's record.
    void ApplyToVO(UserFieldObject& fieldObjectVO) const;
    // Removes the crop, and sets the status to Ready.
    void Clear();

    // A copy has the same values, but no listener, and its countdown doesn't run.
    std::shared_ptr<CDFarm> Clone() const;
    void CopyTo(CDFarm& destObject) const;
    // Becomes a copy of another farm, but without a listener. Refreshes the texts, the icons and the price.
    void SetByOther(const CDFarm& other);

    eStatus CurrentStatus() const { return status; }
    bool IsGrowing() const { return status == eStatus::Produce1 || status == eStatus::Produce2; }
    // Sets the status, and tells the listener even if the status stays the same.
    void SetCurrentStatus(eStatus next);
    // Derives the status from FarmState and the remaining time.
    void UpdateStatus();
    // Refreshes the names, icons and potion texts.
    void UpdateInfo();
    // Refreshes the price of skipping the remaining time, at most once a frame unless forced.
    void UpdatePassValue(bool bForce);
    void UpdateTimer() override;

    // The data of the planted crop, or null.
    Row<DBC_FarmData> FarmData() const;
    // The data of the potion that was used on the crop, or null.
    Row<DBC_ItemData> dbcAmpouleItemData() const;
    // The server's latest record of this farm, or null. Its regTime identifies the crop or production order.
    const UserFarmData* ServerRecord() const { return serverRecord.Get(); }
    int64_t RegTime() const;  // 0 without a record

    Callback<eStatus, eStatus> OnStatusChanged;  // gets the previous and the new status
    bool isUpdateTimer = false;                  // true while there is a crop (Farm_ID > 0)
    OBSERVABLE_WITH_SETTER(int32_t, Farm_ID, 0)
    eVtFarmState FarmState = eVtFarmState::None;
    OBSERVABLE(float, GrowthDivideSeconds, 0)  // from planting to the second growth stage
    OBSERVABLE(float, GrowthTotalSeconds, 0)
    OBSERVABLE(Text, FarmName, "")
    OBSERVABLE(Text, FarmIconName, "")
    OBSERVABLE(int32_t, RewardUserExp, 0)

    // IsPass tells whether the player can pay to finish the crop at once. PassIconName is the currency's icon.
    OBSERVABLE(bool, IsPass, false)
    OBSERVABLE(Text, PassIconName, "")
    // The price of finishing at once, as a text and as a number. Both getters recompute it first.
    const Text& PassValueText();
    const int32_t& CurrentPassValue();
    void SetPassValueText(const Text& text) { PassValueTextProperty.Set(text); }
    void SetCurrentPassValue(const int32_t& price) { CurrentPassValueProperty.Set(price); }
    Observable<Text> PassValueTextProperty{""};
    Observable<int32_t> CurrentPassValueProperty{0};
    bool IsPayFree = false;

    // The members from here to IsAmpouleItemValue describe the growth potion that was used on the crop.
    bool IsAmpouleReady = false;  // a potion was dropped here, and the server hasn't answered yet
    OBSERVABLE(bool, IsAmpouleItem, false)
    OBSERVABLE(int32_t, AmpouleItem_ID, 0)
    OBSERVABLE(Text, AmpouleItemName, "")
    OBSERVABLE(Text, AmpouleItemDesc, "")
    OBSERVABLE(Text, AmpouleItemValue, "")
    OBSERVABLE(bool, IsAmpouleItemValue, false)

    OBSERVABLE(bool, StatusIsReady, false)
    OBSERVABLE(bool, StatusIsProduce1, false)
    OBSERVABLE(bool, StatusIsProduce2, false)
    OBSERVABLE(bool, StatusIsComplete, false)
    Date StartTime = VtTimeSystem::MinValue;
    Date CompleteTime = VtTimeSystem::MinValue;
    Yield BaseItemDic;
    Yield RareItemDic;
    Yield QuestItemDic;

private:
    void OnCompleteTimer() override { UpdateStatus(); }
    void SetBaseYield(int32_t bonus);
    // Takes the growth times from `crop` and starts the countdown, which runs for at least `leastSeconds`.
    void StartGrowing(const DBC_FarmData& crop, double leastSeconds);
    float SecondLookRemainSeconds() const;
    void UpdateAmpouleInfo();
    void Refresh();

    eStatus status = eStatus::Ready;
    Box<UserFarmData> serverRecord;
    int64_t mPassValueFrame = -1;
};
