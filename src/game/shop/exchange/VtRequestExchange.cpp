#include "game/shop/exchange/VtRequestExchange.h"

#include "game/analytics/TallyPlayManager.h"
#include "game/items/CDInventory.h"
#include "game/player/Wallets.h"
#include "game/server/IsLive.h"
#include "game/server/OnSuccess.h"
#include "game/shop/exchange/CDExchangeItem.h"
#include "game/shop/exchange/VtUIWindowExchangeItem.h"
#include "generated/net/items.h"
#include "generated/net/player.h"
#include "ui/window/VtUIMode.h"

// Returns the machine's whole payout. `change` is how much the player's money has changed: the payout minus the fee.
static UserMoney WithoutFee(UserMoney change, const UserMoney& fee) {
    change.gold += fee.gold;
    change.heart += fee.heart;
    change.cashFree += fee.cashFree;
    change.cashPay += fee.cashPay;
    return change;
}

// Gives the player the rewards at once, but freezes the HUD's numbers until the window shows the result.
static void Res_ExchangeItem(CDUser& me, const ExchangeItemRes& res, const List<ExchangeItemReq>& items) {
    RewardFlight wait;
    wait.HoldAll();
    const UserMoney fee = res.usedMoney ? *res.usedMoney : UserMoney();
    const UserMoney change = SetWallet(me, res.resultMoney);
    me.Inventory->SetByDonateModifiedInfo(res.stackItemInfo.Get());
    me.Inventory->SetByModifiedInfo(res.dressroomItemInfo.Get());
    me.LateUpdateInfo();
    me.Inventory->UpdateUniqueSlotCountInfo();
    CDExchangeItem::Get()->SetResult(res);
    TallyPlayManager::Instance().TPStashSquare_ItemExchange(items, res, fee);
    if (VtUIWindowExchangeItem* machine = VtUIMode::WindowExchangeMain().IfShown())
        machine->ShowExchangeLoading(std::move(wait), res.resultMoney ? WithoutFee(change, fee) : change,
                                     res.senedMail);
}

Routine VtRequest::RequestExchangeItemList(List<ExchangeItemReq> items) {
    const PacketWait wait(eVtLock::_Exchange_Req);
    if (items.empty() || !RequireServer()) co_return;
    ExchangeItemsReq req;
    req.reqList = items;
    co_await VtNetwork::RequestNimbo(req, OnSuccess(Res_ExchangeItem, items));
}
