/*
 * Runs the main shop window, where each tab fills a scroll list with rows. OnShowBefore either
 * opens a tab afresh through WindowOpenProcess or refills the tab that another window had covered;
 * OnHideAfter decides which by setting IsUpdateTab. Tab taps, filter changes and new sets all end
 * in UpdateLayout, which shows one list's page and lets FillTab choose the source of its rows.
 * m_CurrentTabId ties these steps together: while it is 0, UpdateLayout does nothing.
 */
#include "game/shop/VtUIWindowShop.h"

#include "core/tasks/VtTask.h"
#include "data/indexes/VtNetGameData.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Arrange.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Toggle.h"
#include "game/field/objects/ObjectManager.h"
#include "game/hud/VtUIWindowRoomTop.h"
#include "game/pictures/VtUIUrlImageLoader.h"
#include "game/platform/VtPlatformMgr.h"
#include "game/server/IsLive.h"
#include "game/shop/CDShop.h"
#include "game/shop/goods/ShopRows.h"
#include "game/shop/goods/VtRequestGoods.h"
#include "game/shop/goods/VtUILayoutShopSlot.h"
#include "game/shop/goods/VtUIShopSlotInfo.h"
#include "game/shop/goods/VtUIShopTabSlot.h"
#include "generated/data/DBC_ShopGoods.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Ref_MessageBox.h"
#include "ui/layout/ListRows.h"
#include "ui/layout/UpdateAnchorsDownTo.h"
#include "ui/widgets/VtUIChildWidgetAlign.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIWindowShop, VtUIWindow, FIELD(m_ShopTabListView), FIELD(ShopItemLayout), FIELD(ShopCraftingItemLayout),
         FIELD(ShopSetItemLayout), FIELD(ShopDyeItemLayout), FIELD(ShopAmpleItemLayout), FIELD(ShopSeasonOffLayout),
         FIELD(PerfumeTab), FIELD(TabGrid), FIELD(EmptyNote), FIELD(SeasonOffSubState), FIELD(SeasonOffAlign),
         FIELD(m_SeasonOffFilterToggles))
HANDLERS(VtUIWindowShop, HANDLER(OnToggle_SeasonOff_All), HANDLER(OnToggle_SeasonOff_Avatar),
         HANDLER(OnToggle_SeasonOff_Furniture))

using Tab = Type_ShopTapType;

void VtUIWindowShop::OnAwakeUI() {
    VtUIWindow::OnAwakeUI();
    // The tab appears only if the platform's options allow it. The grid must then be laid out
    // again to make room for it.
    if (PerfumeTab && !PerfumeTab->IsActive() && VtPlatformMgr::Option().UseShopPerfumeTab) {
        PerfumeTab->SetActive(true);
        if (TabGrid) TabGrid->Reposition();
    }
    // Keeps the layout's own value from before the first fill, because each FillSeasonOff passes
    // it to ShowSetFilter as the base.
    if (ShopSeasonOffLayout) SeasonOffOverlaySpaveValue = ShopSeasonOffLayout->OverlaySpace;
}

void VtUIWindowShop::OnShowBefore() {
    VtUIWindow::OnShowBefore();
    CDShop::Get()->CheckShopItemInfo();
    SetContext(CDShop::Get());
    VtUIWindowRoomTop::ShowOwnMoney(true);
    LockWandering(true);
    // Opens the tab OpenTabType if the lists are empty, or if the caller has asked for a tab or for goods. Otherwise,
    // returns to the tab that was shown before another window covered the shop.
    if (m_CurrentTabId == Tab{} || OpenTabType != Tab::TREE || goods.HasFocus()) IsUpdateTab = true;
    // On a return to a covered shop, the rows are filled again at the old scroll position, and the
    // sets aren't requested again.
    if (!IsUpdateTab) return UpdateLayout(nullptr, true);
    WindowOpenProcess();
    // The tab is already filled from the sets in CDShop; ShowNewSets brings in what arrives later.
    VtTask::Request(VtRequest::_Get_SetGoods());
}

void VtUIWindowShop::OnShowAfter() {
    VtUIWindow::OnShowAfter();
    if (!IsUpdateTab) return;
    // Selects the first filter. While the toggles are hidden, selecting one doesn't deselect the others. So this sets
    // every toggle.
    for (size_t i = 0; i < m_SeasonOffFilterToggles.size(); ++i)
        VtUtil::SetToggle(m_SeasonOffFilterToggles[i].Get(), i == 0);
}

void VtUIWindowShop::WindowOpenProcess() {
    CDShop& shop = *CDShop::Get();
    // TREE also stands for "no tab was asked for", which OnShowBefore tests. The reset therefore
    // makes a request for another tab count for one opening only.
    m_CurrentTabId = std::exchange(OpenTabType, Tab::TREE);
    if (m_ShopTabListView) VtUIShopTabHandler::ShowTabs(*m_ShopTabListView, m_CurrentTabId);
    shop.ChangeShopNewTagTab(int32_t(m_CurrentTabId), false);
    // A tab loses its "new" tag when the player opens it. If the player can't open the tab of sets, remove its tag
    // here.
    if (!IsActiveTab(Tab::SET)) shop.ChangeShopNewTagTab(int32_t(Tab::SET), false);
    if (VtUILayoutScrollView* list = GetList(m_CurrentTabId)) UpdateAnchorsDownTo(list->GetNode());
    UpdateLayout(nullptr, false);
    // Comes after the tag changes above, so that it works with the tags as they now stand.
    shop.SetShopTagTab();
}

void VtUIWindowShop::ShowNewSets() {
    CDShop& shop = *CDShop::Get();
    if (m_CurrentTabId == Tab::SET) UpdateLayout(nullptr, true);
    // The tag goes if the player is looking at the sets already, or can't open their tab.
    // Otherwise it stays until the tab is opened.
    if (m_CurrentTabId == Tab::SET || !IsActiveTab(Tab::SET)) shop.ChangeShopNewTagTab(int32_t(Tab::SET), false);
    shop.SetShopTagTab();
}

void VtUIWindowShop::OnItemShopTabSlotClick(Tab tab) {
    if (tab == Tab{}) return;
    // In a room, the message appears for tabs other than the two with sets, but the tapped tab
    // still opens.
    if (ObjectManager::GetCurFieldType() == FieldType::Room && tab != Tab::SET && tab != Tab::SEASONOFF)
        VtString::MsgBox(Ref_MessageBox::BuyRoom_UseItem_Failed);
    m_CurrentTabId = tab;
    UpdateLayout(nullptr, false);
}

void VtUIWindowShop::SetSeasonOffFilter(Type_SetItemType kind) {
    // A toggle that has just been switched off may call this too, and is ignored. That test must
    // come before the exchange, or the old toggle would store its kind. From AVATAR to FUNITURE,
    // the call of the AVATAR toggle returns here, and the call of the other stores FUNITURE and
    // goes on.
    if ((Toggle::current && !Toggle::current->GetValue()) || std::exchange(m_CurrentSetItemType, kind) == kind) return;
    // On another tab, the kind is only stored; FillSeasonOff uses it when its tab is next filled.
    if (m_CurrentTabId == Tab::SEASONOFF) UpdateLayout(nullptr, false);
}

void VtUIWindowShop::UpdateLayout(const TIndicatorOption* indicator, bool keepScroll) {
    if (m_CurrentTabId == Tab{}) return;
    VtUILayoutScrollView* list = GetList(m_CurrentTabId);
    for (VtUILayoutScrollView* page : GetLists()) VtUtil::SetActive(page->GetNode().GetParent(), page == list);
    FillTab(m_CurrentTabId, indicator, keepScroll);
    // Must follow FillTab, since it looks at the rows just made. A tab without a list shows the
    // note as well.
    VtUtil::SetActive(EmptyNote.Get(), !list || list->GetLayoutItems().empty());
}

// Leaves m_CurrentTabId and the visible page alone, so it can also fill a tab that is hidden.
void VtUIWindowShop::FillTab(Tab tab, const TIndicatorOption* indicator, bool keepScroll) {
    VtUILayoutScrollView* list = GetList(tab);
    if (!list) return;
    if (tab == Tab::SET) return FillSets(*list, keepScroll);
    if (tab == Tab::SEASONOFF) return FillSeasonOff(*list, keepScroll);
    goods.Fill(*list, tab, indicator, keepScroll);
}

void VtUIWindowShop::FillSets(VtUILayoutScrollView& list, bool keepScroll) {
    FillList<ShopSetMainSlotData>(&list, keepScroll, CDShop::Get()->GetShopSetInfo());
}

void VtUIWindowShop::FillSeasonOff(VtUILayoutScrollView& list, bool keepScroll) {
    CDShop& shop = *CDShop::Get();
    // When live, the offers that CDShop holds decide whether the filter bar is needed; otherwise
    // the data table does.
    const bool hasFilter = IsLive() ? shop.IsShowSeasonOffToggleTab() : VtNetGameData::Get().IsShowSeasonOffToggleTab();
    ShowSetFilter(list, SeasonOffSubState.Get(), SeasonOffAlign.Get(), SeasonOffOverlaySpaveValue, hasFilter);
    FillList<ShopSeasonOffMainSlotData>(&list, keepScroll, shop.GetSeasonShopSetInfoData(m_CurrentSetItemType));
}

void VtUIWindowShop::OnHideBefore() {
    VtUIWindow::OnHideBefore();
    CDShop::Get()->UpdateMainMenuBadge();
    VtUIWindowRoomTop::ShowOwnMoney(false);
    LockWandering(false);
}

void VtUIWindowShop::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    // Frees the banners' textures even if the shop is only covered, as OnShowBefore fills the list
    // again on return.
    if (ShopSetItemLayout)
        for (VtUIUrlImageLoader* banner : ShopSetItemLayout->GetNode().GetAllBelow<VtUIUrlImageLoader>(true))
            banner->ReleaseLoadedTexture();
    // While the mode Shop_Main still exists, another window only covers the shop, so the rows, tab
    // and filter are kept. Once the mode has ended, all three are reset below.
    IsUpdateTab = !VtUtil::IsExistModeNow({eVtUIMode::Shop_Main});
    if (!IsUpdateTab) return;
    ClearLayoutScrollView(true);
    m_CurrentTabId = {};
    m_CurrentSetItemType = Type_SetItemType::NONE;
}

void VtUIWindowShop::ClearLayoutScrollView(bool withDrawData) {
    for (VtUILayoutScrollView* list : GetLists()) list->ClearLayout(withDrawData);
    // A cleared list isn't a tab without goods, so the note is hidden too.
    VtUtil::SetActive(EmptyNote.Get(), false);
}

bool VtUIWindowShop::IsActiveTab(Tab tab) const {
    return VtUIShopTabHandler::IsActiveTab(m_ShopTabListView.Get(), tab);
}

// TREE and LIVESTOCK share one list, so a change to that list affects both tabs.
VtUILayoutScrollView* VtUIWindowShop::GetList(Tab tab) const {
    switch (tab) {
        case Tab::TREE:
        case Tab::LIVESTOCK:
            return ShopItemLayout.Get();
        case Tab::CRAFT:
            return ShopCraftingItemLayout.Get();
        case Tab::SET:
            return ShopSetItemLayout.Get();
        case Tab::DYE:
            return ShopDyeItemLayout.Get();
        case Tab::POTION:
            return ShopAmpleItemLayout.Get();
        case Tab::SEASONOFF:
            return ShopSeasonOffLayout.Get();
        default:
            return nullptr;
    }
}

std::vector<VtUILayoutScrollView*> VtUIWindowShop::GetLists() const {
    std::vector<VtUILayoutScrollView*> lists;
    // LIVESTOCK is left out because its list is already here under TREE. A tab with a list of its
    // own must be added both here and in GetList, or its page won't be hidden or cleared.
    for (const Tab tab : {Tab::TREE, Tab::CRAFT, Tab::SET, Tab::DYE, Tab::POTION, Tab::SEASONOFF})
        if (VtUILayoutScrollView* list = GetList(tab)) lists.push_back(list);
    return lists;
}

// The loop doesn't stop at a match, so the last row wins: if rows 10 and 20 both sell the item,
// the result is 20.
int32_t VtUIWindowShop::GetShopIdByItemId(int32_t itemId) {
    int32_t goodsId = 0;
    for (const Row<DBC_ShopGoods> goods : DBC_ShopGoods::GetAll())
        if (goods->ItemId == itemId) goodsId = goods->ShopID;
    return goodsId;
}

UIWidget* VtUIWindowShop::GetFocusWiget(int32_t goodsId) {
    const VtUILayoutItem* row = ShopItemLayout ? ShopItemLayout->GetLayoutItem(goodsId) : nullptr;
    VtUILayoutShopSlot* cell = row ? row->GetDrawItem<VtUILayoutShopSlot>() : nullptr;
    if (!cell || !cell->m_ShopSlotInfo) return nullptr;
    // Besides finding the frame, this call changes the cell, so don't use it as a mere query.
    cell->isShowIndicator = true;
    return cell->m_ShopSlotInfo->m_ItemBGSprite.Get();
}
