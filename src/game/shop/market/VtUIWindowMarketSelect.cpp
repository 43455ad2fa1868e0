/*
 * Fills a scroll list with the player's items of one kind and switches the kind when another tab
 * is chosen. The methods share m_CurrentTabType: ShowMarketSelectWindow may reset it, OnShowAfter
 * builds the list from it, and a tab's callback changes it through ShowTab. The list is cleared
 * when the window is hidden, but the tab type survives, so a return can show the same tab.
 */
#include "game/shop/market/VtUIWindowMarketSelect.h"

#include "engine/asset/Fields.h"
#include "game/items/CDInventoryItem.h"
#include "game/player/CDUser.h"
#include "game/shop/market/MarketSteps.h"
#include "game/shop/market/VtUIWindowMarket.h"
#include "generated/enums/eVtUIMode.h"
#include "ui/layout/VtUILayoutScrollView.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIHandlers.h"
#include "ui/window/VtUIMode.h"
#include "ui/window/WindowReturn.h"

DESCRIBE(VtUIWindowMarketSelect, VtUIWindow, FIELD(MarketSelectLayoutScrollView), FIELD(m_EmptyWidget),
         FIELD(StartTabType))
HANDLERS(VtUIWindowMarketSelect, HANDLER(OnButton_Close), HANDLER(OnButton_Back))

void VtUIWindowMarketSelect::ShowMarketSelectWindow(bool keepsTab) {
    // Must be set before the mode begins, because OnShowAfter reads it.
    if (!keepsTab) m_CurrentTabType = StartTabType;
    VtUIMode::Begin(eVtUIMode::Market_Select, VtUIMode::useWindowTask);
}

void VtUIWindowMarketSelect::OnAwakeUI() {
    VtUIWindow::OnAwakeUI();
    for (VtUISelectTabHandler* tab : GetNode().GetAllBelow<VtUISelectTabHandler>(true))
        tab->SetUpdateFunc({this, [this](Ref_ItemType type) { UpdateMarketSelectTabByType(type); }});
}

// Fills the list here, so that it is also filled when the player returns from another UI mode.
void VtUIWindowMarketSelect::OnShowAfter() {
    VtUIWindow::OnShowAfter();
    // Calls ShowTab directly, because UpdateMarketSelectTabByType ignores the current type. The
    // toggles follow afterwards, so if one of them calls back with that type, the list isn't built
    // twice.
    ShowTab(m_CurrentTabType);
    for (VtUISelectTabHandler* tab : GetNode().GetAllBelow<VtUISelectTabHandler>(true))
        VtUtil::SetToggle(tab->Get<Toggle>(), tab->m_TabType == m_CurrentTabType);
}

void VtUIWindowMarketSelect::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    if (MarketSelectLayoutScrollView) MarketSelectLayoutScrollView->ClearLayout();
}

void VtUIWindowMarketSelect::UpdateMarketSelectTabByType(Ref_ItemType ItemType) {
    if (ItemType != m_CurrentTabType) ShowTab(ItemType);
}

void VtUIWindowMarketSelect::ShowTab(Ref_ItemType ItemType) {
    m_CurrentTabType = ItemType;
    const CDUser* player = CDUser::Mine();
    if (!player || !MarketSelectLayoutScrollView) return;
    std::vector<std::shared_ptr<VtUILayoutMarketSelectSlot::MarketSelectSlotData>> rows;
    for (const std::shared_ptr<CDInventoryItem>& entry : player->GetInventoryItemByItemType(ItemType)) {
        // The clothes tab leaves out entries that are equipped or aren't a CDInventoryUniqItem.
        // The other tabs list each entry they get.
        const auto* clothes = dynamic_cast<const CDInventoryUniqItem*>(entry.get());
        if (ItemType != Ref_ItemType::CLOTHITEM || (clothes && !clothes->IsEquipItem()))
            rows.push_back(std::make_shared<VtUILayoutMarketSelectSlot::MarketSelectSlotData>(entry));
    }
    VtUtil::SetActive(m_EmptyWidget.Get(), rows.empty());
    MarketSelectLayoutScrollView->AutoSettingLayout(WindowReturn::IsNow(), int(rows.size()), rows);
}

void VtUIWindowMarketSelect::OnButton_Close() {
    VtUIMode::EndList(VtUIMode::useWindowTask, {eVtUIMode::Market_Select, eVtUIMode::Market});
}

void VtUIWindowMarketSelect::OnButton_Back() {
    // The flag is set before EndSelection, so that it is already in place when the stall returns.
    if (VtUIWindowMarket* stall = VtUIMode::WindowMarketMain()) stall->IsOpenMarket = true;
    MarketSteps::EndSelection();
}
