/*
 * Fills the NPC shop's window from the shared CDShopNpc and lets the player pay for a new list of
 * goods. OnShowBefore decides whether a list must be requested and keeps the answer in
 * IsUpdateList. WindowOpenProcess reads that flag later in the opening and draws the stored goods
 * only if nothing was requested, so OnShowBefore has to come first. A delivery runs as a routine
 * that animates a bar and then fills the window again through UpdateShopNpcWindow.
 */
#include "game/shop/npc/VtUIWindowShopNpc.h"

#include "core/settings/VtServerConstants.h"
#include "core/tasks/VtTask.h"
#include "engine/asset/Fields.h"
#include "engine/base/Random.h"
#include "engine/scene/Clock.h"
#include "engine/ui/Slider.h"
#include "game/characters/VtObjectHandler.h"
#include "game/characters/VtUtilCharacter.h"
#include "game/player/CDUser.h"
#include "game/server/IsLive.h"
#include "game/shop/goods/ShopRows.h"
#include "game/shop/npc/CDShopNpc.h"
#include "game/shop/npc/CDShopNpcItem.h"
#include "game/shop/npc/VtRequestShopNpc.h"
#include "game/shop/npc/VtUILayoutShopNpcSlot.h"
#include "game/shop/VtUtilPrice.h"
#include "generated/data/DBC_NpcData.h"
#include "generated/data/DBC_ShopScriptData.h"
#include "generated/enums/eVtCharKind.h"
#include "generated/enums/eVtLock.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/eVtUISubState.h"
#include "generated/enums/Ref_MessageBox.h"
#include "ui/common/MessageBoxAnswers.h"
#include "ui/common/VtUIBackButtonHandler.h"
#include "ui/common/VtUIGlobalCommon.h"
#include "ui/layout/VtUILayoutScrollView.h"
#include "ui/layout/VtUILayoutSlots.h"
#include "ui/layout/VtUIPanelIndicatorMgr.h"
#include "ui/widgets/ClickSound.h"
#include "ui/widgets/VtUISubState.h"
#include "ui/window/VtUIMode.h"
#include "ui/window/WindowReturn.h"

DESCRIBE(VtUIWindowShopNpc, VtUIWindow, FIELD(ShopItemLayout), FIELD(m_ObjectHandler), FIELD(StockSubState),
         FIELD(m_StockProgressbar))
HANDLERS(VtUIWindowShopNpc, HANDLER(OnButton_ForceUpdateGoods))

void VtUIWindowShopNpc::OnAwakeUI() {
    VtUIWindow::OnAwakeUI();
    if (m_ObjectHandler) m_ObjectHandler->SetDisplayType(VtObjectHandler::eDisplay::CustomCharWithID);
}

void VtUIWindowShopNpc::OnShowBefore() {
    VtUIWindow::OnShowBefore();
    CDShopNpc& shop = *CDShopNpc::Get();
    shop.SetForceUpdateGoodsInfo();
    SetContext(CDShopNpc::Get());
    // WindowOpenProcess reads this flag again. In developer mode, each opening requests the list.
    shop.IsUpdateList = IsDeveloperMode() || shop.CheckIsUpdateNow();
    if (shop.IsUpdateList) VtTask::Request(VtRequest::_GetShopNpc_GoodsList(false, false, false));
}

void VtUIWindowShopNpc::OnShowAfter() {
    VtUIWindow::OnShowAfter();
    // During the first opening FirstOpen is still true, so the filling is left to
    // OnShowActionFinish. Later openings fill the window here.
    if (!FirstOpen) WindowOpenProcess();
    SetStockSubState(false);
}

void VtUIWindowShopNpc::OnShowActionFinish() {
    VtUIWindow::OnShowActionFinish();
    // The exchange clears the flag in the same step, so this branch runs once in the life of the
    // window object.
    if (std::exchange(FirstOpen, false)) WindowOpenProcess();
}

void VtUIWindowShopNpc::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    if (IsLive()) CDShopNpc::Get()->ShopNpcEtcData.CheckShopNpcSetEtcData();
    // The slots are kept as long as Shop_NPC is still somewhere in the mode array, because the
    // player can then return to this window. They are cleared once the mode is gone.
    if (ShopItemLayout && std::ranges::count(VtUIMode::Array(), eVtUIMode::Shop_NPC) == 0)
        ShopItemLayout->ClearLayout();
}

void VtUIWindowShopNpc::WindowOpenProcess() {
    CDShopNpc& shop = *CDShopNpc::Get();
    // After a request, the stored goods are not drawn here. The news marks are cleared in both
    // cases.
    if (!shop.IsUpdateList) UpdateShopNpcWindow(true);
    shop.Marks().ClearNews();
    shop.SetNewGoodsStocked(false);
}

void VtUIWindowShopNpc::UpdateShopNpcWindow(bool indicator) {
    UpdateLayoutScroll(indicator);
    UpdateShopNpcScript();
}

// Only stores the wish. UpdateLayoutScroll uses it up, so call this before the list is filled.
void VtUIWindowShopNpc::FocusSlotByShopGoodsId(int32_t ShopID, eVtIndicatorOption option) {
    FocusShopID = ShopID;
    FocusIndicatorOption = option;
}

void VtUIWindowShopNpc::UpdateLayoutScroll(bool indicator) {
    if (!ShopItemLayout) return;
    const int32_t columns = ShopItemLayout->AutoLayoutItemCountForLine;
    std::vector<std::shared_ptr<ShopNpcSlotData>> rows;
    for (const CDShopNpc::Entry& entry : CDShopNpc::Get()->GetShopNpcGoods())
        rows.push_back(std::make_shared<ShopNpcSlotData>(entry, entry->GetShopGoodsData(), columns));
    ShopItemLayout->ShowPositionToStartPosition();
    ShopItemLayout->SetBlockLayoutView(VtUILayoutShopNpcSlot::type, &VtUILayoutEmptySlot::type, rows, columns,
                                       eVtLayoutDir::Vertical, eVtLayoutAlign::TopLeft);
    if (WindowReturn::IsNow()) ShopItemLayout->ApplyStartPosition();  // restores the list's scroll position
    // The exchange resets the id to 0, so one request focuses one filling. This runs after the
    // scroll position is restored, so the focused goods win over the old position. If the layout
    // is missing, the function returns earlier and the request is kept.
    if (const int32_t focused = std::exchange(FocusShopID, 0); focused > 0)
        VtUILayoutGoodsSlot::FocusRows(
            *ShopItemLayout, [focused](const GoodsSlotData& row) { return row.UniqueKey() == focused; },
            indicator ? FocusIndicatorOption : eVtIndicatorOption::None);
}

void VtUIWindowShopNpc::UpdateShopNpcScript() {
    // The shop's NPC is set first, because SetNpcCharacter reads NpcData and ShopScriptData from
    // the shop.
    CDShopNpc::Get()->SetShopNpc();
    SetNpcCharacter();
}

void VtUIWindowShopNpc::SetNpcCharacter() {
    const CDShopNpc& shop = *CDShopNpc::Get();
    if (!m_ObjectHandler || !shop.NpcData || !shop.ShopScriptData) return;
    const List<Text>& poses = shop.ShopScriptData->NpcAnimArray;
    // Without poses in the script, the fallback is used, so Random::Index isn't called with a size
    // of 0.
    VtUtil::SetCharacterAnim(m_ObjectHandler.Get(), eVtCharKind::Npc, shop.NpcData->NpcId,
                             poses.empty() ? Text("stand01") : poses[Random::Index(poses.size())]);
}

void VtUIWindowShopNpc::OnButton_ForceUpdateGoods() {
    CDUser* me = CDUser::Mine();
    if (!me) return;
    if (!CDShopNpc::Get()->IsChangePossibleNpcItem()) {
        VtString::MsgBox(Ref_MessageBox::Npcshop_Refresh_Failed);
        return;
    }
    const int32_t price = VtServerConstants::Get().SHOPNPC_GOODSLIST_IMMEDIATELY_UPDATE_PRICE();
    if (!VtUtil::CheckBalance(CDShopNpc::ForceUpdateGoodsPriceType, price)) return;
    // The time is captured when the question is asked and compared when it is answered, since the
    // message can stay open across the change of day.
    const auto refresh = [day = CDShopNpc::Get()->UpdateTime()] {  // don't pay if a new day has brought new goods
        if (CDShopNpc::Get()->UpdateTime() != day) return;
        ClickSound::SayPaid();
        VtTask::Request(VtRequest::_GetShopNpc_GoodsList(true, false, false));
    };
    VtString::MsgBox(Ref_MessageBox::Npcshop_Refresh_Ask, OnOkYes(this, refresh));
}

void VtUIWindowShopNpc::UpdateStockProcess() {
    // An earlier delivery is stopped first, so that two routines don't move the same bar.
    delivery.Stop();
    delivery = Start(_UpdateStockProcess());
}

Routine VtUIWindowShopNpc::_UpdateStockProcess() {
    // Both locks are locals of the routine, so they hold across each co_await and are released
    // when the routine ends.
    const VtUIBackButtonHandler::BlockExecuteBackButtonHandler noBackKey;
    const VtUIInputLock noInput(eVtLock::ShopNpcUpdateStockProcess);
    if (m_StockProgressbar) {
        m_StockProgressbar->SetValue(1);
        SetStockSubState(true);
        co_await Seconds(0.05);
        // The bar runs from full to empty: with 0.5 of the 2 seconds gone, its value is 1.5 / 2 =
        // 0.75. The last frame can overshoot, so the value is kept at 0 or more. The bar is tested
        // again after each wait, since it may be gone by then.
        for (float left = StockProgressTime; left > 0 && m_StockProgressbar;) {
            left -= Clock::SmoothFrameTime();
            m_StockProgressbar->SetValue(std::max(left, 0.0f) / StockProgressTime);
            co_await NextFrame();
        }
        SetStockSubState(false);
    }
    // This stands outside the test for the bar, so a layout without one shows the new goods at
    // once.
    UpdateShopNpcWindow(true);
}

void VtUIWindowShopNpc::SetStockSubState(bool active) {
    if (StockSubState)
        StockSubState->SetState(active ? eVtUISubState::Shop_NPC_Delivery_On : eVtUISubState::Shop_NPC_Delivery_Off);
}

void VtUIWindowShopNpc::SetNewGoodsStocked(bool isNew) { CDShopNpc::Get()->SetNewGoodsStocked(isNew); }

void VtUIWindowShopNpc::SetShopNpcAnimObject(VtPlacementObject* object) {
    CDShopNpc::Get()->SetShopNpcAnimObject(object);
}

void VtUIWindowShopNpc::ChangeAnimObject(Ref_AnimationLists animation) {
    CDShopNpc::Get()->ChangeAnimObject(animation);
}
