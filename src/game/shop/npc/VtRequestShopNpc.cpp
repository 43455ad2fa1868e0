/*
 * Sends the NPC shop's two requests and spreads each reply over the wallet, the marks of new
 * goods, CDShopNpc and the open window. The live mode and the developer mode have their own
 * packets and handlers, whose names end in _Nimbo and _Client. A routine holds its PacketWait
 * until it ends. The list routine updates the window itself after the reply, while the handlers
 * for restocking do so on their own. When a reply says that the goods have changed, the player is
 * told and the list is loaded again without payment.
 */
#include "game/shop/npc/VtRequestShopNpc.h"

#include "core/tasks/VtTask.h"
#include "core/time/VtUtilTime.h"
#include "data/text/VtString.h"
#include "game/items/VtUIWindowItemInfo.h"
#include "game/player/CDProfile.h"
#include "game/server/IsLive.h"
#include "game/server/OnSuccess.h"
#include "game/shop/npc/CDShopNpc.h"
#include "game/shop/npc/VtUIWindowShopNpc.h"
#include "game/startup/VtGlobalGameStatusMgr.h"
#include "generated/data/DBC_ShopGoods.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/net/localitems.h"
#include "generated/net/shop.h"
#include "ui/layout/VtUIPanelIndicatorMgr.h"
#include "ui/window/VtUIMode.h"

namespace {

// Shared by the routine and the reply's handler. The handler sets hasArrived, from which the
// routine learns after its wait that a reply was processed.
struct ListOrder {
    bool isForce, isByLevelUp;
    bool hasArrived = false;
};

void Res_GetShopNpcGoodsList_Nimbo(CDUser& me, const GetNpcShopGoodsRes& res, std::shared_ptr<ListOrder> order) {
    // After a level-up, the wallet doesn't change yet, because the reward must first fly to the wallet as an icon.
    if (!order->isByLevelUp) me.Profile->SetByDB(res.money);
    CDShopNpc& shop = *CDShopNpc::Get();
    const bool isShown = VtUIMode::WindowShopNpc().IsShown();
    // SetShopNpc has to stand first in the condition. It records the list, and with the operands
    // swapped that would be skipped while the window is shown.
    if (shop.ShopNpcEtcData.SetShopNpc(res.npcShopItems) && !isShown) shop.SetNewGoodsStocked(true);
    shop.SetShopNpcGoods(res.npcShopItems, VtNetwork::PacketRecvServerTime);
    // The player is already looking at the goods, so the mark that SetShopNpc may just have set is
    // removed again.
    if (isShown) shop.ShopNpcEtcData.ClearShopNpcEtc();
    // A level-up is announced even if the list is unchanged or the window is open. This must come
    // after ClearShopNpcEtc, which would remove the mark.
    if (order->isByLevelUp) {
        shop.ShopNpcEtcData.AddNewRefresh();
        shop.SetNewGoodsStocked(true);
    }
    order->hasArrived = true;
}

void Res_GetShopNpcGoodsList_Client(CDUser& me, const RES_GOODS_NPCSHOP& res, std::shared_ptr<ListOrder> order) {
    // This reply names a price to subtract, unlike the live one, which brings the new state of the
    // wallet. A price of 0 leaves the wallet alone.
    if (res.PriceValue > 0) me.Profile->PaymentPrice(res.PriceType, res.PriceValue, false);
    // A reply without a list keeps the goods and marks that were loaded before.
    if (res.dbShopNpc) {
        CDShopNpc::Get()->localMarks.SetShopNpc(*res.dbShopNpc);
        CDShopNpc::Get()->SetShopNpcGoods(*res.dbShopNpc);
    }
    order->hasArrived = true;
}

void Res_ShopNpc_GoodsPassStockTime_Nimbo(CDUser& me, const SetStockTimeOfNpcShopRes& res, int32_t goodsId) {
    me.Profile->SetByDB(res.money);
    CDShopNpc::Get()->ShopNpcEtcData.SetShopNpcForce(goodsId);
    CDShopNpc::Get()->SetGoodsPassStockTime(res.npcShopId, Date::FromUnixMilliseconds(res.buyTime));
    // The window may have been closed while the request was running.
    if (VtUIWindowShopNpc* window = VtUIMode::WindowShopNpc().IfShown()) {
        window->FocusSlotByShopGoodsId(res.npcShopId, eVtIndicatorOption::DespawnByTouch);
        window->UpdateShopNpcWindow(false);
    }
}

void Res_ShopNpc_GoodsPassStockTime_Client(CDUser& me, const RES_GOODS_PASS_STOCKTIME& res) {
    if (res.PriceValue > 0) me.Profile->PaymentPrice(res.PriceType, res.PriceValue, false);
    CDShopNpc::Get()->localMarks.SetShopNpcForce(res.ShopGoodsId);
    CDShopNpc::Get()->SetGoodsPassStockTime(res.ShopGoodsId);
    if (VtUIWindowShopNpc* window = VtUIMode::WindowShopNpc().IfShown()) window->UpdateShopNpcWindow(true);
}

// If no reply came, loads all of the player's data again, because the player may have paid for new goods.
void ReloadUnlessAnswered(Ref_CmdResult result) {
    // The manager can be null. A known failure needs no reload, because only an unknown outcome
    // leaves it open whether the player has paid.
    VtGlobalGameStatusMgr* status = VtGlobalGameStatusMgr::Get();
    if (status && VtRequest::IsOutcomeUnknown(result)) status->ReloadAfterPayment(result);
}

}  // namespace

Routine VtRequest::_GetShopNpc_GoodsList(bool isForce, bool isByLevelUp, bool isDailyReset) {
    PacketWait wait(eVtLock::_GetShopNpcGoods);
    const auto order = std::make_shared<ListOrder>(isForce, isByLevelUp);
    if (IsLive()) {
        GetNpcShopGoodsReq req;
        req.isForceUpdate = isForce;
        const auto request = VtNetwork::RequestNimbo(req, OnSuccessOrOffline(Res_GetShopNpcGoodsList_Nimbo, order));
        co_await request;
        // Only a forced refresh costs something, so an ordinary load that gets no reply is simply
        // left as it is.
        if (isForce) ReloadUnlessAnswered(request.GetResult());
        // Sets the next refresh whether or not the request succeeded. It waits for the reply
        // first, so that the handler has already run.
        if (isDailyReset) CDShopNpc::Get()->SetUpdateTime(VtUtil::GetNextDailyResetTime(eStandardTime::Kst));
    } else {
        REQ_GOODS_NPCSHOP req;
        req.IsForceUpdate = isForce;
        co_await VtNetwork::Request(req, OnSuccess(Res_GetShopNpcGoodsList_Client, order));
    }
    // Update the window even if the request has failed. The window then shows the goods that were loaded before.
    VtUIWindowShopNpc* window = VtUIMode::WindowShopNpc().IfShown();
    // The window was closed during the wait or never opened. The flag is cleared, because no
    // window is left for the reply to fill.
    if (!window)
        CDShopNpc::Get()->IsUpdateList = false;
    else if (order->isForce && order->hasArrived)
        window->UpdateStockProcess();
    else
        window->UpdateShopNpcWindow(true);
}

Routine VtRequest::_ShopNpc_GoodsPassStockTime(int32_t goodsId) {
    PacketWait wait(eVtLock::CheckOnce);
    if (!IsLive()) {
        REQ_GOODS_PASS_STOCKTIME req;
        req.ShopGoodsId = goodsId;
        co_await VtNetwork::Request(req, OnSuccess(Res_ShopNpc_GoodsPassStockTime_Client));
    } else if (DBC_ShopGoods::GetData(goodsId, true)) {
        SetStockTimeOfNpcShopReq req;
        req.shopId = goodsId;
        // The check for changed goods wraps the normal handler, so a reply about goods that are
        // gone never reaches the wallet or the marks.
        co_await VtNetwork::RequestNimbo(
            req, UnlessNpcGoodsHaveChanged(OnSuccessOrOffline(Res_ShopNpc_GoodsPassStockTime_Nimbo, goodsId)));
    }
}

void VtRequest::TellThatNpcGoodsHaveChanged() {
    // The item window goes first, as it may show goods that the shop no longer offers.
    if (VtUIWindowItemInfo* info = VtUIMode::WindowItemInfo().IfShown()) info->CloseItemInfoWindow();
    if (VtUIWindowShopNpc* cart = VtUIMode::WindowShopNpc().IfShown()) cart->UpdateLayoutScroll(false);
    VtString::MsgBox(Ref_MessageBox::Shop_Stock_Time_Error);
}

bool VtRequest::LoadIfNpcGoodsHaveChanged(Ref_CmdResult cmdResult) {
    // Any other result, including other errors, is left to the caller's own handler.
    if (cmdResult != Ref_CmdResult::NIMBO_NOTEXISTDATA) return false;
    TellThatNpcGoodsHaveChanged();
    // Not forced, so the player isn't charged for this load. It runs as a task of its own, because
    // this function is no routine and can't wait for it.
    VtTask::Request(_GetShopNpc_GoodsList(false, false, false));
    return true;
}
