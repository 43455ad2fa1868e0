/*
 * Fills one day's cell with its icon, its label and its state. A scrolling list fills the cell
 * through OnSpawnedDrawItem, and a window with fixed slots calls SetData itself. Receive then
 * changes a cell that is already on screen.
 */
#include "game/quest/bonus/VtUILayoutLoginBonusSlot.h"

#include "engine/asset/Fields.h"
#include "engine/base/Format.h"
#include "engine/ui/Label.h"
#include "engine/ui/Panel.h"
#include "game/items/rewards/VtUIRewardInfoSetter.h"
#include "generated/enums/eVtUISubState.h"
#include "ui/layout/VtUILayout.h"
#include "ui/widgets/VtUISubState.h"
#include "ui/widgets/VtUtilUI.h"

DESCRIBE(VtUILayoutLoginBonusSlot, VtUILayoutDrawItem, FIELD(ItemIcon), FIELD(DayLabel), FIELD(SubState))
DESCRIBE_EMPTY(VtUILayoutLoginBonusMonthlySlot, VtUILayoutLoginBonusSlot)
DESCRIBE_EMPTY(VtUILayoutLoginBonusRetentionSlot, VtUILayoutLoginBonusSlot)

std::string VtUILayoutLoginBonusSlot::GetDayText(int32_t day) const { return Format("Day {0}", day); }

void VtUILayoutLoginBonusSlot::SetData(const RewardSlotData& data) {
    const CDLoginBonusRewardInfo& day = data.reward;
    // A surprise has no single reward to show, so its own icon stands in.
    if (day.isRandom)
        ItemIcon->SetSurprise(day.iconID);
    else
        ItemIcon->SetReward(day.reward, mLayoutSystem ? mLayoutSystem->GetAbove<Panel>() : nullptr);
    // The highlight is for rewards still to come; Receive switches it off as well.
    ItemIcon->SetActive_EffectGroup(day.isEffect && !data.isReceived);
    // Days count from 0 in the data and from 1 on screen: rewardDay 0 becomes "Day 1".
    VtUtil::SetLabelText(DayLabel.Get(), GetDayText(day.rewardDay + 1));
    SubState->SetState(data.isReceived ? eVtUISubState::LoginBonus_Complete : eVtUISubState::LoginBonus_Normal, true);
}

void VtUILayoutLoginBonusSlot::Receive() {
    ItemIcon->SetActive_EffectGroup(false);
    SubState->SetState(eVtUISubState::LoginBonus_Receive);
}

void VtUILayoutLoginBonusSlot::Clear() { ItemIcon->Clear(); }

eVtLayoutSpawnResult VtUILayoutLoginBonusSlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutDrawItem::OnSpawnedDrawItem(ownerItem);
    if (const RewardSlotData* data = GetDrawData<RewardSlotData>()) SetData(*data);
    return eVtLayoutSpawnResult::None;
}

void VtUILayoutLoginBonusSlot::OnDespawnedDrawItem() {
    // The icon is emptied before the base class lets go of the cell.
    Clear();
    VtUILayoutDrawItem::OnDespawnedDrawItem();
}
