/*
 * Runs the currency shop as one scroll list that is refilled for each tab. SetCashShopTab can be
 * called before the window opens: it stores the tab, and OnShowAfter calls it again to fill the
 * list. UpdateLayoutScroll builds the rows from the game's data and then applies the highlight
 * that FocusIndicatorByItemID has stored. Hiding the window drops the highlight, and may also
 * finish a placing that was in progress underneath.
 */
#include "game/shop/VtUIWindowShopCash.h"

#include "data/indexes/VtNetGameData.h"
#include "engine/asset/Fields.h"
#include "game/hud/VtUIWindowRoomTop.h"
#include "game/platform/VtPlatformMgr.h"
#include "game/shop/CDShop.h"
#include "game/shop/goods/ShopRows.h"
#include "game/shop/goods/VtUILayoutShopSlot.h"
#include "game/shop/goods/VtUIShopTabSlot.h"
#include "game/shop/placing/VtUIWindowShopEditCircle.h"
#include "generated/data/DBC_ShopGoods.h"
#include "generated/enums/eVtUIMode.h"
#include "ui/layout/VtUILayoutScrollView.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIWindowShopCash, VtUIWindow, FIELD(ShopItemLayout))
HANDLERS(VtUIWindowShopCash, HANDLER(OnButton_ShowTermsWebPage))

void VtUIWindowShopCash::SetCashShopTab(Type_ShopTapType tab) {
    VtUIShopTabHandler::ShowTabs(GetNode(), tab);
    m_CurrentTabType = tab;
    CDShop::Get()->ChangeShopNewTagTab(int32_t(tab), false);
    if (IsShowWindow()) UpdateLayoutScroll();
}

void VtUIWindowShopCash::FocusIndicatorByItemID(int32_t itemId, eVtIndicatorOption option) {
    FocusItemId = itemId;
    FocusIndicatorOption = option;
}

void VtUIWindowShopCash::OnShowBefore() {
    VtUIWindow::OnShowBefore();
    // Noted on opening, because OnHideAfter has to know whether the placing ended in the meantime.
    isOverPlacing = VtUtil::IsExistModeNow({eVtUIMode::Shop_Edit});
}

void VtUIWindowShopCash::OnShowAfter() {
    VtUIWindow::OnShowAfter();
    SetCashShopTab(m_CurrentTabType);
    CDShop::Get()->SetShopTagTab();
    SetContext(CDShop::Get());
}

void VtUIWindowShopCash::UpdateLayoutScroll() {
    // Max has no goods to list, so the old rows stay.
    if (!ShopItemLayout || m_CurrentTabType == Type_ShopTapType::Max) return;
    VtUIWindowRoomTop::ShowOwnMoney(m_CurrentTabType != Type_ShopTapType::STARJEWEL);
    std::vector<std::shared_ptr<GoodsSlotData>> rows;
    // If the table has nothing for the tab, rows stays empty and the list is laid out with no
    // rows.
    if (const RowList<DBC_ShopGoods> listed =
            VtNetGameData::Get().GetCashShopGoodsDataByTabID(int32_t(m_CurrentTabType)))
        for (const Row<DBC_ShopGoods> goods : *listed) rows.push_back(std::make_shared<GoodsSlotData>(goods));
    ShopItemLayout->AutoSettingLayout(false, int(rows.size()), rows);
    // Tests whether an id was set, not its value, so even the id 0 would count as a wish.
    if (!FocusItemId) return;
    const auto isWanted = [this](const GoodsSlotData& row) { return row.m_ShopGoodsData->ItemId == FocusItemId; };
    VtUILayoutGoodsSlot::FocusRows(*ShopItemLayout, isWanted, FocusIndicatorOption);
}

void VtUIWindowShopCash::OnItemShopTabSlotClick(Type_ShopTapType tab) {
    // A tap on the current tab is ignored, which avoids filling the list again.
    if (tab != Type_ShopTapType{} && tab != m_CurrentTabType) SetCashShopTab(tab);
}

void VtUIWindowShopCash::OnButton_ShowTermsWebPage() {
    if (VtPlatformMgr* platform = VtPlatformMgr::Get()) platform->ShowTermsWebPage();
}

void VtUIWindowShopCash::OnHideBefore() {
    VtUIWindow::OnHideBefore();
    VtUIWindowRoomTop::ShowOwnMoney(false);
}

void VtUIWindowShopCash::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    FocusItemId.reset();
    // The rows are kept while the mode Shop_Cash still exists, since the window is then only
    // covered.
    if (!VtUtil::IsExistModeNow({eVtUIMode::Shop_Cash})) ClearLayoutScrollView(true);
    // If the mode Shop_Edit has ended while this window was open, that mode's cleanup is done here.
    if (std::exchange(isOverPlacing, false) && !VtUtil::IsExistModeNow({eVtUIMode::Shop_Edit}))
        if (VtUIWindowShopEditCircle* circle = VtUIMode::WindowShopEditCircle()) circle->EndPlacing();
}

void VtUIWindowShopCash::ClearLayoutScrollView(bool withDrawData) {
    if (ShopItemLayout) ShopItemLayout->ClearLayout(withDrawData);
}
