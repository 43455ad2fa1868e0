#include "game/hud/CDHudDisplay.h"

#include "engine/scene/Clock.h"
#include "game/hud/CDLevelInfo.h"
#include "game/hud/VtUIPanelResultObjMgr.h"
#include "game/items/CDInventory.h"
#include "game/player/CDProfile.h"
#include "game/social/visit/CDVisitInfo.h"
#include "generated/enums/Ref_RewardType.h"
#include "generated/net/player.h"
#include "generated/net/reward.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(CDHudDisplay, Context, FIELD(Gold), FIELD(Cash), FIELD(Heart), FIELD(StarJewel), FIELD(LevelInfo),
         FIELD(InventoryGageInfo), OBSERVED(IsSquare), OBSERVED(ChannelID), OBSERVED(SquareFieldName),
         OBSERVED(IsGuild))

namespace {

template <class Source, class Getter>
std::function<int64_t()> Reader(Source& source, Getter get) {
    return [weak = Ref<Source>(source), get] { return weak ? int64_t(std::invoke(get, *weak)) : 0; };
}

bool IsFlying(Ref_RewardType rewardType) {
    const VtUIPanelResultObjMgr* icons = VtUIPanelResultObjMgr::Get();
    return icons && icons->GetResultObjectCount(rewardType) > 0;
}

bool IsWaitingForIcons(const CDHudValue& value, Ref_RewardType rewardType) {
    if (value.Status() != eVtHudStatus::WaitResultObj && value.Status() != eVtHudStatus::HaveResultObj) return false;
    // A level's cash flies when the player closes its window.
    if (rewardType == Ref_RewardType::CASH && VtUIMode::WindowLevelUpResult().IsShown()) return false;
    return !IsFlying(rewardType);
}

}  // namespace

CDHudDisplay::CDHudDisplay(CDProfile& profile, CDLevelInfo& lvInfo, CDInventory& inventory)
    : values{{{Ref_RewardType::GOLD, Gold},
              {Ref_RewardType::CASH, Cash},
              {Ref_RewardType::HEART, Heart},
              {Ref_RewardType::STARJEWEL, StarJewel},
              {Ref_RewardType::EXP, LevelInfo},
              {Ref_RewardType::ITEM, InventoryGageInfo}}},
      OriginalProfile(profile) {
    Gold->GetOriginalValue = Reader(profile, &CDProfile::Gold);
    Cash->GetOriginalValue = Reader(profile, &CDProfile::Cash);
    Heart->GetOriginalValue = Reader(profile, &CDProfile::Heart);
    StarJewel->GetOriginalValue = Reader(profile, &CDProfile::StarJewel);
    LevelInfo->GetOriginalValue = Reader(lvInfo, &CDLevelInfo::UserExp);
    InventoryGageInfo->GetOriginalValue = Reader(inventory, &CDInventory::CurrentInventorySlotCount);
    Heart->OnStatusChange = {this, &CDHudDisplay::OnStatusChangeHeart};
    profile.SetHudDisplay(this);
    lvInfo.SetHudDisplay(this);
    inventory.SetHudDisplay(this);
    current = this;
}

void CDHudDisplay::SettingBegin(bool exp, bool gold, bool cash, bool heart, bool starjewel, bool item) {
    if (exp) SettingBegin(Ref_RewardType::EXP);
    if (gold) SettingBegin(Ref_RewardType::GOLD);
    if (cash) SettingBegin(Ref_RewardType::CASH);
    if (heart) SettingBegin(Ref_RewardType::HEART);
    if (starjewel) SettingBegin(Ref_RewardType::STARJEWEL);
    if (item) SettingBegin(Ref_RewardType::ITEM);
}

void CDHudDisplay::SettingBegin(bool exp, const UserMoney& adjustMoney, bool item) {
    SettingBegin(exp, adjustMoney.gold > 0, int64_t(adjustMoney.cashFree) + adjustMoney.cashPay > 0,
                 adjustMoney.heart > 0, adjustMoney.starJewel > 0, item);
}

void CDHudDisplay::SettingBegin(Ref_RewardType rewardType) {
    if (CDHudValue* value = FindValue(rewardType)) value->SettingBegin();
}

void CDHudDisplay::SettingBegin(const Reward* reward) {
    if (reward) SettingBegin(reward->rewardType);
}

void CDHudDisplay::SettingEnd() {
    if (!current) return;
    for (const Entry& entry : current->values) entry.value->SettingEnd();
}

void CDHudDisplay::ReleaseIdleValues() {
    SettingEnd();
    if (!current) return;
    for (const Entry& entry : current->values)
        if (!IsFlying(entry.rewardType)) entry.value->OnResultObjectIsZero();
}

CDHudValue* CDHudDisplay::FindValue(Ref_RewardType rewardType) {
    if (!current) return nullptr;
    const auto found = std::ranges::find(current->values, rewardType, &Entry::rewardType);
    return found != current->values.end() ? found->value.get() : nullptr;
}

void CDHudDisplay::UpdateForce() {
    for (const Entry& entry : values) entry.value->SetValue(entry.value->GetOriginalValue());
}

void CDHudDisplay::SetTargetByOriginal() {
    for (const Entry& entry : values) entry.value->SetTargetByOriginal();
}

void CDHudDisplay::FrameStep() {
    for (auto& [rewardType, value, waitedSeconds] : values) {
        waitedSeconds = IsWaitingForIcons(*value, rewardType) ? waitedSeconds + Clock::FrameTime() : 0;
        if (waitedSeconds >= MaxWaitSeconds) value->SetStatus(eVtHudStatus::ZeroResultObj);
        value->FrameStep();
    }
}

// A visit shows its heart counter while hearts are coming in.
void CDHudDisplay::OnStatusChangeHeart() {
    if (!VtUIMode::WindowFriendRoomTop().IsShown() || !OriginalProfile) return;
    CDVisitInfo::Get()->SetIsShowHeartCount(!OriginalProfile->IsHeartMax() &&
                                            Heart->Status() != eVtHudStatus::ForceUpdate);
}
