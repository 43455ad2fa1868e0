/*
 * Connects six HUD numbers to the objects that hold the real values. The constructor gives each
 * number a function that reads its source, then registers the display with the profile, the level
 * info and the inventory. FrameStep drives the numbers once a frame: it notices when a number's
 * reward icons are gone, then lets the number count. FindValue leads from a reward type to its
 * number.
 */
#include "game/hud/CDHudDisplay.h"

#include "game/hud/CDLevelInfo.h"
#include "game/hud/VtUIPanelResultObjMgr.h"
#include "game/items/CDInventory.h"
#include "game/player/CDProfile.h"
#include "game/social/visit/CDVisitInfo.h"
#include "generated/enums/Ref_RewardType.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(CDHudDisplay, Context, FIELD(Gold), FIELD(Cash), FIELD(Heart), FIELD(StarJewel), FIELD(LevelInfo),
         FIELD(InventoryGageInfo), OBSERVED(IsSquare), OBSERVED(ChannelID), OBSERVED(SquareFieldName),
         OBSERVED(IsGuild))

namespace {

template <class Source, class Getter>
std::function<int64_t()> Reader(Source& source, Getter get) {
    // Captures a Ref and not the plain reference, because the function can outlive the source.
    // Once the source is gone, it reads 0.
    return [weak = Ref<Source>(source), get] { return weak ? int64_t(std::invoke(get, *weak)) : 0; };
}

bool IsFlying(Ref_RewardType rewardType) {
    const VtUIPanelResultObjMgr* icons = VtUIPanelResultObjMgr::Get();
    // Without an icon manager the answer is no, so that a number in HaveResultObj doesn't wait for
    // icons that nobody counts.
    return icons && icons->GetResultObjectCount(rewardType) > 0;
}

}  // namespace

// `values` shares the pointers of the public fields, so those fields must stay declared before it.
CDHudDisplay::CDHudDisplay(CDProfile& profile, CDLevelInfo& lvInfo, CDInventory& inventory)
    : values{{{Ref_RewardType::GOLD, Gold},
              {Ref_RewardType::CASH, Cash},
              {Ref_RewardType::HEART, Heart},
              {Ref_RewardType::STARJEWEL, StarJewel},
              {Ref_RewardType::EXP, LevelInfo},
              {Ref_RewardType::ITEM, InventoryGageInfo}}},
      OriginalProfile(profile) {
    // UpdateForce and FrameStep call these functions without a check, so each entry of `values`
    // needs one.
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
    for (const auto& [rewardType, value] : values) {
        // Comes before FrameStep, so that the number can start counting in the same frame in which
        // its last icon is found gone.
        if (value->Status() == eVtHudStatus::HaveResultObj && !IsFlying(rewardType)) value->OnResultObjectIsZero();
        value->FrameStep();
    }
}

// During a visit, shows the player's hearts only while the number changes or is at the maximum.
void CDHudDisplay::OnStatusChangeHeart() {
    if (!VtUIMode::WindowFriendRoomTop().IsShown() || !OriginalProfile) return;
    CDVisitInfo::Get()->SetMyHeartFull(OriginalProfile->IsHeartMax());
    // At the maximum only the first flag is on. Below it, the count shows while the number is
    // frozen or counting, and hides again in ForceUpdate.
    CDVisitInfo::Get()->SetIsShowHeartCount(!OriginalProfile->IsHeartMax() &&
                                            Heart->Status() != eVtHudStatus::ForceUpdate);
}
