/*
 * Sends the player's purchases, applies the replies to the player's data, and brings the open
 * windows up to date. Each buying routine first packs a Purchase, takes a screen lock, and then
 * awaits one request. In the live mode, OnPurchase wraps the function that applies the reply and
 * sorts out the refusals. In the developer mode, a local packet with its own handler does the same
 * work. In both modes, the player's data is updated before the windows are refreshed, because they
 * show the result. If the server reports changed discounts, the routine loads them again after the
 * reply.
 */
#include "game/shop/goods/VtRequestGoods.h"

#include "core/diagnostics/VtDebug.h"
#include "core/tasks/AsTask.h"
#include "core/tasks/VtTask.h"
#include "engine/base/Format.h"
#include "game/analytics/TallyPlayManager.h"
#include "game/analytics/TPRecords.h"
#include "game/hud/RewardFlight.h"
#include "game/items/ItemsChanged.h"
#include "game/items/TellAboutItem.h"
#include "game/items/VtUIWindowItemInfo.h"
#include "game/items/VtUtilItem.h"
#include "game/pet/house/VtRequestPet.h"
#include "game/player/CDProfile.h"
#include "game/server/IsLive.h"
#include "game/server/OnSuccess.h"
#include "game/server/RequestRules.h"
#include "game/shop/CDShop.h"
#include "game/shop/guild/VtUIWindowGuildShop.h"
#include "game/shop/npc/CDShopNpc.h"
#include "game/shop/npc/VtRequestShopNpc.h"
#include "game/shop/npc/VtUIWindowShopNpc.h"
#include "game/shop/placing/CDShopEditBottom.h"
#include "game/shop/placing/VtUIWindowShopEditBottom.h"
#include "game/shop/placing/VtUIWindowShopEditCircle.h"
#include "game/shop/promotion/VtCashPromotionMgr.h"
#include "game/shop/promotion/VtUIWindowCashPromotion.h"
#include "game/shop/sets/VtRequestSets.h"
#include "game/shop/sets/VtUIWindowShopSetBuyInfo.h"
#include "game/shop/VtUIWindowShop.h"
#include "game/shop/VtUIWindowShopCash.h"
#include "game/shop/VtUtilPrice.h"
#include "game/tutorial/VtTutorialManager.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_ShopGoods.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/eVtWindowType.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Ref_PriceType.h"
#include "generated/enums/Ref_UIString.h"
#include "generated/net/items.h"
#include "generated/net/localitems.h"
#include "generated/net/player.h"
#include "generated/net/shop.h"
#include "ui/common/MessageBoxAnswers.h"
#include "ui/layout/VtUIPanelIndicatorMgr.h"
#include "ui/window/VtUIMode.h"

namespace {

using Place = Goods_BuyPlaceType;

// The data of a purchase, for the handler of the server's reply.
struct Purchase {
    Place place;
    int32_t goodsId, itemId;
    std::optional<TPShopBuyInfo> report = {};

    // NpcShop_Edit belongs to this group and to the next one, so a purchase can be both a placing
    // and an NPC purchase.
    bool IsPlacing() const { return place == Place::NormalShop_Edit || place == Place::NpcShop_Edit; }
    bool IsFromNpc() const { return place == Place::NpcShop_Edit || place == Place::NpcShop_Inven; }
};

// Returns the item id of the goods. If the goods don't exist, returns itemId.
int32_t ItemOf(int32_t goodsId, int32_t itemId) {
    const Row<DBC_ShopGoods> goods = goodsId != 0 ? DBC_ShopGoods::GetData(goodsId, false) : nullptr;
    return goods ? goods->ItemId : itemId;
}

// Returns a handler for the reply to a purchase. The caller handles the result `ownRefusal`.
template <class RES>
VtNimboEvent<RES> OnPurchase(void (*apply)(CDUser&, const RES&, const Purchase&), const Purchase& purchase,
                             std::optional<Ref_CmdResult> ownRefusal = {}) {
    // The lambda copies the purchase, although the parameter is a reference, because the reply
    // arrives after this function has returned.
    return [=](Ref_CmdResult result, RES& res) {
        if (result == Ref_CmdResult::SUCCESS && CDUser::Mine()) apply(*CDUser::Mine(), res, purchase);
        // The player can own only a limited number of each item, including those in the mailbox. If the purchase would
        // exceed this limit, tells the player so.
        if (result == Ref_CmdResult::MAX_COUNT_OVER) VtString::Notice(VtString::Get(Ref_UIString::Dsc_Why_Mailed));
        // A promotion may end on the server a moment before the game's countdown for it runs out.
        if (result == Ref_CmdResult::INVALID_POPUP_PROMOTION_ID)
            VtString::MsgBox(Ref_MessageBox::CashPromotion_Finished);
        // Results that get their message or follow-up here or in the calling routine pass through,
        // and the others give NextExecute. CHANGED_ITEM_DISCOUNT_RATE has no message here, because
        // the buying routines react to it by loading the discounts. An empty ownRefusal is equal
        // to no result, so it adds nothing to the list.
        const bool isHandled =
            result == Ref_CmdResult::SUCCESS || result == ownRefusal || result == Ref_CmdResult::MAX_COUNT_OVER ||
            result == Ref_CmdResult::CHANGED_ITEM_DISCOUNT_RATE ||
            result == Ref_CmdResult::INVALID_POPUP_PROMOTION_ID || VtRequest::IsConnectionFailure(result);
        return isHandled ? eCommonResponse::PassThrough : eCommonResponse::NextExecute;
    };
}

void HideCircle() {
    if (VtUIWindowShopEditCircle* circle = VtUIMode::WindowShopEditCircle().IfShown()) circle->HideCircleUI();
}

void HideCircleAfterPurchase() {
    CDShopEditBottom::Get()->LeaveBoughtItems();
    HideCircle();
}

// Starts the reload as a separate task, so the calling routine can finish and give up its lock.
// _Item_Buying awaits the reload itself instead.
void ReloadChangedDiscounts(Ref_CmdResult result, const Purchase& purchase) {
    if (result == Ref_CmdResult::CHANGED_ITEM_DISCOUNT_RATE)
        VtTask::Request(VtRequest::_GetGoodsDiscountRate(purchase.IsPlacing()));
}

void ReportMissingPrice(const Purchase& purchase) {
    VtDebug::LogError(eVtDebug::GameData, "No price for goods {0}, item {1}", purchase.goodsId, purchase.itemId);
    VtString::MsgBox(Ref_MessageBox::Shop_Buy_Failed);
}

void CloseItemInfo() {
    if (VtUIWindowItemInfo* info = VtUIMode::WindowItemInfo().IfShown()) info->CloseItemInfoWindow();
}

// Refreshes the open shop. A hidden shop fills its list when it is shown again.
void RefreshShop() {
    if (VtUIWindowShop* shop = VtUIMode::WindowShop().IfShown()) shop->UpdateLayout(nullptr, true);
    if (VtUIWindowGuildShop* shop = VtUIMode::WindowGuildShop().IfShown()) shop->UpdateLayout(nullptr, true);
}

void RefreshSetLimits(int32_t itemId) {
    const Row<DBC_ItemData> item = DBC_ItemData::GetData(itemId, true);
    // Only items with a purchase limit matter here. For other items, or if the set's window is not
    // open, `set` stays null and nothing is refreshed.
    VtUIWindowShopSetBuyInfo* set = item && item->IsLimit ? VtUIMode::WindowShopSetBuyInfo().IfShown() : nullptr;
    if (!set) return;
    set->SetBuyItem_UpdateLayoutScroll();
    set->ShowLimitedPopup(itemId);
}

// Updates the windows after a purchase, and tells the player what has gone into the bag.
void ShowPurchase(const Purchase& purchase) {
    CloseItemInfo();
    RefreshShop();
    if (VtUIWindowShopNpc* cart = VtUIMode::WindowShopNpc().IfShown()) cart->UpdateShopNpcWindow(false);
    // Purchases for placing lead on to the next copy or end the mode, while purchases for the bag
    // get a message. A purchase from a promotion ends up in the default case, because
    // Res_ItemBuying_Nimbo has already informed VtCashPromotionMgr.
    switch (purchase.place) {
        case Place::NormalShop_Edit:
            VtUIWindowShopEditBottom::CheckContinueShopEditBuy(purchase.goodsId, true);
            break;
        case Place::NormalShop_Inven:
            // This extra step is only for the main shop, whose sets can contain limited items. The
            // message below it is shared with the NPC shop.
            RefreshSetLimits(purchase.itemId);
            [[fallthrough]];
        case Place::NpcShop_Inven:
            TellAboutItem(Ref_MessageBox::Shop_Buy_Inven_Success, purchase.itemId);
            break;
        case Place::NpcShop_Edit:
            VtUIMode::EndList(VtUIMode::useWindowTask, {eVtUIMode::Shop_Edit, eVtUIMode::Shop_NPC});
            break;
        case Place::CashShop:
            TellAboutItem(Ref_MessageBox::Shop_Money_Buy_Success, purchase.itemId);
            break;
        default:
            break;
    }
    VtUtil::UpdateUIByChange();
}

// Handles the server's reply that the chosen goods are still sold out in the NPC shop. Stores the server's entry for
// these goods, and tells the player.
void ShowInvalidStockTime(const BuyGoodsRes& res, int32_t goodsId) {
    CDShopNpc::WriteLog(Format("!!!!!!!!!INVALID_STOCKTIME!!!!!!!!! ShopId:{0} ServerTime:{1}", goodsId,
                               VtNetwork::PacketRecvServerTime));
    CDShopNpc::Get()->SetGoodsByInvalidStockTime(goodsId, res.npcShopItem.Get(), VtNetwork::PacketRecvServerTime);
    VtRequest::TellThatNpcGoodsHaveChanged();
}

void ReplaceNpcGoods(int32_t boughtId, const UserNpcShopItem& next) {
    // Skips unknown goods. Otherwise, their id would be saved in the NPC's list of goods.
    if (!DBC_ShopGoods::GetData(next.shopId, false)) return;
    CDShopNpc& shop = *CDShopNpc::Get();
    shop.ChangeShopGoodsbyBuying(boughtId, &next, VtNetwork::PacketRecvServerTime);
    // The purchase time is stored with both ids, the bought goods and their replacement, because
    // the replacement takes over the slot of the bought goods.
    shop.ShopNpcEtcData.SetShopNpcBuyTime(boughtId, next.shopId, next.prevBuyTime);
    if (VtUIWindowShopNpc* cart = VtUIMode::WindowShopNpc().IfShown())
        cart->FocusSlotByShopGoodsId(next.shopId, eVtIndicatorOption::DespawnByTouch);
}

void GoToPetHouse() { VtUIMode::Begin(eVtUIMode::Pet, VtUIMode::useWindowTask); }

// Applies a live purchase in a fixed order: refusal, promotion, player data, NPC goods, windows,
// and analytics last. The steps before UpdateByGoodsBuy still see the player's old data, and those
// after it see the new data.
void Res_ItemBuying_Nimbo(CDUser& me, const BuyGoodsRes& res, const Purchase& purchase) {
    // A refusal can arrive with the result SUCCESS and is then visible only in `reason`. It must
    // be caught before UpdateByGoodsBuy, because nothing was bought.
    if (res.reason == "INVALID_STOCKTIME") return ShowInvalidStockTime(res, purchase.goodsId);
    // Copies the flag out of the reply, so that the callback does not depend on `res` if it is
    // called after this handler has ended.
    const auto showPet = [hasPet = bool(res.addedUserPetInfo)] {
        if (hasPet) VtString::MsgBox(Ref_MessageBox::Pet_House_Move, OnOkYes(GoToPetHouse));
    };
    // Stays null for purchases outside a promotion. The pet message is then shown at the end of
    // this function, and otherwise it is left to the promotion manager, so it is not shown from
    // both places.
    VtCashPromotionMgr* promotions = purchase.place == Place::CashPromotion ? VtCashPromotionMgr::Get() : nullptr;
    if (promotions) promotions->OnPurhcaseSuccess(showPet);
    if (purchase.IsPlacing()) HideCircle();
    RewardFlight arrivals;  // if the player buys a piece of a set, the icon flies to the HUD
    const VtUIWindowShopSetBuyInfo* set = VtUIMode::WindowShopSetBuyInfo().IfShown();
    // The arrivals are determined before UpdateByGoodsBuy, while `me` does not yet contain the new
    // item. The icon takes off only after the update.
    if (set && res.stackItemInventory) arrivals = GetArrivals(me, {*res.stackItemInventory}, {});
    if (set && res.dressroomItem) arrivals = GetArrivals(me, {}, {*res.dressroomItem});
    me.UpdateByGoodsBuy(res);
    if (set) arrivals.Fly(set->GetNode().GetPosition());
    if (purchase.IsFromNpc() && res.npcShopItem) ReplaceNpcGoods(purchase.goodsId, *res.npcShopItem);
    ShowPurchase(purchase);
    if (!promotions) showPet();
    // A placed purchase from the main shop is left out, because Res_Continuorus_Buy_Goods_Nimbo
    // reports those. Orders without a report, such as those whose caller did not fill it in, are
    // skipped.
    if (purchase.report && (purchase.place == Place::NormalShop_Inven || purchase.IsFromNpc()))
        TallyPlayManager::Instance().TPStashShop_Buy(*purchase.report, false);
}

void Res_ItemBuying_Client(CDUser& me, const RES_GOODS_BUY& res, int32_t itemId) {
    // The local reply contains the place and the goods, but the item id comes from the request.
    // The report stays empty, so the developer mode sends no analytics.
    const Purchase purchase{res.BuyPlaceType, res.ShopGoodsId, itemId};
    if (purchase.IsPlacing()) HideCircle();
    me.UpdateByGoodsBuy(res);
    if (purchase.IsFromNpc()) CDShopNpc::Get()->ChangeShopGoodsbyBuying(res.ShopGoodsId, res.ChangeShopGoodsItem.Get());
    ShowPurchase(purchase);
}

// The currency that a purchase took, and how much of it.
std::pair<Ref_PriceType, int64_t> FindSpent(const UserMoney& change, int32_t itemId) {
    // Widened before the addition, so that two large 32-bit amounts can't overflow. Free and paid
    // cash count as one currency: -30 and -20 give {CASH, 50}.
    const int64_t cash = int64_t(change.cashFree) + change.cashPay;
    // Only a negative change counts as spent. A bundle that costs 50 cash and gives 1000 gold has
    // a positive gold change, so this line is skipped and the result is {CASH, 50}.
    if (change.gold < 0) return {Ref_PriceType::GOLD, -change.gold};
    if (cash < 0) return {Ref_PriceType::CASH, -cash};
    if (change.heart < 0) return {Ref_PriceType::HEART, -int64_t(change.heart)};
    // If no balance went down, falls back to the current price of one unit, or 0 if there is no
    // price.
    return {Ref_PriceType::CASH, VtRequest::GetTotalPriceByItemBuy(0, itemId, 1).value_or(0)};
}

void Res_ItemBuying_ShopCash_Nimbo(CDUser& me, const BuyCashGoodsRes& res, const Purchase& purchase) {
    // Must run before UpdateByCashGoodsBuy, while the profile still has the balances from before
    // the purchase. After the update, the amount spent could no longer be found from them.
    const auto [currency, spent] = FindSpent(me.Profile->GetAdjustValue(res.userMoney), purchase.itemId);
    me.UpdateByCashGoodsBuy(res);
    TallyPlayManager::Instance().TPStashEvent_CashShop_UseCurrency(purchase.itemId, currency, spent);
    TallyPlayManager::Instance().TPStashEvent_CashShop_GetCurrency(purchase.itemId, 1);
    TellAboutItem(Ref_MessageBox::Shop_Money_Buy_Success, purchase.itemId);
    VtUtil::UpdateUIByChange();
}

void ContinuePlacing(int32_t goodsId, int32_t itemId) {
    CDShopEditBottom::Get()->ClearHarvestItem(itemId);
    VtUIWindowShopEditBottom::CheckContinueShopEditBuy(goodsId, true);
    VtUtil::UpdateUIByChange();
}

void Res_Continuorus_Buy_Goods_Nimbo(CDUser& me, const ContinuousBuyGoodsRes& res, const Purchase& purchase) {
    HideCircleAfterPurchase();
    // Read before the update, so that the difference at the end is what the purchase has added. If
    // the points go from 120 to 135, 15 are reported.
    const int32_t pointsBefore = me.Profile->DecoPoint();
    me.UpdateByContinuousGoodsBuy(res);
    ContinuePlacing(purchase.goodsId, purchase.itemId);
    // The report can be dereferenced without a check, because _Continuorus_Buy_Goods fills it in
    // for each purchase that it sends with this handler.
    TallyPlayManager::Instance().TPStashShop_Buy(*purchase.report, false);
    TallyPlayManager::Instance().TPStashShop_EquipItem(*purchase.report, me.Profile->DecoPoint() - pointsBefore);
}

void Res_Continuorus_Buy_Goods_Client(CDUser& me, const RES_CONTINUORUS_GOODS_BUY& res, int32_t goodsId,
                                      int32_t itemId) {
    HideCircleAfterPurchase();
    me.UpdateByContinuorusGoodsBuy(res);
    ContinuePlacing(goodsId, itemId);
}

// The last task when the player buys goods that they have already placed. Unlocks the screen.
Routine _Item_Buying_Edit_Finished(ScreenLock wait) {
    // Releases this task's lock at once. As a parameter of a coroutine, it would otherwise live
    // until the coroutine is destroyed, which is after the next frame.
    wait = {};
    co_await NextFrame();
}

void ShowNewDiscounts(bool isPlacing) {
    if (VtUIWindowShopEditCircle* circle = isPlacing ? VtUIMode::WindowShopEditCircle().IfShown() : nullptr)
        circle->OnButton_Cancel();
    CloseItemInfo();  // this window still shows the old price
    // The goods lists and the set windows matter only in these two modes. The windows further down
    // are checked one by one, because they can be open in other modes too.
    if (VtUtil::IsExistModeNow({eVtUIMode::Shop_Main, eVtUIMode::Guild_Shop})) {
        RefreshShop();
        VtUIWindow::CloseWindow(VtUIMode::WindowShopSetBuyInfo().IfShown());
        if (const auto preview = VtUIMode::WindowShopSetPreview(); preview.IsShown())
            preview.GetWindow()->CloseWindow();
    }
    if (VtUIWindowShopCash* shop = VtUIMode::WindowShopCash().IfShown()) shop->UpdateLayoutScroll();
    if (VtUIWindowShopNpc* cart = VtUIMode::WindowShopNpc().IfShown()) cart->UpdateShopNpcWindow(true);
    if (auto* popup = VtUIWindowOf<VtUIWindowCashPromotion>(eVtWindowType::Popup_Event_sale).IfShown())
        popup->ShowTerms();
    VtString::MsgBox(Ref_MessageBox::Shop_Sale_Rate_Change);
}

template <class RES>
void StoreSetGoods(CDUser&, const RES& res) {
    CDShop::Get()->SettingSetGoods(res);
}

}  // namespace

std::optional<int32_t> VtRequest::GetTotalPriceByItemBuy(int32_t goodsId, int32_t itemId, int32_t itemCount) {
    // The goods decide both the item and the amount, so the caller's itemId and itemCount are
    // ignored. For goods with an ItemValue of 5, the result is the price of 5 units even if
    // itemCount is 1.
    if (goodsId != 0) {
        const Row<DBC_ShopGoods> goods = DBC_ShopGoods::GetData(goodsId, true);
        if (!goods) return {};
        itemId = goods->ItemId;
        itemCount = goods->ItemValue;
    }
    const Row<DBC_ItemData> item = DBC_ItemData::GetData(itemId, itemId != 0);
    if (!item) return {};
    // Discounts belong to items and not to goods, so all goods with the same item share one rate.
    return VtUtil::GetTotalPrice(itemCount, item->BuyPriceValue, CDShop::Get()->GetDisCountByItemId(itemId));
}

// Checks the order before it takes the lock, so an order that is refused here sends no packet and
// leaves the screen usable. Both modes share these checks. The developer mode then uses a local
// packet without the price, the set or the promotion.
Routine VtRequest::_Item_Buying(GoodsOrder order) {
    const Purchase purchase{order.place, order.goodsId, ItemOf(order.goodsId, order.itemId), order.report};
    const std::optional<int32_t> total = GetTotalPriceByItemBuy(order.goodsId, order.itemId, order.itemValue);
    if (!total) co_return ReportMissingPrice(purchase);
    // The NPC's goods may have changed with a new day while the player looked at them.
    if (purchase.IsFromNpc() && !CDShopNpc::Get()->IsOffered(order.goodsId)) co_return TellThatNpcGoodsHaveChanged();
    // A pet can't be bought while the pet house is full. CheckPetHouseRoom then shows a message.
    if (VtUtil::IsPetItem(DBC_ItemData::GetData(purchase.itemId, false)) && !CheckPetHouseRoom()) co_return;
    PacketWait wait(eVtLock::CheckOnce);
    if (VtTutorialManager* tutorial = VtTutorialManager::Running()) tutorial->CheckTutorialItemBuy(purchase.itemId);
    if (!IsLive()) {
        REQ_GOODS_BUY local;
        local.ShopGoodsId = order.goodsId;
        local.ItemId = order.itemId;
        local.ItemValue = order.itemValue;
        local.BuyPlaceType = order.place;
        co_await VtNetwork::Request(local, OnSuccess(Res_ItemBuying_Client, purchase.itemId));
        co_return;
    }
    BuyGoodsReq req;
    req.shopId = order.goodsId;
    req.itemId = order.itemId;
    req.itemValue = order.itemValue;
    req.totalItemPrice = *total;
    req.buyPlaceType = int32_t(order.place);
    req.shopSetId = order.shopSetId;
    req.popupPromotionId = order.promotionId;
    auto handler = OnPurchase(Res_ItemBuying_Nimbo, purchase);
    // Only NPC goods can be replaced while the player is looking at them, so only their replies
    // need this additional handler around the normal one.
    if (purchase.IsFromNpc()) handler = UnlessNpcGoodsHaveChanged(handler);
    // The handle is kept, because the result is needed after the wait to decide whether the
    // discounts must be loaded again.
    const auto request = VtNetwork::RequestNimbo(req, handler);
    co_await request;
    // Loads the discounts without the queue, which may be waiting until the player closes a promotion's popup.
    if (request.GetResult() == Ref_CmdResult::CHANGED_ITEM_DISCOUNT_RATE)
        co_await _GetGoodsDiscountRate(purchase.IsPlacing());
}

Routine VtRequest::_Item_Buying_ShopCash(int32_t goodsId) {
    // Unknown goods give the item id 0 here. That does no harm, because the price is then missing
    // too and the routine ends below.
    const Purchase purchase{Place::CashShop, goodsId, ItemOf(goodsId, 0)};
    const std::optional<int32_t> total = GetTotalPriceByItemBuy(goodsId, 0, 1);
    if (!total) co_return ReportMissingPrice(purchase);
    // This shop has no local packet to fall back on, so the purchase ends here without a server.
    if (!RequireServer()) co_return;
    PacketWait wait(eVtLock::CheckOnce);
    BuyCashGoodsReq req;
    req.shopId = goodsId;
    req.itemValue = 1;
    req.totalItemPrice = *total;
    const auto request = VtNetwork::RequestNimbo(req, OnPurchase(Res_ItemBuying_ShopCash_Nimbo, purchase));
    co_await request;
    ReloadChangedDiscounts(request.GetResult(), purchase);
}

// The caller must pass existing goods, because the row is read without a check. Prices are not
// calculated here: each copy brings its own, and the report adds them up. Two copies at 100 with
// an itemValue of 1 add 200 to the price and 2 to the count.
Routine VtRequest::_Continuorus_Buy_Goods(Row<DBC_ShopGoods> goods, List<ContinuousBuyGoods> copies) {
    TPShopBuyInfo report{.shopTabId = goods->TabID, .goodsId = goods->ShopID};
    for (const ContinuousBuyGoods& copy : copies) {
        report.totalPrice += copy.totalItemPrice;
        report.goodsCount += copy.itemValue;
    }
    const Purchase purchase{Place::NormalShop_Edit, goods->ShopID, goods->ItemId, report};
    // Taken before the first wait, so that the player can't change the placed copies during that
    // frame.
    const PacketWait wait(eVtLock::_Item_Buying_Edit);
    co_await NextFrame();
    VtRequestHandle request;
    if (IsLive()) {
        ContinuousBuyGoodsReq req;
        req.continuousBuyGoodsList = copies;
        // The share limit is passed as ownRefusal, so OnPurchase treats it as handled, and this
        // routine shows the message for it below.
        request = VtNetwork::RequestNimbo(
            req, OnPurchase(Res_Continuorus_Buy_Goods_Nimbo, purchase, Ref_CmdResult::LIMIT_SHARE_GROUP_COUNT_OVER));
    } else {
        REQ_CONTINUORUS_GOODS_BUY local;
        local.continuousBuyGoodsList = copies;
        request = VtNetwork::Request(local, OnSuccess(Res_Continuorus_Buy_Goods_Client, goods->ShopID, goods->ItemId));
    }
    co_await request;
    const bool isShareUsedUp = request.GetResult() == Ref_CmdResult::LIMIT_SHARE_GROUP_COUNT_OVER;
    // No more copies can be bought after either refusal, so placing ends. Only the share limit
    // gets a message here, because OnPurchase has already explained MAX_COUNT_OVER.
    if (isShareUsedUp || request.GetResult() == Ref_CmdResult::MAX_COUNT_OVER) {
        HideCircle();
        VtUIMode::EndList(VtUIMode::useWindowTask, {eVtUIMode::Shop_Edit, eVtUIMode::Shop_Main});
    }
    if (isShareUsedUp) VtString::MsgBox(Ref_MessageBox::Shop_Buy_Failed);
    ReloadChangedDiscounts(request.GetResult(), purchase);
    // Hands a copy of the lock to the next task. Without it, the lock would end with this routine,
    // before the following task has run.
    VtTask::AddTaskAtNext(AsTask(_Item_Buying_Edit_Finished(wait)));
}

Routine VtRequest::_GetGoodsDiscountRate(bool isPlacing) {
    PacketWait wait(eVtLock::CheckOnce);
    // After a failure, the old discounts stay in place and the windows are left as they are.
    const auto Res_GetGoodsDiscountRate = [isPlacing](Ref_CmdResult result, GetGoodsDiscountRateRes& res) {
        if (result != Ref_CmdResult::SUCCESS)
            return IsConnectionFailure(result) ? eCommonResponse::PassThrough : eCommonResponse::NextExecute;
        // Must come before ShowNewDiscounts, because prices are calculated from the discounts in
        // CDShop.
        CDShop::Get()->SetDisCountInfos(res.goodsDiscountRateInfo);
        ShowNewDiscounts(isPlacing);
        return eCommonResponse::PassThrough;
    };
    co_await VtNetwork::RequestNimbo(GetGoodsDiscountRateReq(), Res_GetGoodsDiscountRate);
}

Routine VtRequest::_Get_SetGoods() {
    PacketWait wait(eVtLock::CheckOnce);
    if (IsLive())
        co_await VtNetwork::RequestNimbo(GetSetGoodsReq(), OnSuccessOrOffline(StoreSetGoods<GetSetGoodsRes>));
    else
        co_await VtNetwork::Request(Req_GetSetGoods(), OnSuccess(StoreSetGoods<Res_GetSetGoods>));
    // Looks for the shop only after the reply, because the player may have closed or opened it
    // during the wait.
    if (VtUIWindowShop* shop = VtUIMode::WindowShop().IfShown()) shop->ShowNewSets();
}

Routine VtRequest::_TagUpdate_Get_SetGoods() {
    PacketWait wait(eVtLock::CheckOnce);
    if (!IsLive()) co_return;
    co_await VtNetwork::RequestNimbo(GetSetGoodsReq(), OnSuccessOrOffline(StoreSetGoods<GetSetGoodsRes>));
    // Runs after the request, so that the tags are based on the sets that have just been stored.
    CDShop::Get()->SetShopItemInfo();
}
