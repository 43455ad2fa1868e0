/*
 * Lists other players' offers for one item, and leads from there to selling the player's own. Each
 * answer is turned into rows of the paged list in offers, which asks for further pages through the
 * callback that OnAwakeUI connects. ItemId names the item for the rows, the requests and the count
 * of owned pieces, while the minimum count and the state of the buttons are in the shared
 * CDMarketSearch. IsMoveMarketSearch and IsMoveMarketReady record which of this window and the
 * selling window opened the other, and so what happens when one closes.
 */
#include "game/shop/market/VtUIWindowMarketSearch.h"

#include "core/tasks/VtTask.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Toggle.h"
#include "game/characters/VtObjectHandler.h"
#include "game/items/CDInventory.h"
#include "game/items/ItemsChanged.h"
#include "game/items/slots/ItemTexts.h"
#include "game/items/slots/VtUIBaseItemSlotInfo.h"
#include "game/items/VtUIWindowItemInfo.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/player/Me.h"
#include "game/shop/market/CDMarket.h"
#include "game/shop/market/MarketSteps.h"
#include "game/shop/market/VtRequestMarket.h"
#include "game/shop/market/VtUIWindowMarket.h"
#include "game/shop/market/VtUIWindowMarketReady.h"
#include "game/shop/market/VtUIWindowMarketSearchDetail.h"
#include "game/shop/market/VtUIWindowMarketSelect.h"
#include "game/social/friends/VtUtilFriend.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Ref_GameString.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/net/dbitems.h"
#include "generated/net/dbplayer.h"
#include "generated/net/localitems.h"
#include "generated/net/player.h"
#include "ui/layout/VtUILayoutScrollView.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(CDMarketSearch, Context, OBSERVED(IsShowSearchMessageWidget), OBSERVED(SearchMessage), OBSERVED(HaveItemCount),
         OBSERVED(IsRegistrationItem))
DESCRIBE(VtUIMarketSearchCountHandler, Component, FIELD(minSearchCount))
HANDLERS(VtUIMarketSearchCountHandler, HANDLER(OnChange_Toggle))
DESCRIBE(VtUIWindowMarketSearch, VtUIWindow, FIELD(MarketSearchLayoutScrollView), FIELD(m_BaseItemInfo),
         FIELD(m_ObjectHandler))
HANDLERS(VtUIWindowMarketSearch, HANDLER(OnButton_RefreshSearch), HANDLER(OnButton_ShowItemInfo),
         HANDLER(OnButton_Registration))

using Offer = VtUILayoutMarketSearchSlot::MarketSlotData;

// The text is set once here. CheckSalesCount then only switches whether it is visible.
CDMarketSearch::CDMarketSearch() { SetSearchMessage(VtString::Get(Ref_GameString::Market_BuyList_NotInMarket)); }

// Ignores a toggle that goes off, so that only the newly chosen one sets the number. The choice
// stays pending until OnButton_RefreshSearch applies it.
void VtUIMarketSearchCountHandler::OnChange_Toggle() {
    const Toggle* toggle = Get<Toggle>();
    VtUIWindowMarketSearch* window = GetAbove<VtUIWindowMarketSearch>();
    if (window && toggle && toggle->GetValue()) window->SetMinSearchCount(minSearchCount);
}

// Leaves out sales without a seller's profile, the player's own sales, and those where a block
// exists between seller and player. The result can thus be shorter than the input, which is why
// callers hand the original number of sales to the paging separately.
VtUIWindowMarketSearch::Offers VtUIWindowMarketSearch::GetOffers(const List<UserMarketSale>& sales,
                                                                 const Profiles& profiles) {
    Offers offers;
    for (const UserMarketSale& sale : sales) {
        const UserBriefProfile* seller = profiles.Find(sale.sellerId);
        if (seller && !IsMe(sale.sellerId) && !VtUtil::IsBlockOrBlocker(sale.sellerId))
            offers.push_back(std::make_shared<Offer>(sale, seller->nickname, seller->profileUrl));
    }
    return offers;
}

// The row's ID is the sale ID, or the item's key as text. RemoveOffer finds the row by this ID. An
// offer without a userMarketSale must have a cdMarketItem.
static PagedList::Row ToRow(const std::shared_ptr<Offer>& offer) {
    return {&VtUILayoutMarketSearchSlot::type, offer,
            offer->userMarketSale ? offer->userMarketSale->saleId : std::to_string(offer->cdMarketItem->UniqueKey)};
}

void VtUIWindowMarketSearch::OnAwakeUI() {
    VtUIWindow::OnAwakeUI();
    ListenToItems(eVtUIMode::Market, {this, &VtUIWindowMarketSearch::UpdateUIByItemChange});
    constexpr PagedList::Options options{.fullPage = 10};  // assumed; the server doesn't say how long its pages are
    // ItemId and isFiltered are read when a page is requested, not when the callback is made, so
    // one connection serves all later searches.
    const auto request = [this](ListPage page) {
        VtTask::Request(VtRequest::_Market_Product_NextPage(ItemId, page, isFiltered), VtTask::ALLOW_SAME_NAME);
    };
    offers.Connect(MarketSearchLayoutScrollView.Get(), request, options);
}

// A refresh updates the window and at most adds a message, even if nothing was found. A first
// search opens the window only if offers are left after filtering; otherwise it sets the item's
// count in the market's results to 0 and tells the player.
void VtUIWindowMarketSearch::ShowSearchProductWindow(int32_t itemId, const List<UserMarketSale>& sales,
                                                     const Profiles& profiles, bool isRefresh) {
    if (!DBC_ItemData::GetData(itemId, true)) return;
    // Set before the list is filled, because the callback for further pages sends it along.
    isFiltered = isRefresh;
    SetMarketSearchList(itemId, GetOffers(sales, profiles), sales.size());
    if (isRefresh) {
        // This tests what was received, while the branch for a first search tests the rows left
        // after filtering. A refresh whose sales are all filtered out therefore gives no message
        // box, only the message in the window.
        if (sales.empty()) VtString::MsgBox(Ref_MessageBox::Market_SearchValue_Failed);
    } else if (offers.GetRows().empty()) {
        if (VtUIWindowMarket* main = VtUIMode::WindowMarketMain()) main->SetCountSearchSlotByItemId(itemId, 0);
        VtString::MsgBoxOk(VtString::Get(Ref_GameString::Market_BuyList_NotInMarket));
    } else {
        ShowWindow();
    }
}

void VtUIWindowMarketSearch::ShowSearchProductWindow(const RES_MARKET_PRODUCT_DETAIL& res) {
    if (!DBC_ItemData::GetData(res.ItemId, true)) return;
    Offers found;
    for (const auto& [key, record] : res.UserProductDict) {
        const VtDBProfile* profile = res.UserProfileDict.Find(key);
        // Profiles and records are matched by key, and a record without a profile is dropped. With
        // a minimum of 10, an offer of 9 pieces is dropped and one of 10 stays.
        if (!profile || record.ItemCount < CDMarketSearch::Get()->CurrentMinSearchCount) continue;
        CDProfile seller;
        seller.SetByDB(*profile);
        found.push_back(std::make_shared<Offer>(CDMarketItem(record), seller.NickName(), seller.GetProfileUrlByIdx(1)));
    }
    // This answer comes without a page, and the 0 given as the number received is below the full
    // page of 10.
    SetMarketSearchList(res.ItemId, found, 0);
    ShowWindow();
}

void VtUIWindowMarketSearch::AddPage(const ListPage& page, const List<UserMarketSale>& sales,
                                     const Profiles& profiles) {
    std::vector<PagedList::Row> rows;
    for (const auto& offer : GetOffers(sales, profiles)) rows.push_back(ToRow(offer));
    // The paging gets the number of sales received, not of rows: if 3 of 10 sales are filtered
    // out, 7 rows are added but the page still counts as full.
    offers.AddPage(page, std::move(rows), sales.size());
    // The message about missing offers may have to go, if all sales of the earlier pages were
    // filtered out and this page brings the first row.
    CheckSalesCount();
}

void VtUIWindowMarketSearch::SetMarketSearchList(int32_t itemId, const Offers& found, size_t received) {
    ItemId = itemId;
    std::vector<PagedList::Row> rows;
    for (const auto& offer : found) rows.push_back(ToRow(offer));
    // The restart comes first, so that the new rows begin a list of their own and don't follow
    // those of the previous search.
    offers.Restart();
    offers.AddPage(offers.Expect(), std::move(rows), received);
    SetContext(CDMarketSearch::Get());
    // While the window is hidden, the rows are only stored. OnShowAfter draws them.
    if (IsShowState()) ShowOffers();
}

void VtUIWindowMarketSearch::ShowOffers() {
    CheckSalesCount();
    offers.Show(false);
    EventExecuteUpdateInfo();
}

// Fills the window here, so that it is also filled when the player returns from another UI mode.
void VtUIWindowMarketSearch::OnShowAfter() {
    VtUIWindow::OnShowAfter();
    MarketSale::Of(ItemId).ShowItem(m_BaseItemInfo.Get(), m_ObjectHandler.Get());
    SetMinSearchCountToggle();
    ShowOffers();
}

void VtUIWindowMarketSearch::OnHideBefore() {
    VtUIWindow::OnHideBefore();
    // If another mode covers the market, this window is only hidden and comes back later.
    const bool isClosed = VtUIMode::Current() == eVtUIMode::Market;
    if (!isClosed && VtUtil::IsExistModeNow({eVtUIMode::Market})) return;
    VtUIWindowMarketReady* registration = VtUIMode::WindowMarketReady();
    // The order of the conditions matters: the flag is cleared even when isClosed is false, so
    // that a visit which ended in another mode can't bring up the selling window later.
    if (registration && std::exchange(registration->IsMoveMarketSearch, false) && isClosed) Return_MarketReadyWindow();
}

void VtUIWindowMarketSearch::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    // Only the layout is cleared. The rows stay in offers, and OnShowAfter draws them again.
    if (MarketSearchLayoutScrollView) MarketSearchLayoutScrollView->ClearLayout();
}

// Takes the toggles and the pending number back to the applied one. If 10 is applied and the
// player picked 50 without refreshing, the next opening shows 10 again.
void VtUIWindowMarketSearch::SetMinSearchCountToggle() {
    const int32_t count = CDMarketSearch::Get()->CurrentMinSearchCount;
    for (VtUIMarketSearchCountHandler* handler : GetNode().GetAllBelow<VtUIMarketSearchCountHandler>(true))
        VtUtil::SetToggle(handler->Get<Toggle>(), handler->minSearchCount == count);
    // Sets the pending number directly too, so that it is right even if no toggle has this number.
    SetMinSearchCount(count);
}

void VtUIWindowMarketSearch::SetMinSearchCount(int32_t count) { CDMarketSearch::Get()->ModifiedMinSearchCount = count; }

void VtUIWindowMarketSearch::OnButton_RefreshSearch() {
    // The pending number must be applied before the answer comes, since offers are compared with
    // the current one.
    CDMarketSearch::Get()->ApplyMinSearchCount();
    VtTask::Request(VtRequest::_Market_Product_Detail(ItemId, true));
}

void VtUIWindowMarketSearch::OnButton_ShowItemInfo() {
    if (VtUIWindowItemInfo* info = VtUIMode::WindowItemInfo()) info->SetShowItemInfo({.Item_ID = ItemId});
}

// The message depends on the rows and the button on the number owned, so this has to run after a
// change to either of them.
void VtUIWindowMarketSearch::CheckSalesCount() {
    const int32_t owned = CountMine(ItemId, false, false, true);
    CDMarketSearch& context = *CDMarketSearch::Get();
    context.SetHaveItemCount(ItemTexts::GetShortCount(owned));
    context.SetIsRegistrationItem(owned > 0);
    context.SetIsShowSearchMessageWidget(offers.GetRows().empty());
}

void VtUIWindowMarketSearch::UpdateUIByItemChange() {
    if (ItemId != 0) CheckSalesCount();
}

void VtUIWindowMarketSearch::OnButton_Registration() {
    // If the player came here from the window for selling the item, closing this window returns there.
    const VtUIWindowMarketReady* registration = VtUIMode::WindowMarketReady();
    if (registration && registration->IsMoveMarketSearch) return CloseWindow();
    // The flag is set only if the selling window did open. Otherwise it would stay set, and the
    // next closing of that window would end a selection begun elsewhere.
    if (MoveMarketReadyWindow(false)) IsMoveMarketReady = true;
}

// Returns to the window for selling the item, with the count and the price that the player had chosen there.
bool VtUIWindowMarketSearch::Return_MarketReadyWindow() {
    // Both values are read before the move, because opening the selling window resets them in the
    // shared form. A choice of 5 pieces at 300 would otherwise come back as 1 piece at the
    // starting price.
    const int32_t count = CDMarketReady::Get()->CountValue(), price = CDMarketReady::Get()->PriceValue();
    if (!MoveMarketReadyWindow(true)) return false;
    // The window can be used without a test, because MoveMarketReadyWindow returns true only if it
    // exists.
    VtUIMode::WindowMarketReady()->Choose(count, price);
    return true;
}

bool VtUIWindowMarketSearch::MoveMarketReadyWindow(bool isSellItem) {
    const CDUser* player = CDUser::Mine();
    const Row<DBC_ItemData> item = DBC_ItemData::GetData(ItemId, true);
    VtUIWindowMarketSelect* selection = VtUIMode::WindowMarketSelect();
    VtUIWindowMarketReady* registration = VtUIMode::WindowMarketReady();
    if (!player || !item || !selection || !registration) return false;

    std::shared_ptr<CDInventoryItem> entry;
    if (item->IsUnique) {
        // Takes the first piece that isn't equipped. If all are, the entry stays null and the move
        // fails below.
        for (const CDInventory::Unique& piece : player->Inventory->GetUniqItemByItemID(ItemId))
            if (!entry && !piece->IsEquipItem()) entry = piece;
        // If the player returns to the selling window, the piece chosen there stays the same.
        if (entry && isSellItem) entry = CDMarketReady::Get()->CurrentInventoryItem;
    } else if (const int32_t owned = player->Inventory->GetMyStackItemCount(ItemId); owned > 0) {
        // Items that stack get a new entry with the whole number owned, from which the selling
        // window sets the limit of its slider.
        entry = std::make_shared<CDInventoryItem>();
        entry->Item_ID = ItemId;
        entry->SetItem_Count(owned);
    }
    // Both failures switch off the button for selling. The entry then tells them apart: if there
    // is one, the stall is full, and if not, the player has nothing to sell.
    if (!entry || CDMarket::Get()->GetEmptyMyMarketSlot() == 0) {
        CDMarketSearch::Get()->SetIsRegistrationItem(false);
        VtString::MsgBox(entry ? Ref_MessageBox::Market_Full_Failed : Ref_MessageBox::Market_SellList_Failed);
        return false;
    }
    // The batch is a local that lives until the return, so both windows open within it.
    const VtUIBatch batch("MarketReady", {eVtUIMode::Market_Select}, true);
    selection->ShowMarketSelectWindow(isSellItem);
    registration->ShowMarketReadyWindow(entry);
    return true;
}

// Only an offer with a userMarketSale is matched, as the seller's ID is read from there; other
// rows stay. The popup is told first, whether or not the list has a row of this seller.
void VtUIWindowMarketSearch::RemoveSeller(const Text& playerId) {
    if (VtUIWindowMarketSearchDetail* popup = VtUIMode::WindowMarketSearchDetail().IfShown()) popup->CloseFor(playerId);
    const auto isTheirs = [&](const Offer& offer) {
        return offer.userMarketSale && offer.userMarketSale->sellerId == playerId;
    };
    if (offers.RemoveIf<Offer>(isTheirs) > 0) CheckSalesCount();
}

// The ID is the one that ToRow gave the row. The item's count in the market's results goes down
// only if a row was really removed, so a second call with the same ID doesn't lower it twice.
void VtUIWindowMarketSearch::RemoveOffer(const std::string& id) {
    VtUIWindowMarket* found = offers.Remove(id) ? VtUIMode::WindowMarketMain().Get() : nullptr;
    if (found) found->TakeFromSearchCount(ItemId);
    CheckSalesCount();
    EventExecuteUpdateInfo();
}
