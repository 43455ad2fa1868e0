/*
 * Runs the player's own stall: puts items up for sale, takes them back, collects the gold and buys
 * slots. The routines at the end send the requests, and the handlers above them book the replies
 * into CDMarket, the profile and the inventory before they refresh the windows. Live sales are
 * found by saleId and those of the developer mode by MarketUniqueKey, so these steps have a
 * handler for either mode. The two meet in helpers such as ReturnToStall, ShowCollected and
 * ShowNewSlots.
 */
#include "core/diagnostics/VtUtilCrash.h"
#include "game/analytics/TallyPlayManager.h"
#include "game/hud/RewardFlight.h"
#include "game/items/CDInventory.h"
#include "game/items/ItemsChanged.h"
#include "game/player/CDProfile.h"
#include "game/player/Saturate.h"
#include "game/player/Wallets.h"
#include "game/server/IsLive.h"
#include "game/server/OnSuccess.h"
#include "game/shop/market/CDMarket.h"
#include "game/shop/market/MarketSteps.h"
#include "game/shop/market/RecentPrice.h"
#include "game/shop/market/VtRequestMarket.h"
#include "game/shop/market/VtUIWindowMarket.h"
#include "game/shop/market/VtUIWindowMarketReady.h"
#include "game/shop/VtUtilPrice.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/eEtcDataType.h"
#include "generated/enums/eMarketItemState.h"
#include "generated/enums/eVtWindowType.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Ref_PriceType.h"
#include "generated/net/items.h"
#include "generated/net/localitems.h"
#include "generated/net/packets.h"
#include "generated/net/player.h"
#include "net/VtUtilMoney.h"
#include "ui/window/VtUIMode.h"

using namespace MarketSteps;

namespace {

// Refreshes the player's stall if the market's window is open.
void ShowStall() {
    if (VtUIWindowMarket* window = VtUIMode::WindowMarketMain().IfShown()) window->ShowMarketWindow();
}

// Shared by the loading of the stall and the news request, which differ only in what they show
// afterwards.
void TakeSales(const GetMySalesRes& res) {
    CDMarket& market = *CDMarket::Get();
    market.SetNimboMySales(res.sales);
    market.SetMyMarketSlotInfo(res.userMarketId);
    market.SetMarketBuyerProfileInfo(res.salesProfileInfo);
}

void OnRes_GetMySales_Nimbo(CDUser&, const GetMySalesRes& res) {
    TakeSales(res);
    ShowStall();
}

void OnRes_GetMySalesNews_Nimbo(CDUser&, const GetMySalesRes& res) {
    TakeSales(res);
    VtUIWindowMarket::ShowSalesNews();
}

void Res_MarketMyList(CDUser&, const RES_MARKET_MY_LIST& res) {
    if (res.dbMarket) CDMarket::Get()->SetMyMarketInfo(*res.dbMarket);
    ShowStall();
}

void ReturnToStall() {
    // Set before EndSelection closes the form, so that the flag is already in place when the
    // windows change.
    if (VtUIWindowMarket* window = VtUIMode::WindowMarketMain()) window->IsOpenMarket = true;
    EndSelection();
    VtUtil::UpdateUIByChange();
}

eCommonResponse OnRes_RegisterSale_Nimbo(Ref_CmdResult cmdResult, const RegisterSaleRes& res,
                                         const RegisterSaleReq& req) {
    if (cmdResult == Ref_CmdResult::NOT_ENOUGH_ITEM)
        VtUtil::Crash_Exception("RegisterSaleRes Fail. Ref_CmdResult.NOT_ENOUGH_ITEM");
    CDUser* player = CDUser::Mine();
    // A success without a player or without the sale is treated like a failure, because the rest
    // needs both.
    if (cmdResult != Ref_CmdResult::SUCCESS || !player || !res.sale) return eCommonResponse::NextExecute;
    const UserMarketSale& sale = *res.sale;
    // The request's dressroomItemId is 0 for stackable items. Those are taken off by item and
    // count: 5 units put up for sale lower the stack by 5. A unique item is removed by its own id.
    if (req.dressroomItemId != 0)
        player->Inventory->UpateRemoveUniqueItems({req.dressroomItemId});
    else
        player->Inventory->UpateRemoveStackItems({{req.itemId, sale.itemCount}});
    TallyPlayManager::Instance().TPStashMarket_MarketSale_DismissItem(sale.itemId, sale.itemCount);
    CDMarket::Get()->AddNimboMarketSale(sale);
    ReturnToStall();
    VtUtil::SaveEtcCurrentPrice(eEtcDataType::MarketKeyword, sale.itemId, SaturateToInt32(sale.itemPrice));
    return eCommonResponse::PassThrough;
}

void Res_MarketSignUp(CDUser& player, const RES_MARKET_SIGNUP& res) {
    player.UpdateByMarketSignUp(res);
    if (res.AddMarketItem) CDMarket::Get()->AddMarketItem(*res.AddMarketItem);
    ReturnToStall();
}

void TakeBack(CDUser& player, const CancelMySaleRes& res, const std::string& saleId) {
    // Taking an offer back can change the money, so the difference is tallied like a purchase,
    // with the player's own id as the seller.
    const UserMoney change = SetWallet(player, res.money);
    AddItems(player, res.addedStackItem, res.addedDressroomItem);

    TallyPlayManager& tally = TallyPlayManager::Instance();
    const std::string myId = player.Profile->UserID();
    tally.TPStashMarket_MarketBuy_UseCurrency(change, myId);
    // The reply doesn't tell how many items the player gets back, but the record of the sale does.
    if (const UserMarketSale* sale = CDMarket::Get()->FindNimboMarketSale(saleId))
        tally.TPStashMarket_MarketBuy_GetItem(sale->itemId, sale->itemCount, myId);

    // Must follow the lookup above, as no record with the item and the count is left afterwards.
    CDMarket::Get()->RemoveNimboMarketSale(saleId);
    CloseWindow(eVtWindowType::Market_Info);
    ShowStall();
    if (res.sendPost) VtString::MsgBox(Ref_MessageBox::Store_Failed_SendTo_Mailbox);
    player.LateUpdateInfo();
    VtUtil::UpdateUIByChange();
}

// For SOCIAL_ALREADY_COMPLETE_SALE, this only closes the popup; _Nimbo_Market_Cancel then reloads
// the sales and tells the player. Results that aren't listed, and a success without a player, go
// on as NextExecute.
eCommonResponse OnRes_CancelMysale_Nimbo(Ref_CmdResult cmdResult, const CancelMySaleRes& res,
                                         const std::string& saleId) {
    if (cmdResult == Ref_CmdResult::SUCCESS && CDUser::Mine())
        TakeBack(*CDUser::Mine(), res, saleId);
    else if (cmdResult == Ref_CmdResult::NOT_ENOUGH_PRICE)
        VtUtil::ShowNotEnoughValueMsgBox(Ref_PriceType::GOLD);
    else if (cmdResult == Ref_CmdResult::MARKET_DRESSROOM_IS_FULL)
        OfferDressRoomSlots();
    else if (cmdResult == Ref_CmdResult::SOCIAL_ALREADY_COMPLETE_SALE)
        CloseWindow(eVtWindowType::Market_Info);
    else
        return eCommonResponse::NextExecute;
    return eCommonResponse::PassThrough;
}

void Res_MarketCancel(CDUser& player, const RES_MARKET_CANCEL& res) {
    // If a buyer was faster, the item isn't removed but recorded as bought, so that its gold can
    // still be collected. UpdateByMarketCancel is left out then, as the player gets nothing back.
    if (res.MarketItemState == eMarketItemState::IsAlreadySell) {
        CDMarket::Get()->PurchaseMarketItem(res.Remove_MarketUniqueKey);
        VtString::MsgBox(Ref_MessageBox::Market_AlreadySoldout);
    } else {
        player.UpdateByMarketCancel(res);
        CDMarket::Get()->RemoveMarketItem(res.Remove_MarketUniqueKey);
    }
    CloseWindow(eVtWindowType::Market_Info);
    ShowStall();
    if (res.InventoryModifiedInfo && res.InventoryModifiedInfo->IsAddPost)
        VtString::MsgBox(Ref_MessageBox::Store_Failed_SendTo_Mailbox);
}

void ShowCollected(CDUser& player, RewardFlight proceeds) {
    // Only the flight needs the window. The remaining steps run without it, as the callers have
    // already booked the gold.
    if (const VtUIWindowMarket* window = VtUIMode::WindowMarketMain()) proceeds.Fly(window->RewardGoldPosition);
    CDMarket::Get()->CheckChangeAnimObject(nullptr);
    ShowStall();
    player.LateUpdateInfo();
}

void OnRes_CompleteSale_Nimbo(CDUser& player, const CompleteSaleRes& res, std::string saleId) {
    RewardFlight proceeds;
    // Must come before SetWallet: afterwards the profile holds the new amounts, and the gain can't
    // be told from it.
    proceeds.Add(player.Profile->GetAdjustValue(res.money));
    const UserMoney change = SetWallet(player, res.money);
    // The reply may lack the sale. Then the id from the request is used, and the buyer is tallied
    // as an empty text.
    CDMarket::Get()->RemoveNimboMarketSale(res.sale ? res.sale->saleId : Text(saleId));
    TallyPlayManager::Instance().TPStashMarket_MarketSale_GetCurrency(change, res.sale ? res.sale->buyerId : Text());
    ShowCollected(player, std::move(proceeds));
    VtString::MsgBox(Ref_MessageBox::Market_SellingGold_Receipt);
}

void Res_MarketReceiveReward(CDUser& player, const RES_MARKET_RECEIVE_REWARD& res) {
    RewardFlight proceeds;
    // As in the live handler, the gain is taken before SetByDB changes the profile.
    if (res.Profile) proceeds.Add(player.Profile->GetAdjustValue(*res.Profile));
    player.Profile->SetByDB(res.Profile);
    CDMarket::Get()->RemoveMarketItem(res.Remove_MarketUniqueKey);
    ShowCollected(player, std::move(proceeds));
}

void ShowNewSlots(int32_t marketExpandId) {
    // Comes first, so that the new slots are in CDMarket when the window builds its list.
    CDMarket::Get()->SetMyMarketSlotInfo(marketExpandId);
    if (VtUIWindowMarket* window = VtUIMode::WindowMarketMain().IfShown()) {
        window->SetMarketMyList();
        window->UpdateLayoutScrollView(false);
    }
    CloseWindow(eVtWindowType::invenroty_popup_expand);
}

void OnRes_ExpandSaleTable_Nimbo(CDUser& player, const ExpandSaleTableRes& res) {
    player.Profile->SetByDB(res.money);
    ShowNewSlots(res.userMarketId);
    TallyPlayManager::Instance().TPStashMarket_ExpandSlot(res.userMarketId);
}

void Res_MarketOpenSlot(CDUser& player, const RES_MARKET_OPEN_SLOT& res) {
    player.Profile->SetByDB(res.Profile);
    ShowNewSlots(res.NextMarketExpandId);
}

}  // namespace

Routine VtRequest::_Get_Market_MyList() {
    PacketWait wait(eVtLock::CheckOnce);
    if (IsLive())
        co_await VtNetwork::RequestNimbo(GetMySalesReq(), OnSuccess(OnRes_GetMySales_Nimbo));
    else
        co_await VtNetwork::Request(REQ_MARKET_MY_LIST(), OnSuccessOrOffline(Res_MarketMyList));
}

Routine VtRequest::_Get_Market_News() {
    // There is no PacketWait, so the screen isn't locked in the meantime.
    co_await VtNetwork::RequestNimbo(GetMySalesReq(), OnSuccess(OnRes_GetMySalesNews_Nimbo));
}

Routine VtRequest::_Market_SignUp(int32_t itemId, int32_t count, int32_t unitPrice, int64_t uniqueKey,
                                  int32_t skinColorIdA, int32_t skinColorIdB) {
    PacketWait wait(eVtLock::CheckOnce);
    if (IsLive()) {
        const Row<DBC_ItemData> item = DBC_ItemData::GetData(itemId, true);
        RegisterSaleReq req;
        req.itemId = itemId;
        req.itemCount = count;
        req.itemPrice = unitPrice;
        // Only unique items send their key. 0 marks a stackable item, and OnRes_RegisterSale_Nimbo
        // relies on this to choose what to remove. An unknown item also gets 0.
        req.dressroomItemId = item && item->IsUnique ? uniqueKey : 0;
        co_await VtNetwork::RequestNimbo(req, {OnRes_RegisterSale_Nimbo, req});
    } else {
        REQ_MARKET_SIGNUP req;
        req.ItemId = itemId;
        req.ItemCount = count;
        req.RewardUnitValue = unitPrice;
        req.ItemUniqueKey = uniqueKey;
        req.SkinColorIdA = skinColorIdA;
        req.SkinColorIdB = skinColorIdB;
        co_await VtNetwork::Request(req, OnSuccessOrOffline(Res_MarketSignUp));
    }
}

Routine VtRequest::_Get_RecentMarketSaleSummary(int32_t itemId) {
    // Looks the form up again when the price arrives, as it may have been closed by then. The
    // lambda captures nothing, so that it converts to the plain function pointer that
    // AskForRecentPrice expects. This function is no coroutine itself, and just returns that
    // routine.
    const auto show = [](int32_t price) {
        if (VtUIWindowMarketReady* form = VtUIMode::WindowMarketReady()) form->ShowRecentSalePrice(price);
    };
    return AskForRecentPrice<GetRecentMarketSaleSummaryReq>(itemId, show, VtUIMode::WindowMarketReady(),
                                                            &VtUIWindowMarketReady::RequestRecentMarketSaleSummary);
}

Routine VtRequest::_Nimbo_Market_Cancel(std::string saleId) {
    PacketWait wait(eVtLock::CheckOnce);
    CancelMySaleReq req;
    req.saleId = saleId;
    const auto request = VtNetwork::RequestNimbo(req, {OnRes_CancelMysale_Nimbo, saleId});
    co_await request;
    // The handler has dealt with the other results. Here somebody bought the item first, so the
    // sales are loaded again to show it as sold, and only then comes the message.
    if (request.GetResult() != Ref_CmdResult::SOCIAL_ALREADY_COMPLETE_SALE) co_return;
    co_await VtNetwork::RequestNimbo(GetMySalesReq(), OnSuccess(OnRes_GetMySales_Nimbo));
    VtString::MsgBox(Ref_MessageBox::Market_AlreadySoldout);
}

Routine VtRequest::_Market_Cancel(int64_t marketUniqueKey) {
    PacketWait wait(eVtLock::CheckOnce);
    REQ_MARKET_CANCEL req;
    req.MarketUniqueKey = marketUniqueKey;
    // Res_MarketCancel also handles an item that was sold meanwhile, so no second request is
    // needed.
    co_await VtNetwork::Request(req, OnSuccessOrOffline(Res_MarketCancel));
}

Routine VtRequest::_Nimbo_Market_Receive_Reward(std::string saleId) {
    PacketWait wait(eVtLock::CheckOnce);
    CompleteSaleReq req;
    req.saleId = saleId;
    co_await VtNetwork::RequestNimbo(req, OnSuccess(OnRes_CompleteSale_Nimbo, saleId));
}

Routine VtRequest::_Market_Receive_Reward(int64_t marketUniqueKey) {
    PacketWait wait(eVtLock::CheckOnce);
    REQ_MARKET_RECEIVE_REWARD req;
    req.MarketUniqueKey = marketUniqueKey;
    co_await VtNetwork::Request(req, OnSuccessOrOffline(Res_MarketReceiveReward));
}

Routine VtRequest::_Market_Open_Slot() {
    PacketWait wait(eVtLock::CheckOnce);
    // Neither request names a slot. The reply tells the new state of the stall as an id, which
    // ShowNewSlots stores.
    if (IsLive())
        co_await VtNetwork::RequestNimbo(ExpandSaleTableReq(), OnSuccess(OnRes_ExpandSaleTable_Nimbo));
    else
        co_await VtNetwork::Request(REQ_MARKET_OPEN_SLOT(), OnSuccessOrOffline(Res_MarketOpenSlot));
}
