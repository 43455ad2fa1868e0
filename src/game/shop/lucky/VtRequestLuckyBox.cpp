/*
 * Sends the lucky box requests and applies their replies: loading the catalogue and the daily
 * prize counts, buying draws, and exchanging mileage points for an item. The routines at the end
 * build a request and wait for it under a lock. The purchase handlers update the player first and
 * then pass the prizes to VtLuckyBoxMgr, which opens the result. If IsLive() is false,
 * SetDummyResult makes up the draws, the two loading routines send nothing, and an exchange uses a
 * different message. The manager must exist when a reply is applied.
 */
#include "game/shop/lucky/VtRequestLuckyBox.h"

#include "game/analytics/TallyPlayManager.h"
#include "game/analytics/VtTrackingMgr.h"
#include "game/channel/VtSquareMgr.h"
#include "game/field/objects/ObjectManager.h"
#include "game/items/CDInventory.h"
#include "game/items/ItemsChanged.h"
#include "game/player/CDHome.h"
#include "game/player/CDProfile.h"
#include "game/player/Wallets.h"
#include "game/server/IsLive.h"
#include "game/server/OnSuccess.h"
#include "game/server/RequestRules.h"
#include "game/shop/lucky/CDLuckyBoxInfo.h"
#include "game/shop/lucky/VtLuckyBoxMgr.h"
#include "game/shop/lucky/VtUIWindowLuckyBoxInfo.h"
#include "generated/net/localitems.h"
#include "generated/net/player.h"
#include "generated/net/shop.h"
#include "ui/window/VtUIMode.h"

namespace {

VtLuckyBoxMgr& Boxes() { return *VtLuckyBoxMgr::Get(); }
TallyPlayManager& Tally() { return TallyPlayManager::Instance(); }

// Creates a request, and fills in the members that all lucky box requests have.
template <class REQ>
REQ MakeRequest(int32_t luckyBoxId) {
    REQ req;
    req.luckyBoxId = luckyBoxId;
    req.luckyBoxGroupId = VtLuckyBoxMgr::ShowLuckyBoxGroup;
    // Outside a square, channelNumber keeps its default value, and so does fieldId if there is no
    // player.
    if (ObjectManager::GetCurFieldType() == FieldType::Square) req.channelNumber = VtSquareMgr::Get()->m_CurChannelID;
    if (const CDUser* me = CDUser::Mine()) req.fieldId = me->Home->CurrentFieldID();
    return req;
}

// SetWallet runs while the arguments are evaluated, so before the tally call and before
// SetBuyResult opens the result.
void Res_Buy_LuckyBox_Ticket(CDUser& me, const BuyLuckyBoxTicketReq& req, const BuyLuckyBoxTicketRes& res) {
    Tally().TPStashMachine_BuyLuckyBox_Ticket(req, res, SetWallet(me, res.money));
    me.UpdateByLuckyboxTicket_Nimbo(res);
    Boxes().SetBuyResult(res.rewardIds, false);
    VtTrackingMgr::BuyLuckyBox(req.luckyBoxId, req.count, true);
}

void Res_Buy_LuckyBox_Free(CDUser& me, const BuyFreeLuckyBoxReq& req, const BuyFreeLuckyBoxRes& res) {
    Tally().TPStashMachine_BuyLuckyBox_Free(req, res, SetWallet(me, res.money));
    me.UpdateByLuckyboxFree_Nimbo(res);
    Boxes().SetBuyResult({res.rewardId}, false);
    // The box is looked up again by id, because the catalogue may have been replaced while the
    // request was pending. If the reply has no free data, the box keeps its old data.
    if (const LuckyBoxPtr box = Boxes().FindBox(req.luckyBoxId); box && res.userLuckyBoxInfo)
        box->SetFreeData(*res.userLuckyBoxInfo);
}

void Res_Buy_LuckyBox_Goods(CDUser& me, const BuyLuckyBoxMoneyReq& req, const BuyLuckyBoxMoneyRes& res) {
    Tally().TPStashMachine_BuyLuckyBox_Goods(req, res, SetWallet(me, res.money));
    me.UpdateByLuckyboxGoods_Nimbo(res);
    Boxes().SetBuyResult(res.rewardIds, false);
    VtTrackingMgr::BuyLuckyBox(req.luckyBoxId, req.count, false);
}

template <class REQ, class RES>
RoutineHandle SendDraw(const REQ& req, void (*apply)(CDUser&, const REQ&, const RES&)) {
    // The callback keeps its own copy of the request, because it runs when the reply arrives and
    // can't rely on the caller's reference.
    return VtNetwork::RequestNimbo(req, [req, apply](Ref_CmdResult cmdResult, RES& res) {
        // The server can reject the time of sale even if isExpired() was false in BuyLuckyBox, so
        // the player gets the same message as there.
        if (cmdResult == Ref_CmdResult::INVALID_LUCKYBOX_ACTIVELTIME) {
            Boxes().ShowTimeoverMsgBox();
            return eCommonResponse::PassThrough;
        }
        // A success without a player is handed on like a failure, since there is nobody to apply
        // it to.
        if (cmdResult != Ref_CmdResult::SUCCESS || !CDUser::Mine()) return eCommonResponse::NextExecute;
        apply(*CDUser::Mine(), req, res);
        VtUtil::UpdateUIByChange();
        return eCommonResponse::PassThrough;
    });
}

void ShowExchanged(int32_t luckyBoxRewardId) {
    VtUIWindow::CloseWindow(VtUIMode::WindowLuckyBoxMPointChange().GetWindow());
    VtUIWindow::CloseWindow(VtUIMode::WindowLuckyBoxMPointInfo().GetWindow());
    Boxes().SetBuyResult({luckyBoxRewardId}, true);
}

void Res_ChangeMPointToItem_Nimbo(CDUser& me, const BuyLuckyBoxGoodsRes& res, BuyLuckyBoxGoodsReq req) {
    Tally().TPStashMachine_BuyLuckyBox_Goods_MPoint(req, res, SetWallet(me, res.money));
    me.UpdateByLuckyBoxMPoint_Nimbo(res);
    ShowExchanged(req.luckyBoxRewardId);
}

void Res_ChangeMPointToItem_Client(CDUser& me, const RES_CHANGEMPOINTTOITEM& res, int32_t luckyBoxRewardId) {
    if (res.m_dbProfile) me.Profile->SetByDB(*res.m_dbProfile);
    me.Inventory->SetByModifiedInfo(res.m_modifiedInfo.Get(), me.PostBox.get());
    ShowExchanged(luckyBoxRewardId);
}

void Res__Daily_LuckyBoxRewardCount(CDUser&, const GetDailyLuckyBoxRewardCountRes& res) {
    Boxes().SetLuckyBoxDailyReward(res.rewardCounts);
}

eCommonResponse OnRes_LuckyBox_GetLuckyBox(Ref_CmdResult cmdResult, GetLuckyBoxRes& res) {
    // Session failures are handed on. Any other failure ends here, and the old catalogue stays in
    // use.
    if (VtRequest::IsSessionFailure(cmdResult)) return eCommonResponse::NextExecute;
    if (cmdResult != Ref_CmdResult::SUCCESS) return eCommonResponse::PassThrough;
    Boxes().SetByNimbo(res.luckyBoxes, res.userLuckyBoxInfos);
    // SetByNimbo updates the boxes that stay on sale in place, so an open window only has to
    // refresh its terms.
    if (VtUIWindowLuckyBoxInfo* info = VtUIWindowLuckyBoxInfo::Window().IfShown()) info->UpdateTerms();
    return eCommonResponse::PassThrough;
}

}  // namespace

Routine VtRequest::_LuckyBox_GetLuckyBox() {
    PacketWait wait(eVtLock::_GetLuckyBox);
    if (IsLive()) co_await VtNetwork::RequestNimbo(GetLuckyBoxReq(), OnRes_LuckyBox_GetLuckyBox);
}

Routine VtRequest::_Daily_LuckyBoxRewardCount(int32_t luckyBoxId) {
    PacketWait wait(eVtLock::CheckOnce);
    GetDailyLuckyBoxRewardCountReq req;
    req.luckyBoxId = luckyBoxId;
    if (IsLive()) co_await VtNetwork::RequestNimbo(req, OnSuccess(Res__Daily_LuckyBoxRewardCount));
    // This also runs if no request was sent, and the list then shows the counts that are already
    // stored.
    if (VtUIWindowLuckyBoxInfo* info = VtUIWindowLuckyBoxInfo::Window().IfShown()) info->UpdateLayoutScroll();
}

// The ticket test comes before the free test, so a free box that is bought with tickets sends the
// ticket request. Holding the box by value keeps it alive during the wait.
Routine VtRequest::_Buy_LuckyBox(LuckyBoxPtr box, bool bUseTicket, bool bBuyTen, bool bAdBuy) {
    if (!box) co_return;
    PacketWait wait(eVtLock::CheckOnce);
    if (!IsLive()) {
        Boxes().SetDummyResult();
    } else if (bUseTicket) {
        auto req = MakeRequest<BuyLuckyBoxTicketReq>(box->LBId());
        req.ticketItemId = box->ticketId();
        // Ten draws with tickets ask for TicketLBMaxCount() draws, while ten draws with money ask
        // for TenDraws.
        req.count = bBuyTen ? CDLuckyBoxInfo::Get()->TicketLBMaxCount() : 1;
        co_await SendDraw(req, Res_Buy_LuckyBox_Ticket);
    } else if (box->IsFree()) {
        // bBuyTen has no effect here: this request sets no count, and its reply brings a single
        // prize.
        auto req = MakeRequest<BuyFreeLuckyBoxReq>(box->LBId());
        req.adBuy = bAdBuy;
        co_await SendDraw(req, Res_Buy_LuckyBox_Free);
    } else {
        auto req = MakeRequest<BuyLuckyBoxMoneyReq>(box->LBId());
        req.count = bBuyTen ? VtLuckyBoxData::TenDraws : 1;
        co_await SendDraw(req, Res_Buy_LuckyBox_Goods);
    }
}

Routine VtRequest::_ChangeMPointToItem(int32_t luckyBoxId, int32_t luckyBoxRewardId) {
    PacketWait wait(eVtLock::CheckOnce);
    auto req = MakeRequest<BuyLuckyBoxGoodsReq>(luckyBoxId);
    req.luckyBoxRewardId = luckyBoxRewardId;
    if (IsLive()) {
        // The request is passed twice: once to be sent, and once for the handler, which takes the
        // reward id from it.
        co_await VtNetwork::RequestNimbo(req, OnSuccess(Res_ChangeMPointToItem_Nimbo, req));
        co_return;
    }
    // The place and the group are copied from the request that MakeRequest filled in, so both
    // kinds of message carry the same values.
    REQ_CHANGEMPOINTTOITEM local;
    local.m_luckyBoxId = luckyBoxId;
    local.m_luckyBoxRewardId = luckyBoxRewardId;
    local.m_channelNumer = req.channelNumber;
    local.m_luckyBoxGroupId = req.luckyBoxGroupId;
    local.m_fieldId = req.fieldId;
    co_await VtNetwork::Request(local, OnSuccess(Res_ChangeMPointToItem_Client, luckyBoxRewardId));
}
