/*
 * Runs the guild shop window, in which the current tab picks one of three lists. Opening the
 * window and tapping a tab both set m_CurrentTabId first and then call UpdateLayout, which
 * activates the page of that list and fills it. Lists of goods are filled through the GoodsPages
 * member, and the list of sets by FillSets. The lock on wandering that is taken on showing is
 * released on hiding.
 */
#include "game/shop/guild/VtUIWindowGuildShop.h"

#include "data/indexes/VtNetGameData.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "game/craft/reform/CDReformDetailSlot.h"
#include "game/field/objects/ObjectManager.h"
#include "game/guild/office/CDGuildOffince.h"
#include "game/hud/VtUIWindowRoomTop.h"
#include "game/server/IsLive.h"
#include "game/shop/CDShop.h"
#include "game/shop/goods/ShopRows.h"
#include "game/shop/goods/VtUIShopTabSlot.h"
#include "generated/data/DBC_GuildLevelTable.h"
#include "generated/enums/Ref_MessageBox.h"
#include "ui/layout/ListRows.h"
#include "ui/widgets/VtUIChildWidgetAlign.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/WindowReturn.h"

DESCRIBE(VtUIWindowGuildShop, VtUIWindow, FIELD(m_ShopTabListView), FIELD(ShopItemLayout),
         FIELD(ShopCraftingItemLayout), FIELD(ShopGuildSetLayout), FIELD(GuildSetSubState), FIELD(GuildSetAlign))

using Tab = Type_ShopTapType;

void VtUIWindowGuildShop::OnAwakeUI() {
    VtUIWindow::OnAwakeUI();
    // FillSets hands this startup value to ShowSetFilter on every fill.
    if (ShopGuildSetLayout) GuildSetOverlaySpaveValue = ShopGuildSetLayout->OverlaySpace;
}

void VtUIWindowGuildShop::OnShowBefore() {
    VtUIWindow::OnShowBefore();
    CDShop& shop = *CDShop::Get();
    shop.CheckShopItemInfo();
    SetContext(CDShop::Get());
    // After a return, the tab that was open stays current. Otherwise the saved tab is taken and
    // reset in one step, so SaveCurrentTabType affects a single opening and the one after it
    // starts at SEASONOFF again.
    if (!WindowReturn::IsNow()) m_CurrentTabId = std::exchange(OpenTabType, Tab::SEASONOFF);
    // This and the calls below work with the tab chosen above, so the choice has to come first.
    if (m_ShopTabListView) VtUIShopTabHandler::ShowTabs(*m_ShopTabListView, m_CurrentTabId);
    shop.ChangeShopNewTagTab(int32_t(m_CurrentTabId), false);
    UpdateLayout(nullptr, WindowReturn::IsNow());
    shop.SetShopTagTab();
    LockWandering(true);
}

void VtUIWindowGuildShop::OnHideBefore() {
    VtUIWindow::OnHideBefore();
    CDShop::Get()->UpdateMainMenuBadge();
    VtUIWindowRoomTop::ShowOwnMoney(false);
    LockWandering(false);
}

void VtUIWindowGuildShop::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    // The lists keep their rows until hiding is over, and are then emptied whichever tab was open.
    for (const Ref<VtUILayoutScrollView>& list : {ShopItemLayout, ShopCraftingItemLayout, ShopGuildSetLayout})
        if (list) list->ClearLayout();
}

void VtUIWindowGuildShop::OnItemShopTabSlotClick(Tab tab) {
    // A tap on the open tab must not refill its list, because the fill below doesn't keep the
    // scroll position.
    if (tab == Tab{} || tab == m_CurrentTabId) return;
    const bool isForHall = tab == Tab::SET || tab == Tab::SEASONOFF;
    // The message only informs the player. The tab is switched in either case.
    if (!isForHall && ObjectManager::GetCurFieldType() == FieldType::Association)
        VtString::MsgBox(Ref_MessageBox::BuyRoom_UseItem_Failed);
    m_CurrentTabId = tab;
    UpdateLayout(nullptr, false);
}

// Returns null for a tab without a list, such as SET. UpdateLayout then leaves the pages and the
// money display as they are.
VtUILayoutScrollView* VtUIWindowGuildShop::GetList() const {
    switch (m_CurrentTabId) {
        case Tab::TREE:
        case Tab::LIVESTOCK:
            return ShopItemLayout.Get();
        case Tab::CRAFT:
            return ShopCraftingItemLayout.Get();
        case Tab::SEASONOFF:
            return ShopGuildSetLayout.Get();
        default:
            return nullptr;
    }
}

void VtUIWindowGuildShop::UpdateLayout(const TIndicatorOption* indicator, bool keepScroll) {
    VtUILayoutScrollView* list = GetList();
    if (!list) return;
    for (const Ref<VtUILayoutScrollView>& page : {ShopItemLayout, ShopCraftingItemLayout, ShopGuildSetLayout})
        if (page) VtUtil::SetActive(page->GetNode().GetParent(), page.Get() == list);
    const bool isForGuild = list == ShopGuildSetLayout.Get();
    // Sets are bought for the guild, so the player's own money is shown only beside the other two
    // lists.
    VtUIWindowRoomTop::ShowOwnMoney(!isForGuild);
    if (isForGuild)
        FillSets(*list, keepScroll);
    else
        goods.Fill(*list, m_CurrentTabId, indicator, keepScroll);
}

// Fills the list whichever tab is current, and leaves it to UpdateLayout to make its page visible.
void VtUIWindowGuildShop::CraftingTab_UpdateLayoutScroll(const TIndicatorOption* indicator, bool keepScroll) {
    if (ShopCraftingItemLayout) goods.Fill(*ShopCraftingItemLayout, Tab::CRAFT, indicator, keepScroll);
}

void VtUIWindowGuildShop::FillSets(VtUILayoutScrollView& list, bool keepScroll) {
    const bool hasFilter =
        IsLive() ? CDShop::Get()->IsShowGuildOffToggleTab() : VtNetGameData::Get().IsShowGuildSetToggleTab();
    ShowSetFilter(list, GuildSetSubState.Get(), GuildSetAlign.Get(), GuildSetOverlaySpaveValue, hasFilter);
    std::vector<std::shared_ptr<ShopGuildSetMainSlotData>> rows;
    // The lock is worked out while the rows are built, so a new guild level reaches them with the
    // next fill.
    for (const GuildSetInfo& set : CDShop::Get()->GetGuildSetInfoData(Type_SetItemType::FUNITURE))
        rows.push_back(std::make_shared<ShopGuildSetMainSlotData>(set, isLocked(set)));
    list.AutoSettingLayout(keepScroll, int(rows.size()), rows);
}

bool VtUIWindowGuildShop::IsActiveTab(Tab tab) const {
    return VtUIShopTabHandler::IsActiveTab(m_ShopTabListView.Get(), tab);
}

// The number of rows in the level table serves as the highest level. With 10 rows, the greenhouse
// is locked at level 9 and open at level 10.
bool VtUIWindowGuildShop::isLocked(const GuildSetInfo& set) {
    return set.SetId == CDGuildOffince::GreenHouseID &&
           CDReformDetailSlot::GetGuildLevel() < int32_t(DBC_GuildLevelTable::GetAll().size());
}
