/*
 * Keeps one crop's state in step with stored records, a countdown and the player's actions, and
 * reports status changes to one listener. The loading methods set the farm id first, because
 * FarmData finds the crop's row by it, and then fill in the yields and start the timer. Refresh
 * derives the texts, the price and finally the status from FarmState and the remaining time. From
 * then on, UpdateTimer calls UpdateStatus when the crop crosses a limit, and SetCurrentStatus
 * guards a running harvest against such updates.
 */
#include "game/farm/CDFarm.h"

#include "core/state/VtNetworkState.h"
#include "data/rules/FarmMath.h"
#include "data/text/VtString.h"
#include "engine/base/Members.h"
#include "engine/scene/Clock.h"
#include "game/farm/PotionEffect.h"
#include "game/field/objects/ObjectManager.h"
#include "game/shop/VtUtilPrice.h"
#include "generated/data/DBC_FarmData.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/Ref_GameString.h"
#include "generated/net/dbhome.h"
#include "generated/net/field.h"

DESCRIBE(CDFarm, CDTimer, OBSERVED(Farm_ID), FIELD(isUpdateTimer), FIELD(FarmState), OBSERVED(GrowthDivideSeconds),
         OBSERVED(GrowthTotalSeconds), OBSERVED(FarmName), OBSERVED(FarmIconName), OBSERVED(RewardUserExp),
         OBSERVED(IsPass), OBSERVED(PassIconName), FIELD(PassValueTextProperty), FIELD(CurrentPassValueProperty),
         FIELD(IsAmpouleReady), OBSERVED(IsAmpouleItem), OBSERVED(AmpouleItem_ID), OBSERVED(AmpouleItemName),
         OBSERVED(AmpouleItemDesc), OBSERVED(AmpouleItemValue), OBSERVED(IsAmpouleItemValue), FIELD(IsPayFree),
         OBSERVED(StatusIsReady), OBSERVED(StatusIsProduce1), OBSERVED(StatusIsProduce2), OBSERVED(StatusIsComplete),
         FIELD(StartTime), FIELD(CompleteTime), FIELD(BaseItemDic), FIELD(RareItemDic), FIELD(QuestItemDic))

// Maps each item id to its count plus `bonus`. Stops at the end of the shorter list.
static CDFarm::Yield YieldOf(const List<int32_t>& itemIds, const List<int32_t>& counts, int32_t bonus = 0) {
    CDFarm::Yield yield;
    // Repeated ids add up, and the bonus counts once per entry: id 20 listed twice with counts 2
    // and 3 and a bonus of 1 gives 3 + 4 = 7.
    for (size_t i = 0; i < std::min(itemIds.size(), counts.size()); ++i) yield[itemIds[i]] += counts[i] + bonus;
    return yield;
}

CDFarm::CDFarm() = default;
CDFarm::~CDFarm() = default;

void CDFarm::SetByDB(const UserFarmData& fieldObjectVO) {
    IsPause = IsPayFree = IsAmpouleReady = false;
    serverRecord = fieldObjectVO;
    const UserFarmData& record = *serverRecord;  // fieldObjectVO may refer to the old serverRecord, which is gone
    SetFarm_ID(record.farmingDataId);
    StartTime = Date::FromUnixMilliseconds(record.seedTime);
    CompleteTime = Date::FromUnixMilliseconds(record.harvestTime);
    SetAmpouleItem_ID(record.ampouleItemId);

    const Row<DBC_FarmData> crop = FarmData();
    SetBaseYield(record.buffedFarmAmount);
    SetRewardUserExp(record.ampouleEffectExp + record.buffedFarmExp + (crop ? crop->UserExp : 0));
    RareItemDic = YieldOf(record.gachaRareItemIdList, record.gachaRareItemAmountList);
    QuestItemDic = YieldOf(record.questItemIdList, record.questItemAmountList);

    FarmState = eVtFarmState::None;
    // Ready is set here because UpdateStatus returns early when there is no farm id. During
    // HarvestByClientStart this call has no effect, so new data doesn't cut the harvest short.
    SetCurrentStatus(eStatus::Ready);
    if (crop) {
        FarmState = eVtFarmState::Producing;
        StartGrowing(*crop, 0);
    }
    Refresh();
}

void CDFarm::SetByDB(const VtDBFarm& dbFarm) {
    IsPause = IsPayFree = IsAmpouleReady = false;
    ::CopyTo(*this, dbFarm);
    // A harvest time 90 seconds ahead gives 90, and one in the past gives 0. StartGrowing resets
    // the remaining time to the full growth time, so this value is also passed to it as the least
    // length of the countdown.
    const double remaining =
        std::max(0.0, std::chrono::duration<double>(CompleteTime - VtTimeSystem::UtcNow()).count());
    SetRemainSeconds(float(remaining));
    SetBaseYield(0);
    SetCurrentStatus(eStatus::Ready);
    if (const Row<DBC_FarmData> crop = FarmData()) StartGrowing(*crop, remaining);
    Refresh();
}

bool CDFarm::InitFarmingByTutorial(Row<DBC_FarmData> dbcFarmData, bool isPause, bool isPayFree) {
    if (!dbcFarmData) return false;
    SetCurrentStatus(eStatus::Produce1);
    SetFarm_ID(dbcFarmData->FarmId);
    FarmState = eVtFarmState::Producing;
    IsPause = isPause;
    IsPayFree = isPayFree;
    const int32_t seconds = std::max(0, dbcFarmData->GrowthTime);
    StartTime = VtTimeSystem::UtcNow();
    CompleteTime = StartTime + std::chrono::seconds(seconds);
    SetBaseYield(0);
    // This starts the countdown directly, so IgnoreTimer doesn't hold it back as it does in
    // StartGrowing.
    InitTimer(seconds);
    Refresh();
    return true;
}

void CDFarm::ResetFarmData() {
    // The record is emptied in place and not dropped, so RegTime still returns its regTime.
    if (serverRecord) {
        serverRecord->seedTime = serverRecord->harvestTime = 0;
        serverRecord->farmingDataId = serverRecord->ampouleItemId = 0;
    }
    IsPause = IsPayFree = IsAmpouleReady = false;
    SetFarm_ID(0);
    SetAmpouleItem_ID(0);
    StartTime = CompleteTime = Date::FromUnixMilliseconds(0);
    BaseItemDic = RareItemDic = QuestItemDic = Yield();
    FarmState = eVtFarmState::None;
    // The farm id is 0 by now, so UpdateStatus returns at once and only the texts and icons
    // change.
    Refresh();
}

void CDFarm::SetBaseYield(int32_t bonus) {
    const Row<DBC_FarmData> crop = FarmData();
    BaseItemDic = crop ? YieldOf(crop->GetItemIdArray, crop->GetItemValueArray, bonus) : Yield();
}

void CDFarm::StartGrowing(const DBC_FarmData& crop, double leastSeconds) {
    SetGrowthTotalSeconds(float(crop.GrowthTime));
    SetGrowthDivideSeconds(float(crop.GrowthDivideTime));
    // This stays the remaining time if the countdown below doesn't start.
    SetRemainSeconds(GrowthTotalSeconds());
    if (ObjectManager::instance && !ObjectManager::instance->IgnoreTimer)
        InitTimer(VtNetworkState::PacketRecvServerTime, CompleteTime, leastSeconds);
}

void CDFarm::Refresh() {
    UpdateInfo();
    UpdatePassValue(true);
    // The status comes last because it calls the listener, which can then read the new texts and
    // price, and which may destroy the farm.
    UpdateStatus();
}

void CDFarm::ApplyToVO(UserFieldObject& fieldObjectVO) const {
    fieldObjectVO.farmingDataId = Farm_ID();
    fieldObjectVO.seedTime = StartTime.ToUnixMilliseconds();
    fieldObjectVO.harvestTime = CompleteTime.ToUnixMilliseconds();
}

void CDFarm::Clear() {
    SetFarm_ID(0);
    SetAmpouleItem_ID(0);
    // Set by hand, because UpdateAmpouleInfo, which derives it from the potion id, isn't called
    // here. FarmState, the times and the server record stay as they are.
    SetIsAmpouleItem(false);
    SetCurrentStatus(eStatus::Ready);
}

std::shared_ptr<CDFarm> CDFarm::Clone() const {
    auto copy = std::make_shared<CDFarm>();
    CopyTo(*copy);
    return copy;
}

void CDFarm::CopyTo(CDFarm& destObject) const {
    ::CopyTo(destObject, *this);
    // The record and the status aren't in the DESCRIBE list, so they are passed on separately.
    // Going through SetCurrentStatus keeps the four status flags in step.
    destObject.serverRecord = serverRecord;
    destObject.SetCurrentStatus(status);
}

void CDFarm::SetByOther(const CDFarm& other) {
    // Cleared before the copy, because CopyTo sets the status and would call the old listener.
    OnStatusChanged = nullptr;
    other.CopyTo(*this);
    Refresh();
}

void CDFarm::SetFarm_ID(const int32_t& farmId) {
    Farm_IDProperty = farmId;
    isUpdateTimer = farmId > 0;
}

void CDFarm::SetCurrentStatus(eStatus next) {
    // While the harvest runs, timer ticks and loaded data can't change the status.
    // HarvestByClientEnd is stored without touching the flags or calling the listener, and the
    // next call works as usual.
    if (status == eStatus::HarvestByClientStart) {
        if (next == eStatus::HarvestByClientEnd) status = next;
        return;
    }
    const eStatus previous = std::exchange(status, next);
    SetStatusIsReady(next == eStatus::Ready);
    SetStatusIsProduce1(next == eStatus::Produce1);
    SetStatusIsProduce2(next == eStatus::Produce2);
    SetStatusIsComplete(next == eStatus::Complete);
    OnStatusChanged(previous, next);
}

// With a total of 600 seconds and a divide time of 240, the second stage begins when 360 seconds
// remain. A divide time longer than the total gives 0.
float CDFarm::SecondLookRemainSeconds() const { return std::max(0.0f, GrowthTotalSeconds() - GrowthDivideSeconds()); }

void CDFarm::UpdateStatus() {
    // A planting that waits for its answer and a running harvest must not be overwritten by what
    // the timer says.
    if (Farm_ID() <= 0 || status == eStatus::StartByClient || status == eStatus::HarvestByClientStart) return;
    if (FarmState == eVtFarmState::None) return SetCurrentStatus(eStatus::Ready);
    if (FarmState != eVtFarmState::Producing) return SetCurrentStatus(eStatus::Complete);

    // Without a divide time, the crop stays in Produce1 until it is over. With 600 and 240
    // seconds, 361 remaining gives Produce1 and 360 gives Produce2.
    const bool isYoung = GrowthDivideSeconds() <= 0 || RemainSeconds() > SecondLookRemainSeconds();
    SetCurrentStatus(isYoung ? eStatus::Produce1 : eStatus::Produce2);
    // A finished crop is first reported as Produce1 or Produce2, so the listener gets two calls,
    // the second with Complete.
    if (RemainSeconds() <= 0) SetCurrentStatus(eStatus::Complete);
}

void CDFarm::UpdateTimer() {
    if (!isUpdateTimer) return;
    const auto hasSecondLook = [&] { return GrowthDivideSeconds() > 0 && RemainSeconds() < SecondLookRemainSeconds(); };
    // Both limits are sampled before the tick and compared after it, so this method calls
    // UpdateStatus only when the tick crosses one.
    const bool hadSecondLook = hasSecondLook();
    const bool wasOver = RemainSeconds() == 0;
    const Ref<CDFarm> self = this;  // the listener may destroy the farm
    CDTimer::UpdateTimer();
    if (self && hadSecondLook != hasSecondLook()) UpdateStatus();
    if (self && wasOver != (RemainSeconds() == 0)) UpdateStatus();
}

void CDFarm::UpdateInfo() {
    const Row<DBC_FarmData> crop = FarmData();
    SetFarmIconName(crop ? crop->IconId : Text(""));
    SetFarmName(crop ? crop->GetName() : Text(""));
    SetIsPass(bool(crop));
    SetPassIconName(crop ? VtUtil::GetPriceIconName(crop->PassPriceType, true) : "");
    // Unless skipping is free, UpdatePassValue writes no text when there is no crop, so the old
    // price is removed here.
    if (!crop) SetPassValueText("");
    UpdateAmpouleInfo();
}

void CDFarm::UpdateAmpouleInfo() {
    const Row<DBC_ItemData> potion = dbcAmpouleItemData();
    SetIsAmpouleItem(bool(potion));
    SetAmpouleItemName(potion ? potion->GetName() : Text(""));
    // Without a potion this holds a default PotionEffect and not an empty optional, so the setters
    // below still run and replace the previous potion's texts.
    const std::optional<PotionEffect> effect = potion ? PotionEffect::Of(*potion) : PotionEffect();
    if (!effect) return;
    SetAmpouleItemDesc(effect->text);
    SetAmpouleItemValue(effect->valueText);
    SetIsAmpouleItemValue(effect->isValueApart);
}

void CDFarm::UpdatePassValue(bool bForce) {
    // The getters call this on each read, so the frame number limits them to one calculation per
    // frame. Refresh forces it, because a price from earlier in the same frame may belong to the
    // previous crop.
    if (!bForce && mPassValueFrame == Clock::FrameNumber()) return;
    mPassValueFrame = Clock::FrameNumber();  // set first, because the price's listeners call this function again
    UpdateTimeText();
    if (IsPayFree) {
        SetPassValueText(VtString::Get(Ref_GameString::Farming_Pass_Free));
        SetCurrentPassValue(0);
        return;
    }
    const Row<DBC_FarmData> crop = FarmData();
    if (!crop) return;
    if (GrowthTotalSeconds() <= 0) return SetPassValueText("");
    const int32_t price = FarmPassPrice(RemainSeconds(), crop->PassPriceValue, GrowthTotalSeconds());
    SetPassValueText(std::to_string(price));
    SetCurrentPassValue(price);
}

const Text& CDFarm::PassValueText() {
    UpdatePassValue(false);
    return PassValueTextProperty.Get();
}

const int32_t& CDFarm::CurrentPassValue() {
    UpdatePassValue(false);
    return CurrentPassValueProperty.Get();
}

int64_t CDFarm::RegTime() const { return serverRecord ? serverRecord->regTime : 0; }

Row<DBC_FarmData> CDFarm::FarmData() const { return Farm_ID() > 0 ? DBC_FarmData::GetData(Farm_ID(), true) : nullptr; }

Row<DBC_ItemData> CDFarm::dbcAmpouleItemData() const {
    return AmpouleItem_ID() > 0 ? DBC_ItemData::GetData(AmpouleItem_ID(), true) : nullptr;
}
