/*
 * Fills a list with the stall of the friend whose home is being visited. The list is built when
 * the show action has finished and cleared after the window has hidden, so the window itself
 * stores no sales between two openings.
 */
#include "game/shop/market/VtUIWindowMarketFriend.h"

#include "engine/asset/Fields.h"
#include "game/field/objects/ObjectManager.h"
#include "game/platform/VtPlatformMgr.h"
#include "game/server/IsLive.h"
#include "game/shop/market/CDMarket.h"
#include "game/shop/market/VtUILayoutMarketSlots.h"
#include "game/social/visit/CDFriendHome.h"
#include "game/startup/VtGlobalUserMgr.h"
#include "ui/layout/VtUILayoutScrollView.h"

DESCRIBE(VtUIWindowMarketFriend, VtUIWindow, FIELD(MarketSellLayoutScrollView))

namespace {

// Builds one entry for each slot: the sales first, then default-constructed entries for the free
// slots. With 3 sales and 2 free slots, the resize gives 5 entries, the last two empty. If the
// host has no Market in the second case, the result is empty.
std::vector<MarketSale> GetSlots(const CDFriendHome& host) {
    std::vector<MarketSale> slots;
    if (IsLive()) {
        slots = {host.NimboFriendSales.begin(), host.NimboFriendSales.end()};
        // The number of free slots must not be negative, because it wraps in size_t: with 3 sales,
        // -1 would leave 2 entries.
        slots.resize(slots.size() + size_t(host.GetEmptyMyMarketSlot()));
    } else if (host.Market) {
        slots = host.Market->GetSales();
        slots.resize(slots.size() + size_t(host.Market->GetEmptyMyMarketSlot()));
    }
    return slots;
}

}  // namespace

CDFriendHome* VtUIWindowMarketFriend::GetHost() {
    const bool isVisit = ObjectManager::GetCurFieldType() == FieldType::FriendHome;
    return isVisit ? VtGlobalUserMgr::Get()->FriendData() : nullptr;
}

void VtUIWindowMarketFriend::OnShowBefore() {
    VtUIWindow::OnShowBefore();
    VtPlatformMgr::Write_SummaryLog(eSummaryLog::visitAction_goShopping);
}

void VtUIWindowMarketFriend::OnShowActionFinish() {
    VtUIWindow::OnShowActionFinish();
    SetMarketFriendList();
}

void VtUIWindowMarketFriend::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    if (MarketSellLayoutScrollView) MarketSellLayoutScrollView->ClearLayout();
}

void VtUIWindowMarketFriend::SetMarketFriendList() {
    std::vector<std::shared_ptr<VtUILayoutMarketFriendSlot::MarketSlotData>> ProductItemDatas;
    // Without a host the list stays empty, and the layout below is still set, with a count of 0.
    if (const CDFriendHome* host = GetHost())
        for (const MarketSale& slot : GetSlots(*host))
            ProductItemDatas.push_back(std::make_shared<VtUILayoutMarketFriendSlot::MarketSlotData>(slot));
    if (MarketSellLayoutScrollView)
        MarketSellLayoutScrollView->AutoSettingLayout(true, int(ProductItemDatas.size()), ProductItemDatas);
}
