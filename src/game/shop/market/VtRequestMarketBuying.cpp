/*
 * Loads other players' offers, buys them and brings the windows, the wallet and the inventory up
 * to date. The routines at the end send the requests, and the handlers above them take the
 * replies. The live service and the developer mode reply with different types, so they have
 * separate handlers, which share steps such as ShowSearchResults, CompareOffers and
 * CountForCaptcha. A live purchase is settled in its handler but announced by its routine, and a
 * shared Purchase carries the outcome from one to the other. In the developer mode, the handler
 * does both.
 */
#include "data/text/VtString.h"
#include "game/analytics/TallyPlayManager.h"
#include "game/hud/RewardFlight.h"
#include "game/items/ItemsChanged.h"
#include "game/platform/VtPlatformMgr.h"
#include "game/player/Wallets.h"
#include "game/server/IsLive.h"
#include "game/server/OnSuccess.h"
#include "game/shop/market/CDCaptcha.h"
#include "game/shop/market/CDMarket.h"
#include "game/shop/market/MarketSteps.h"
#include "game/shop/market/VtRequestMarket.h"
#include "game/shop/market/VtUIWindowMarket.h"
#include "game/shop/market/VtUIWindowMarketFriend.h"
#include "game/shop/market/VtUIWindowMarketReady.h"
#include "game/shop/market/VtUIWindowMarketSearch.h"
#include "game/shop/market/VtUIWindowMarketSearchDetail.h"
#include "game/social/friends/VtUtilFriend.h"
#include "game/social/visit/CDFriendHome.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/eMarketItemState.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/eVtWindowType.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Ref_RewardType.h"
#include "generated/net/items.h"
#include "generated/net/localitems.h"
#include "generated/net/packets.h"
#include "generated/net/player.h"
#include "generated/net/profile.h"
#include "net/EtcDataFormat.h"
#include "net/VtNetworkEtcData.h"
#include "ui/window/VtUIMode.h"

using namespace MarketSteps;

namespace {

enum class eMarketPurchaseResult : int32_t { Fail, SuccessToPost, SuccessToInven };

// The outcome of a purchase. The reply's handler fills it in, and then the request's routine tells the player.
struct Purchase {
    eMarketPurchaseResult MarketPurchaseResult = eMarketPurchaseResult::Fail;
    Row<DBC_ItemData> item = nullptr;
    RewardFlight gains = {};
};

// Takes the live list of summaries as well as the developer mode's ProductItemIdDict. If the
// window is missing, only the state in CDMarket changes.
template <class Counts>
void ShowSearchResults(const Counts& counts) {
    CDMarket::Get()->SetSearchInfo(eSearchInfoState::SearchSuccess);
    if (VtUIWindowMarket* window = VtUIMode::WindowMarketMain()) {
        window->SetMarketSearchList(counts);
        window->SettingPurchaseScrollView();
    }
}

void OnRes_SearchSaleSummary_Nimbo(CDUser&, const SearchSaleSummaryRes& res, const List<int32_t>& itemIds) {
    List<SaleSummaryInfo> summaries = res.summarys;
    // Adds an entry with just the id for an item without a summary, so that the window gets it,
    // too. If 5, 7 and 9 were asked for and only 7 came back, the list is 7, 5, 9. An id asked for
    // twice is added once, because the count sees the entries already added.
    for (const int32_t itemId : itemIds)
        if (std::ranges::count(summaries, itemId, &SaleSummaryInfo::itemId) == 0)
            summaries.push_back({.itemId = itemId});
    ShowSearchResults(summaries);
}

void Res_MarketProductList(CDUser&, const RES_MARKET_PRODUCT_LIST& res) { ShowSearchResults(res.ProductItemIdDict); }

void OnRes_GetSalesByItemId_Nimbo(CDUser&, const GetSalesByItemIdRes& res, int32_t itemId, bool isRefresh) {
    if (VtUIWindowMarketSearch* window = VtUIMode::WindowMarketSearch())
        window->ShowSearchProductWindow(itemId, res.sales, res.salesProfileInfo, isRefresh);
}

void OnRes_GetSalesByItemId_NextPage(CDUser&, const GetSalesByItemIdRes& res, ListPage page) {
    if (VtUIWindowMarketSearch* window = VtUIMode::WindowMarketSearch())
        window->AddPage(page, res.sales, res.salesProfileInfo);
}

GetSalesByItemIdReq MakeSearch(int32_t itemId, bool isFiltered) {
    GetSalesByItemIdReq req;
    req.itemId = itemId;
    if (isFiltered) req.itemCount = CDMarketSearch::Get()->CurrentMinSearchCount;
    return req;
}

// Shows other players' offers in place of the window for selling an item.
void CompareOffers(bool hasOffers, const std::function<void()>& show) {
    VtUIWindowMarketSearch* list = VtUIMode::WindowMarketSearch();
    VtUIWindowMarketReady* registration = VtUIMode::WindowMarketReady();
    // The switch needs both windows: one to show the offers and one to come back to.
    if (!list || !registration) return;
    if (!hasOffers) {
        VtString::MsgBox(Ref_MessageBox::Market_Search_Failed);
        return CDMarketReady::Get()->SetIsMarketSearchItem(false);
    }
    list->IsMoveMarketReady = false;
    registration->IsMoveMarketSearch = true;  // reopens `registration` when `list` closes
    // The batch lives until the function returns, so it spans both the closing of the form and the
    // showing of the list.
    const VtUIBatch batch("MarketSearchDirect", {eVtUIMode::Market, eVtUIMode::Market_Select}, true);
    EndSelection();
    show();
}

void OnRes_GetSalesByItemId_Direct_Nimbo(CDUser& player, const GetSalesByItemIdRes& res, int32_t itemId) {
    // Asks GetOffers instead of counting res.sales, so a reply from which GetOffers takes no offer
    // counts as a failed search. The lambda may capture by reference, because CompareOffers calls
    // it before returning.
    CompareOffers(!VtUIWindowMarketSearch::GetOffers(res.sales, res.salesProfileInfo).empty(),
                  [&] { OnRes_GetSalesByItemId_Nimbo(player, res, itemId, false); });
}

void Res_MarketProductDetail(CDUser&, const RES_MARKET_PRODUCT_DETAIL& res) {
    if (VtUIWindowMarketSearch* window = VtUIMode::WindowMarketSearch()) window->ShowSearchProductWindow(res);
}

void Res_MarketProductDetail_Direct(CDUser& player, const RES_MARKET_PRODUCT_DETAIL& res) {
    CompareOffers(!res.UserProductDict.empty(), [&] { Res_MarketProductDetail(player, res); });
}

// The request sets no minimum count, so isRefresh makes no difference in the developer mode.
Routine RequestLocalOffers(int32_t itemId, void (*show)(CDUser&, const RES_MARKET_PRODUCT_DETAIL&)) {
    REQ_MARKET_PRODUCT_DETAIL req;
    req.ItemId = itemId;
    co_await VtNetwork::Request(req, VtRequest::OnSuccessOrOffline(show));
}

eCommonResponse OnRes_ProductDetail_Nimbo(Ref_CmdResult cmdResult, const GetProfileRes& res,
                                          const UserMarketSale& sale) {
    // A seller who has left gets a message of its own here. Other failures, and a success without
    // a profile, go on as NextExecute.
    if (cmdResult == Ref_CmdResult::LEAVED_PLAYER) {
        VtString::MsgBox(Ref_MessageBox::User_Profile_Cannot_Open);
        return eCommonResponse::PassThrough;
    }
    if (cmdResult != Ref_CmdResult::SUCCESS || !res.profile) return eCommonResponse::NextExecute;
    if (VtUIWindowMarketSearchDetail* popup = VtUIMode::WindowMarketSearchDetail())
        popup->ShowMarketSearchDetailWindow(res.profile->nickname, res.profile->profileUrl, sale);
    return eCommonResponse::PassThrough;
}

void ShowFriendStand() {
    if (VtUIWindowMarketFriend* window = VtUIMode::WindowMarketFriend().IfShown()) window->SetMarketFriendList();
    CDMarket::Get()->CheckChangeAnimObject(nullptr);
}

// Removes an offer from the windows after this player or somebody else has bought it.
void RemoveOffer(const BuySaleRes& res, const std::string& requestedId) {
    // The reply may come without the sale. Then the id from the request names the offer.
    const std::string saleId = res.sale ? res.sale->saleId : Text(requestedId);
    CloseWindow(eVtWindowType::popup_Market_Sale_Info);
    if (VtUIWindowMarketSearch* list = VtUIMode::WindowMarketSearch().IfShown()) list->UpdateByNimboPurchase(saleId);
    // If the offer was on the stand of the friend whom the player is visiting, updates this stand, too.
    CDFriendHome* host = VtUIWindowMarketFriend::GetHost();
    // Stops here if nobody is being visited or the friend has no such offer.
    if (!host || std::ranges::count(host->NimboFriendSales, saleId, &UserMarketSale::saleId) == 0) return;
    if (res.sale)
        host->UpdateBuySale(*res.sale);
    else
        host->UpdateBuySaleById(saleId);
    ShowFriendStand();
}

Purchase TakePurchase(CDUser& player, const BuySaleRes& res, const std::string& saleId) {
    RewardFlight gains;
    if (res.sale)
        gains.Add({.rewardType = Ref_RewardType::ITEM, .itemid = res.sale->itemId, .itemAmount = res.sale->itemCount});
    const UserMoney change = SetWallet(player, res.money);
    if (res.money && res.sale) {
        TallyPlayManager& tally = TallyPlayManager::Instance();
        tally.TPStashMarket_MarketBuy_UseCurrency(change, res.sale->sellerId);
        tally.TPStashMarket_MarketBuy_GetItem(res.sale->itemId, res.sale->itemCount, res.sale->sellerId);
    }
    AddItems(player, res.addedStackItem, res.addedDressroomItem);
    RemoveOffer(res, saleId);
    CDMarket::Get()->SetTodayMarketPurchaseCount(res.userMarketUseLimitCount, false);
    player.LateUpdateInfo();
    VtUtil::UpdateUIByChange();

    // A mailed purchase returns without item and gains: Announce then shows the mailbox message
    // and starts no flight.
    if (res.sendPost) return {eMarketPurchaseResult::SuccessToPost};
    const Row<DBC_ItemData> item = res.sale ? DBC_ItemData::GetData(res.sale->itemId, true) : nullptr;
    return item ? Purchase{eMarketPurchaseResult::SuccessToInven, item, std::move(gains)} : Purchase();
}

// Fills `purchase` only on success. In the other cases it keeps its default, Fail. PassThrough is
// returned when the result has been dealt with here, NextExecute when not.
eCommonResponse OnRes_BuySale_Nimbo(Ref_CmdResult cmdResult, const BuySaleRes& res, const std::string& saleId,
                                    const std::shared_ptr<Purchase>& purchase) {
    CDUser* player = CDUser::Mine();
    if (cmdResult == Ref_CmdResult::SUCCESS && player) {
        *purchase = TakePurchase(*player, res, saleId);
    } else if (cmdResult == Ref_CmdResult::SOCIAL_ALREADY_COMPLETE_SALE && player) {
        // Somebody else was faster. The offer is removed as after a purchase, but the wallet and
        // the inventory stay as they are.
        RemoveOffer(res, saleId);
        player->LateUpdateInfo();
        VtString::MsgBox(Ref_MessageBox::Market_Buy_Failed_Sold_Out);
    } else if (cmdResult == Ref_CmdResult::MARKET_DRESSROOM_IS_FULL) {
        OfferDressRoomSlots();
    } else if (!VtRequest::TellIfTooEarlyToPay(cmdResult)) {
        return eCommonResponse::NextExecute;
    }
    return eCommonResponse::PassThrough;
}

void Announce(Purchase purchase) {
    if (purchase.MarketPurchaseResult == eMarketPurchaseResult::SuccessToPost) {
        VtString::MsgBox(Ref_MessageBox::Store_Failed_SendTo_Mailbox);
    } else if (purchase.item) {
        VtString::MsgBox(Ref_MessageBox::Shop_Buy_Inven_Success, {}, purchase.item->GetName());
        if (const VtUIWindowMarketSearch* list = VtUIMode::WindowMarketSearch())
            purchase.gains.Fly(list->GetNode().GetPosition());
    }
}

// Counts the purchases since the last captcha. A captcha restarts the count, even if the purchase failed.
void CountForCaptcha(bool isBought) {
    CDCaptcha& captcha = *CDCaptcha::Get();
    // The purchase right after a captcha isn't counted itself: it calls ResetPassed and not
    // PassCaptcha. A failed purchase without a captcha changes nothing.
    if (captcha.IsCheckCaptcha())
        captcha.ResetPassed();
    else if (isBought)
        captcha.PassCaptcha();
}

void Res_MarketPurchase(CDUser& player, const RES_MARKET_PURCHASE& res) {
    CloseWindow(eVtWindowType::popup_Market_Sale_Info);
    // The offer leaves the list whether this player bought it or came too late, as it is gone in
    // both cases.
    if (VtUIWindowMarketSearch* list = VtUIMode::WindowMarketSearch().IfShown())
        list->UpdateByPurchase(res.Remove_MarketUniqueKey);
    // Any state but IsAlreadySell counts as bought.
    const bool isBought = res.MarketItemState != eMarketItemState::IsAlreadySell;
    if (isBought) {
        player.UpdateByMarketPurchase(res);
        VtUtil::UpdateUIByChange();
        const bool isMailed = res.InventoryModifiedInfo && res.InventoryModifiedInfo->IsAddPost;
        // The gains are left out and stay empty, so only the live service adds rewards to the
        // flight.
        Announce({isMailed ? eMarketPurchaseResult::SuccessToPost : eMarketPurchaseResult::SuccessToInven,
                  DBC_ItemData::GetData(res.PurchaseItemId, false)});
    } else {
        VtString::MsgBox(Ref_MessageBox::Market_Buy_Failed_Sold_Out);
    }
    CountForCaptcha(isBought);
    // The developer mode keeps the friend's stand in Market, while RemoveOffer works on
    // NimboFriendSales.
    if (const CDFriendHome* host = VtUIWindowMarketFriend::GetHost(); host && host->Market) {
        host->Market->PurchaseMarketItem(res.Remove_MarketUniqueKey);
        ShowFriendStand();
    }
}

void OnRes_DailyReset_MarketPurchaseCount(CDUser&, const GetUserMarketUseLimitCountRes& res) {
    CDMarket::Get()->SetTodayMarketPurchaseCount(res.userMarketUseLimitCount, true);
}

}  // namespace

Routine VtRequest::_Market_Product_List(List<int32_t> itemIds, std::string keyword) {
    // The lock lasts as long as this object, so it also covers the saving of the keyword below.
    PacketWait wait(eVtLock::CheckOnce);
    if (!IsLive()) {
        REQ_MARKET_PRODUCT_LIST req;
        req.ProductItemIdList = itemIds;
        co_await VtNetwork::Request(req, OnSuccessOrOffline(Res_MarketProductList));
        co_return;
    }
    SearchSaleSummaryReq req;
    req.itemIds = itemIds;
    const auto request = VtNetwork::RequestNimbo(req, OnSuccess(OnRes_SearchSaleSummary_Nimbo, itemIds));
    co_await request;
    // Only a successful search adds a keyword, and the words are saved only if AddKeyword returns
    // true. The request carries the whole list, not just the new word.
    if (request.IsSuccess() && CDMarket::Get()->AddKeyword(keyword))
        co_await VtNetworkEtcData::RequestSetEtcData(eEtcDataType::MarketKeyword, VtNetwork::m_userID,
                                                     EtcDataFormat::WriteWords(CDMarket::Get()->MarketKeywordList));
}

Routine VtRequest::_Market_Product_Detail(int32_t itemId, bool isRefresh) {
    PacketWait wait(eVtLock::CheckOnce);
    if (IsLive())
        co_await VtNetwork::RequestNimbo(MakeSearch(itemId, isRefresh),
                                         OnSuccess(OnRes_GetSalesByItemId_Nimbo, itemId, isRefresh));
    else
        co_await RequestLocalOffers(itemId, Res_MarketProductDetail);
}

Routine VtRequest::_Market_Product_NextPage(int32_t itemId, ListPage page, bool isRefresh) {
    PacketWait wait(eVtLock::CheckOnce);
    // Uses the same filter as the first page if isRefresh is the same, so that the offset counts
    // through the same offers.
    GetSalesByItemIdReq req = MakeSearch(itemId, isRefresh);
    req.offset = page.Offset();
    co_await VtNetwork::RequestNimbo(req, OnSuccess(OnRes_GetSalesByItemId_NextPage, page));
}

Routine VtRequest::_Market_Product_Detail_Direct(int32_t itemId) {
    PacketWait wait(eVtLock::CheckOnce);
    // The search is unfiltered, so that "no offers" doesn't just mean that they are all smaller
    // than CurrentMinSearchCount.
    if (IsLive())
        co_await VtNetwork::RequestNimbo(MakeSearch(itemId, false),
                                         OnSuccess(OnRes_GetSalesByItemId_Direct_Nimbo, itemId));
    else
        co_await RequestLocalOffers(itemId, Res_MarketProductDetail_Direct);
}

Routine VtRequest::_Nimbo_Market_ProductDetail(UserMarketSale sale) {
    PacketWait wait(eVtLock::CheckOnce);
    // If this returns false, no request is sent and the popup doesn't open.
    if (!VtUtil::MayOpenProfile(sale.sellerId)) co_return;
    GetProfileReq req;
    req.targetPlayerId = sale.sellerId;
    // The sale travels with the handler, as GetProfileRes is used only for the nickname and the
    // profileUrl.
    co_await VtNetwork::RequestNimbo(req, {OnRes_ProductDetail_Nimbo, sale});
}

Routine VtRequest::_Nimbo_Market_Purchase(std::string saleId) {
    PacketWait wait(eVtLock::CheckOnce);
    BuySaleReq req;
    req.saleId = saleId;
    // Shared with the handler, which runs while this routine waits for the reply. It must start as
    // Fail, since that is what a reply without a purchase leaves behind.
    const auto purchase = std::make_shared<Purchase>();
    co_await VtNetwork::RequestNimbo(req, {OnRes_BuySale_Nimbo, saleId, purchase});
    const bool isBought = purchase->MarketPurchaseResult != eMarketPurchaseResult::Fail;
    if (isBought) {
        // `wait` is still alive, so the lock also lasts through the delay.
        co_await Seconds(VtPlatformMgr::Option().MarketSuccessDelay);
        Announce(std::move(*purchase));
    }
    // Uses the saved result, because *purchase may have been moved from.
    CountForCaptcha(isBought);
}

Routine VtRequest::_Market_Purchase(std::string sellerId, int64_t marketUniqueKey) {
    PacketWait wait(eVtLock::CheckOnce);
    REQ_MARKET_PURCHASE req;
    req.MarketUserID = sellerId;
    req.MarketUniqueKey = marketUniqueKey;
    // The handler also announces the purchase and counts it, so nothing is left to do after the
    // reply.
    co_await VtNetwork::Request(req, OnSuccessOrOffline(Res_MarketPurchase));
}

// A timer, not the player, starts this request. So the request doesn't lock the screen.
Routine VtRequest::_DailyReset_MarketPurchaseCount() {
    if (IsLive())
        co_await VtNetwork::RequestNimbo(GetUserMarketUseLimitCountReq(),
                                         OnSuccess(OnRes_DailyReset_MarketPurchaseCount));
}
