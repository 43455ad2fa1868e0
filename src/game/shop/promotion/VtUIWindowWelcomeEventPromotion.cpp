/*
 * Shows the rewards of the welcome event, counts down to its end and claims the current reward. A
 * click goes from the row to the window, which queues the request. The answer first updates the
 * user's WelComeEventPromotion, and then the window redraws the matching row. Each row points to a
 * step of that same event data, so a redraw is enough to show a new state. The window closes
 * itself when the time runs out while it is open.
 */
#include "game/shop/promotion/VtUIWindowWelcomeEventPromotion.h"

#include "core/settings/VtServerConstants.h"
#include "core/tasks/VtTask.h"
#include "core/text/ReadNumber.h"
#include "core/text/VtUtilText.h"
#include "core/time/VtUtilTime.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/base/Format.h"
#include "engine/ui/Label.h"
#include "game/items/slots/VtUIItemIcon.h"
#include "game/server/IsLive.h"
#include "game/server/OnSuccess.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Ref_GameString.h"
#include "generated/net/reward.h"
#include "ui/layout/VtUILayoutScrollView.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIWindowWelcomeEventPromotion, VtUIWindow, FIELD(PromotionScrollView), FIELD(scrollRect),
         FIELD(m_RemainTime))
DESCRIBE(VtUILayoutWelcomeEventPromotionSlot, VtUILayoutDrawItem, FIELD(MaxSlotCount), FIELD(Label_Day_Title),
         FIELD(Reward_Clear), FIELD(Btn_Reward), FIELD(ItemSlot), FIELD(Reward_Amount))
HANDLERS(VtUILayoutWelcomeEventPromotionSlot, HANDLER(OnClick_GetReward))

using namespace VtUtil;
using DayRow = VtUILayoutWelcomeEventPromotionSlot;

static void Res_CheckInGamePromotion(CDUser& me, const CheckWelcomeEventPromotionRes& res) {
    // Comes before the redraw, which reads the updated step. It also runs if the window has been
    // closed in the meantime.
    me.WelComeEventPromotion->SetWelcomePromotionEachReward(res);
    VtUIWindowWelcomeEventPromotion* window = VtUIMode::WindowWelcomePromotion().IfShown();
    // The list is tested for being empty before front() is called. The first reward's condition
    // tells which row to redraw.
    if (window && !res.rewards.empty()) window->EventExecuteSlotStateChange(res.rewards.front().rewardCondition);
}

Routine VtRequest::_GetWelcomeEventPromotion_EachReward() {
    // Held until the request has finished, because it lives as long as the coroutine.
    const PacketWait wait(eVtLock::CheckOnce);
    co_await VtNetwork::RequestNimbo(CheckWelcomeEventPromotionReq(), OnSuccess(Res_CheckInGamePromotion));
}

void VtUIWindowWelcomeEventPromotion::OpenWelcomePromotion() {
    VtUIMode::Begin(eVtUIMode::Quest_Event, VtUIMode::useWindowTask);
}

void VtUIWindowWelcomeEventPromotion::OnShowAfter() {
    VtUIWindow::OnShowAfter();
    Refresh();
    ExpireTime = UnixTimeStampToDateTime(VtServerConstants::Get().NEW_RETURN_USER_EVAL_END_TIME());
    // Depends on ExpireTime, set just above. If the event is already over at this point, isRunning
    // stays false, and OnUpdateUI shows the expired text without closing the window.
    isRunning = IsRemainTime(ExpireTime);
}

void VtUIWindowWelcomeEventPromotion::OnUpdateUI() {
    VtUIWindow::OnUpdateUI();
    const bool hasTime = IsRemainTime(ExpireTime);
    SetLabelText(m_RemainTime.Get(),
                 hasTime ? Text(GetRemainTime(ExpireTime)) : VtString::Get(Ref_GameString::Time_Expired));
    // Goes on just once, at the change from running to ended. isRunning is cleared before the mode
    // is ended, so later updates don't ask for it again.
    if (!isRunning || hasTime) return;
    isRunning = false;
    VtUIMode::End(eVtUIMode::Quest_Event, VtUIMode::useWindowTask);  // the time for claiming rewards is over
}

void VtUIWindowWelcomeEventPromotion::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    if (PromotionScrollView) PromotionScrollView->ClearLayout();
}

void VtUIWindowWelcomeEventPromotion::Refresh() {
    const CDUser* me = CDUser::Mine();
    if (!me) return;
    // Has to come before the rows are built, because their reward buttons depend on m_Ability.
    if (IsLive()) me->WelComeEventPromotion->SetAbility();
    EventExecuteUpdateInfo();
    UpdateLayoutScroll(*me->WelComeEventPromotion);
}

void VtUIWindowWelcomeEventPromotion::UpdateLayoutScroll(const CDWelcomeEventPromotion& event) {
    if (!PromotionScrollView) return;
    std::vector<std::shared_ptr<DayRow::ItemSlotData>> rows;
    // One row for each step, in the order of the event's list. The row takes the pointer to the
    // step, not a copy of its contents.
    for (const CDWelcomeEventPromotion::Step& step : event.rewardInfoList()) {
        DayRow::ItemSlotData& row = *rows.emplace_back(std::make_shared<DayRow::ItemSlotData>());
        row.PtomotionData = step;
        row.FirstRect = scrollRect;
    }
    PromotionScrollView->AutoSettingLayout(false, int(rows.size()), rows);
}

void VtUIWindowWelcomeEventPromotion::OnClickStepRewardComplete() {
    VtTask::Request(VtRequest::_GetWelcomeEventPromotion_EachReward());
}

// Only redraws the row, because SetWelcomePromotionEachReward has already marked the reward as claimed.
void VtUIWindowWelcomeEventPromotion::EventExecuteSlotStateChange(const std::string& condi) {
    if (!PromotionScrollView) return;
    // The condition arrives as text: "2" redraws the row whose condition is 2, titled DAY3. Text
    // that isn't a number matches no row.
    for (DayRow* row : PromotionScrollView->FindDrawItems<DayRow>(true, false))
        if (row->condition == ReadNumber<int32_t>(condi)) row->UpdateLayout();
}

eVtLayoutSpawnResult VtUILayoutWelcomeEventPromotionSlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutDrawItem::OnSpawnedDrawItem(ownerItem);
    UpdateLayout();
    return eVtLayoutSpawnResult::None;
}

void VtUILayoutWelcomeEventPromotionSlot::UpdateLayout() {
    const ItemSlotData* data = GetDrawData<ItemSlotData>();
    if (!data || !data->PtomotionData) return;
    const CDWelcomeEventPromotionRewardInfo& step = *data->PtomotionData;
    condition = step.m_Comdition;
    // Ids and amounts are parallel lists in text form. With three slots, the ids "101|102" and the
    // amounts "5|1" put item 101 with the label 5 into the first slot and item 102 without a label
    // into the second, and empty the third. This assumes that both items exist.
    const std::vector<std::string> ids = GetSplitListByString(step.m_ItemID, '|');
    const std::vector<std::string> amounts = GetSplitListByString(step.m_Amount, '|');
    // Stops at the shortest of the three limits, so neither list is read past its end. Further
    // rewards aren't shown: of four ids, three slots show the first three.
    for (size_t i = 0; i < std::min({size_t(MaxSlotCount), ItemSlot.size(), Reward_Amount.size()}); ++i) {
        // An id that is missing, unreadable or unknown empties its own slot, and the loop goes on
        // with the next one.
        const std::optional<int32_t> id = i < ids.size() ? ReadNumber<int32_t>(ids[i]) : std::nullopt;
        const Row<DBC_ItemData> item = id ? DBC_ItemData::GetData(*id, false) : nullptr;
        if (ItemSlot[i] && item) ItemSlot[i]->SetItem(item, 0, 0, data->FirstRect.Get());
        if (ItemSlot[i] && !item) ItemSlot[i]->EmptySlot();
        // A missing or unreadable amount counts as 0. Amounts of 0 and 1 hide the label, so a
        // single item has no number.
        const int64_t amount = item && i < amounts.size() ? ReadNumber<int64_t>(amounts[i]).value_or(0) : 0;
        SetActive(Reward_Amount[i].Get(), amount > 1);
        SetLabelText(Reward_Amount[i].Get(), GetComma(amount));
    }
    SetActive(Reward_Clear.Get(), step.m_Complete);
    SetActive(Btn_Reward.Get(), step.m_Ability);
    // Conditions count from 0, so condition 6 is titled DAY7.
    SetLabelText(Label_Day_Title.Get(), Format("DAY{0}", condition + 1));
}

void VtUILayoutWelcomeEventPromotionSlot::OnClick_GetReward() {
    // The row doesn't pass its own day. Which row is redrawn follows from the server's answer.
    if (VtUIWindowWelcomeEventPromotion* window = VtUIMode::WindowWelcomePromotion())
        window->OnClickStepRewardComplete();
}
