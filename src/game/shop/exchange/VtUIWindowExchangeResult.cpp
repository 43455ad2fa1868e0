/*
 * Shows what the exchange brought and then sends the rewards to the HUD. ShowResult must run
 * first: it gathers the rewards in `gains`, lowers the HUD's numbers and opens the window. After
 * the opening animation a stamp plays, and only then can the button be used. On closing,
 * OnHideActionStart launches the icons and OnHideAfter releases `gains`, which has to last until
 * then.
 */
#include "game/shop/exchange/VtUIWindowExchangeResult.h"

#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "game/hud/CDHudDisplay.h"
#include "game/hud/VtUIWindowRoomTop.h"
#include "game/shop/exchange/CDExchangeItem.h"
#include "game/shop/exchange/VtUILayoutExchangeSlots.h"
#include "game/shop/VtUtilPrice.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Ref_RewardType.h"
#include "generated/net/player.h"
#include "ui/layout/ListRows.h"
#include "ui/tween/VtUITweenAnimPlayer.h"
#include "ui/tween/VtUtilTween.h"
#include "ui/widgets/VtUIButton.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIWindowExchangeResult, VtUIWindow, FIELD(m_normal), FIELD(m_rare), FIELD(m_btnExchange),
         FIELD(m_layoutScrollView))
HANDLERS(VtUIWindowExchangeResult, HANDLER(OnButton_GetReward))

void VtUIWindowExchangeResult::ShowResult(const UserMoney& gained, bool isMailed) {
    isPartMailed = isMailed;
    gains = RewardFlight();
    // Takes only items that have arrived. Lines of other reward types are passed over, because the
    // money is added as a total from `gained`.
    for (const VtExchangeResultData& line : CDExchangeItem::Get()->ExchangeResultList)
        if (line.hasArrived && VtUtil::GetRewardTypeByItemID(line.m_itemId) == Ref_RewardType::ITEM)
            gains.Add(
                {.rewardType = Ref_RewardType::ITEM, .itemid = line.m_itemId, .itemAmount = int64_t(line.m_count)});
    // Must precede the loop, which lowers the HUD by what `gains` holds. If the original value is
    // 500 and 120 was gained, the target becomes 380. Rewards with an item id have no number to
    // lower.
    gains.Add(gained);
    // The HUD first shows the money without the rewards. The numbers rise when the reward icons reach the HUD.
    for (const RewardActionInfo& reward : gains.rewards)
        if (CDHudValue* value = reward.itemid == 0 ? CDHudDisplay::FindValue(reward.rewardType) : nullptr)
            value->SetTargetValue(value->GetOriginalValue() - reward.itemAmount);
    VtUIMode::Begin(eVtUIMode::ExchangeMachine_Result, VtUIMode::useWindowTask);
}

void VtUIWindowExchangeResult::OnShowBefore() {
    VtUIWindow::OnShowBefore();
    if (m_btnExchange) m_btnExchange->SetUsable(false);
    // Either stamp may still be on from an earlier result, so both are switched off.
    for (const Ref<Node>& stamp : {m_normal, m_rare}) VtUtil::SetActiveWithTweenPlayer(stamp.Get(), false, true);
    FillList<VtUILayoutExchangeResultSlot::SlotData>(m_layoutScrollView.Get(), false,
                                                     CDExchangeItem::Get()->ExchangeResultList);
    VtUIWindowRoomTop::ShowOwnMoney(true);
}

void VtUIWindowExchangeResult::OnShowActionFinish() {
    VtUIWindow::OnShowActionFinish();
    Start(_WaitStampEffect());
}

Routine VtUIWindowExchangeResult::_WaitStampEffect() {
    const Ref<Node> stamp = CDExchangeItem::Get()->hasRareResult ? m_rare : m_normal;
    VtUtil::SetActiveWithTweenPlayer(stamp.Get(), true);
    // Waits in real time for as long as the stamp's animation lasts, but at least 0.1 seconds: 0.8
    // stays 0.8, and 0 becomes 0.1.
    co_await RealSeconds(std::max(VtUtil::GetTweenSelfDuration(stamp.Get(), eTweenSelfState::Enable), 0.1f));
    if (m_btnExchange) m_btnExchange->SetUsable(true);
}

void VtUIWindowExchangeResult::OnButton_GetReward() {
    VtUIMode::End(eVtUIMode::ExchangeMachine_Result, VtUIMode::useWindowTask);
}

void VtUIWindowExchangeResult::OnHideBefore() {
    VtUIWindow::OnHideBefore();
    VtUIWindowRoomTop::ShowOwnMoney(false);
}

// Lets the reward icons fly to the HUD. If a reward's line in the list is visible, the icon starts there.
void VtUIWindowExchangeResult::OnHideActionStart() {
    VtUIWindow::OnHideActionStart();
    if (m_layoutScrollView)
        for (VtUILayoutExchangeResultSlot* cell :
             m_layoutScrollView->FindDrawItems<VtUILayoutExchangeResultSlot>(true, false)) {
            const int32_t itemId = cell->GetItemId();
            const Ref_RewardType type = VtUtil::GetRewardTypeByItemID(itemId);
            // Items must agree in type and id. Other rewards carry the item id 0 in `gains`, so
            // the type alone decides for them. If several cells match one reward, the last one
            // found sets the start.
            for (RewardActionInfo& reward : gains.rewards)
                if (reward.rewardType == type && reward.itemid == (type == Ref_RewardType::ITEM ? itemId : 0))
                    reward.Obj_position = &cell->GetNode();
        }
    gains.Fly(GetNode().GetPosition());
    // The flag is cleared as it is read, so the message appears once per result.
    if (std::exchange(isPartMailed, false)) VtString::MsgBox(Ref_MessageBox::ExchangeItem_Inventory_Full);
}

void VtUIWindowExchangeResult::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    // Comes before the list is cleared, because the rewards can still point to nodes of its cells.
    gains.LetGo();
    if (m_layoutScrollView) m_layoutScrollView->ClearLayout();
}
