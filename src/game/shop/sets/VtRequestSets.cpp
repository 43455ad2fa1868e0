/*
 * Turns shop requests into changes of the player's data, the shop's lists and the open windows. A
 * routine holds a PacketWait while it awaits the reply, and a handler in the unnamed namespace
 * then applies that reply. Handlers store new data first and refill or close windows afterwards,
 * because the windows draw from the stored data. Purchases of season and guild pieces share
 * BuyPieces, which also sorts out the failures. If IsLive() is false, the two purchases that have
 * a client version use it, and the other routines end without a request.
 */
#include "game/shop/sets/VtRequestSets.h"

#include "core/settings/Constants.h"
#include "core/state/VtGameReset.h"
#include "core/tasks/VtTask.h"
#include "data/text/VtLanguage.h"
#include "data/text/VtString.h"
#include "game/analytics/TallyPlayManager.h"
#include "game/analytics/TPRecords.h"
#include "game/guild/office/CDGuild.h"
#include "game/hud/RewardFlight.h"
#include "game/items/CDInventory.h"
#include "game/items/VtUIWindowItemInfo.h"
#include "game/server/IsLive.h"
#include "game/server/OnSuccess.h"
#include "game/shop/CDShop.h"
#include "game/shop/guild/VtUIWindowGuildShop.h"
#include "game/shop/sets/SetOffers.h"
#include "game/shop/sets/VtUIWindowSetPieces.h"
#include "game/shop/sets/VtUIWindowShopSetBuyInfo.h"
#include "game/shop/sets/VtUIWindowShopSetPreview.h"
#include "game/shop/VtUIWindowShop.h"
#include "game/shop/VtUtilPrice.h"
#include "generated/data/DBC_ShopSetInfo.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Ref_PriceType.h"
#include "generated/enums/Ref_RewardType.h"
#include "generated/net/guild.h"
#include "generated/net/items.h"
#include "generated/net/localitems.h"
#include "generated/net/shop.h"
#include "ui/window/VtUIMode.h"

namespace {

// The flag is global, so it is also cleared when the player's state is reset.
const VtGameReset reset(VtGameReset::Player, [] { Constants::BUY_SET_GOODS_TOTAL = false; });

// A language other than these three gives an empty text, not one of the other translations.
Text InLanguage(const Text& korean, const Text& english, const Text& japanese) {
    if (VtLanguage::CurrentLanguage == VtLanguage::_Kor) return korean;
    if (VtLanguage::CurrentLanguage == VtLanguage::_Eng) return english;
    return VtLanguage::CurrentLanguage == VtLanguage::_Jpn ? japanese : Text("");
}

void RefillShop() {
    if (VtUIWindowShop* shop = VtUIMode::WindowShop().IfShown()) shop->UpdateLayout(nullptr, true);
}

void Res_Update_Get_SetGoods_Nimbo(CDUser&, const GetSetGoodsRes& res) {
    // The windows that may show a set are closed before SettingSetGoods replaces the sets, so that
    // none stays open on old data. The shop is opened again only after that, and only if it is on
    // screen.
    if (VtUIWindowItemInfo* info = VtUIMode::WindowItemInfo().IfShown()) info->CloseItemInfoWindow();
    VtUIWindow::CloseWindow(VtUIMode::WindowShopSetBuyInfo().IfShown());
    VtUIWindow::CloseWindow(VtUIMode::WindowShopSetPreview().IfShown());
    CDShop::Get()->SettingSetGoods(res);
    if (VtUIWindowShop* shop = VtUIMode::WindowShop().IfShown()) {
        shop->SaveCurrentTabType();
        shop->WindowOpenProcess();
    }
}

void Res_SetItemBuying_Nimbo(CDUser& me, const BuySetGoodsRes& res, int32_t setId,
                             const std::optional<TPShopBuyInfo>& report) {
    // VtUIAchieveAlarm shows collection achievements only after all pieces of the set have been added.
    struct HoldsCollectionAlarm {
        // The destructor lowers the flag at the end of the handler, whichever way it is left. An
        // early return added later can't leave the flag raised.
        HoldsCollectionAlarm() { Constants::BUY_SET_GOODS_TOTAL = true; }
        ~HoldsCollectionAlarm() { Constants::BUY_SET_GOODS_TOTAL = false; }
    } hold;
    // This must stay above UpdateBySetGoodsBuy. The icons start from the buy window, so they fly
    // only if that window is still shown when the reply comes.
    RewardFlight arrivals = GetArrivals(me, res.inventoryItems, res.dressroomItems);
    me.UpdateBySetGoodsBuy(res);
    RefillShop();
    VtUIWindowShopSetBuyInfo* window = VtUIMode::WindowShopSetBuyInfo().IfShown();
    if (window) arrivals.Fly(window->GetNode().GetPosition());
    if (window && window->IsSUpdateLayoutScroll()) {
        window->SetBuyItem_UpdateLayoutScroll();
        window->ShowLimitedPopup(0);
    }
    if (report) TallyPlayManager::Instance().TPStashShop_Buy(*report, false);
    // Without a row for the set there is no name to show, and the message is left out. The
    // purchase has been applied by then.
    if (const Row<DBC_ShopSetInfo> set = DBC_ShopSetInfo::GetData(setId, false))
        VtString::MsgBox(Ref_MessageBox::Shop_Buy_Inven_Success, {}, set->GetName());
}

void Res_SetItemBuying_Client(CDUser& me, const RES_SETGOODS_BUY& res) {
    // This reply brings the item's name itself, so no row is looked up. No icons fly here, and no
    // report is sent.
    me.UpdateBySetGoodsBuy(res);
    RefillShop();
    VtString::MsgBox(Ref_MessageBox::Shop_Buy_Inven_Success, {}, res.ItemName);
}

template <class Offers>
void TagSets(const Offers& sets) {
    // Season sets and guild sets are both listed under the SEASONOFF tab type. The member pointer
    // tells the check where to find the id in each set.
    CDShop::Get()->ShopTagCheck().SetItemListByTab(int32_t(Type_ShopTapType::SEASONOFF), sets,
                                                   &Offers::value_type::SetId);
}

void Res_Get_SeasonOffInfoGoods_Nimbo(CDUser&, const GetSeasonShopSetRes& res) {
    // The sets must be stored first, because TagSets is given what CDShop returns, not the reply.
    // NONE asks for the sets of every kind.
    CDShop::Get()->SettingSeasonOffInfos(res);
    TagSets(CDShop::Get()->GetSeasonShopSetInfoData(Type_SetItemType::NONE));
}

void Res_Get_GuildShopInfoGoods_Nimbo(CDUser&, const GetGuildShopSetRes& res) {
    CDShop::Get()->SettingGuildSetInfos(res);
    TagSets(CDShop::Get()->GetGuildSetInfoData(Type_SetItemType::NONE));
}

void Res_Get_Refresh_SeasonOffInfoGoods_Nimbo(CDUser&, const GetSeasonShopSetRes& res) {
    CDShop::Get()->SettingSeasonOffInfos(res);
    // The pieces and totals in this window were worked out with the old discount. It is closed,
    // not updated, so the player has to open the set again and tick pieces at the new prices.
    VtUIWindow::CloseWindow(VtUIMode::WindowShopSeasonOffInfo().IfShown());
    RefillShop();
    VtString::MsgBox(Ref_MessageBox::Shop_Sale_Rate_Change);
}

void Res_Get_Refresh_GuildSetInfoGoods_Nimbo(CDUser&, const GetGuildShopSetRes& res) {
    CDShop::Get()->SettingGuildSetInfos(res);
    VtUIWindow::CloseWindow(VtUIMode::WindowGuildShopSetInfo().IfShown());
    // Guild sets are listed in the guild's shop window, so that one is refilled here and not the
    // main shop.
    if (VtUIWindowGuildShop* shop = VtUIMode::WindowGuildShop().IfShown()) shop->UpdateLayout(nullptr, true);
    VtString::MsgBox(Ref_MessageBox::Shop_Sale_Rate_Change);
}

void Report(const SetSelection& bought, bool isGuild) {
    // Guild purchases carry the same tab id as season purchases; only isGuild tells them apart.
    TallyPlayManager::Instance().TPStashShop_Buy({.shopTabId = int32_t(Type_ShopTapType::SEASONOFF),
                                                  .totalPrice = bought.totalPrice,
                                                  .setId = bought.setId,
                                                  .isSelectAll = bought.isSelectAll,
                                                  .setItemIndexList = bought.setItemIndexes},
                                                 isGuild);
}

void Res_BuySeasonShopItems_Nimbo(CDUser& me, const BuySeasonShopSetItemsRes& res, const SetSelection& bought) {
    // As with whole sets, the counts are compared before UpdateBySeasonShopSetItems changes them.
    RewardFlight arrivals = GetArrivals(me, res.userStackItems, res.userDressroomItems);
    me.UpdateBySeasonShopSetItems(res);
    if (const VtUIWindowShopSeasonOffInfo* window = VtUIMode::WindowShopSeasonOffInfo().IfShown())
        arrivals.Fly(window->GetNode().GetPosition());
    VtUIWindowShopSeasonOffInfo::MsgBuySelectItem(bought);
    Report(bought, false);
}

void Res_BuySeasonShopItems_Client(CDUser& me, const RES_SEASONGOODS_BUY& res, SetSelection bought) {
    me.UpdateBySeasonGoodsBuy(res);
    VtUIWindowShopSeasonOffInfo::MsgBuySelectItem(bought);
}

void Res_BuyGuildSetItems_Nimbo(CDUser& me, const BuyGuildShopSetItemsRes& res, const SetSelection& bought) {
    me.UpdateByGuildSetItems(res);
    // The guild's inventory must be updated before MsgBuySelectItem. For the greenhouse set, that
    // call rebuilds the open window's pieces, and CheckPurchased looks in this inventory for what
    // the guild owns. In the other order, the new piece would still appear as not purchased.
    CDGuild::Get()->guildInventory->SetByDB(res.guildStackItems, true);
    VtUIWindowShopGuildSetInfo::MsgBuySelectItem(bought);
    Report(bought, true);
}

// Buys the ticked pieces of a season's or a guild's set.
template <class REQ, class RES = typename REQ::Reply>
RoutineHandle BuyPieces(const SetSelection& selection, Ref_PriceType currency,
                        void (*apply)(CDUser&, const RES&, const SetSelection&), Routine (*reload)()) {
    REQ req;
    req.setItemIdList = selection.setItemIndexes;
    req.priceType = int32_t(currency);
    // The price sent is the total that the window asked the player to confirm, not one worked out
    // again here.
    req.priceValue = selection.totalPrice;
    // The reply comes later, so the lambda captures by value. This copies the selection even
    // though the parameter is a reference, and ticks changed in the meantime don't alter what is
    // reported as bought.
    return VtNetwork::RequestNimbo(req, [=](Ref_CmdResult result, RES& res) {
        if (result == Ref_CmdResult::SUCCESS) {
            // A success is applied only if there is a player and the reply has money. Otherwise
            // nothing changes on screen, but the result still counts as handled.
            if (CDUser* me = CDUser::Mine(); me && res.money) apply(*me, res, selection);
        } else if (result == Ref_CmdResult::NOT_ENOUGH_PRICE) {
            VtUtil::ShowNotEnoughValueMsgBox(currency);
        } else if (result == Ref_CmdResult::CHANGED_ITEM_DISCOUNT_RATE) {
            // The reload is started as a separate task and isn't awaited. It closes the window and
            // tells the player about the change, so no message is needed here.
            VtTask::Request(reload());
        } else if (!VtRequest::IsConnectionFailure(result)) {
            // Only failures that no branch above handles, and that aren't connection failures, get
            // this answer. A new branch for another result therefore also changes its response to
            // PassThrough.
            return eCommonResponse::NextExecute;
        }
        return eCommonResponse::PassThrough;
    });
}

}  // namespace

RewardFlight GetArrivals(const CDUser& me, const List<UserStackItem>& stacks, const List<UserDressroomItem>& clothes) {
    RewardFlight arrivals;
    // The server sends the new total of a stack, not the amount bought. If the bag holds 12 and
    // the reply says 15, the icon shows 3. After the inventory update, the same sum would give 0.
    for (const UserStackItem& stack : stacks)
        arrivals.Add({.rewardType = Ref_RewardType::ITEM,
                      .itemid = stack.itemId,
                      .itemAmount = stack.count - me.Inventory->GetMyStackItemCount(stack.itemId)});
    // Clothes come one record per piece, so each counts as 1 and needs no comparison.
    for (const UserDressroomItem& cloth : clothes)
        arrivals.Add({.rewardType = Ref_RewardType::ITEM, .itemid = cloth.itemId, .itemAmount = 1});
    return arrivals;
}

Text VtRequest::GetName(const UserShopSetInfo& set) { return InLanguage(set.name_Kor, set.name_Eng, set.name_Jpn); }

Text VtRequest::GetDesc(const UserShopSetInfo& set) { return InLanguage(set.desc_Kor, set.desc_Eng, set.desc_Jpn); }

Routine VtRequest::_Update_Get_SetGoods() {
    PacketWait wait(eVtLock::CheckOnce);
    if (IsLive()) co_await VtNetwork::RequestNimbo(GetSetGoodsReq(), OnSuccessOrOffline(Res_Update_Get_SetGoods_Nimbo));
}

Routine VtRequest::_Set_Item_Buying(int32_t shopSetId, std::optional<TPShopBuyInfo> report) {
    PacketWait wait(eVtLock::CheckOnce);
    // The report goes only with the live request; the client version drops it.
    if (IsLive()) {
        BuySetGoodsReq req;
        req.shopSetId = shopSetId;
        co_await VtNetwork::RequestNimbo(req, OnSuccessOrOffline(Res_SetItemBuying_Nimbo, shopSetId, report));
    } else {
        REQ_SETGOODS_BUY req;
        req.ShopSetId = shopSetId;
        co_await VtNetwork::Request(req, OnSuccess(Res_SetItemBuying_Client));
    }
}

Routine VtRequest::_Get_SeasonOffInfoGoods() {
    // This local lives in the coroutine, so the wait lasts through the co_await and ends when the
    // routine does.
    PacketWait wait(eVtLock::_GetSeasonOffInfoGoods);
    if (!IsLive()) co_return;
    co_await VtNetwork::RequestNimbo(GetSeasonShopSetReq(), OnSuccessOrOffline(Res_Get_SeasonOffInfoGoods_Nimbo));
}

Routine VtRequest::_Get_Refresh_SeasonOffInfoGoods() {
    PacketWait wait(eVtLock::_GetSeasonOffInfoGoods);
    if (!IsLive()) co_return;
    co_await VtNetwork::RequestNimbo(GetSeasonShopSetReq(),
                                     OnSuccessOrOffline(Res_Get_Refresh_SeasonOffInfoGoods_Nimbo));
}

Routine VtRequest::_BuySeasonShopItems(SetSelection selection) {
    // The selection is taken by value because the routine outlives the call that started it. A
    // reference to the window's own selection would see later ticks, or the reset when the window
    // hides.
    PacketWait wait(eVtLock::_BuySeasonOffInfoGoods);
    if (IsLive()) {
        // The currency must match the window's Currency(), which the player was asked to pay in.
        co_await BuyPieces<BuySeasonShopSetItemsReq>(selection, Ref_PriceType::CASH, Res_BuySeasonShopItems_Nimbo,
                                                     _Get_Refresh_SeasonOffInfoGoods);
    } else {
        REQ_SEASONGOODS_BUY req;
        req.SelectItemIdxs = selection.setItemIndexes;
        req.SelectAllPrice = selection.totalPrice;
        co_await VtNetwork::Request(req, OnSuccess(Res_BuySeasonShopItems_Client, selection));
    }
}

Routine VtRequest::_Get_GuildSetInfoGoods() {
    PacketWait wait(eVtLock::_GetGuildSet);
    if (!IsLive()) co_return;
    co_await VtNetwork::RequestNimbo(GetGuildShopSetReq(), OnSuccessOrOffline(Res_Get_GuildShopInfoGoods_Nimbo));
}

Routine VtRequest::_Get_Refresh_GuildSetInfoGoods() {
    PacketWait wait(eVtLock::_GetGuildSetInfoGoods);
    if (!IsLive()) co_return;
    co_await VtNetwork::RequestNimbo(GetGuildShopSetReq(), OnSuccessOrOffline(Res_Get_Refresh_GuildSetInfoGoods_Nimbo));
}

Routine VtRequest::_BuyGuildSetItems(SetSelection selection) {
    PacketWait wait(eVtLock::_BuyGuildSetItem);
    // Guild sets have no client version, so without a live server a purchase does nothing.
    if (!IsLive()) co_return;
    co_await BuyPieces<BuyGuildShopSetItemsReq>(selection, Ref_PriceType::STARJEWEL, Res_BuyGuildSetItems_Nimbo,
                                                _Get_Refresh_GuildSetInfoGoods);
}
