/*
 * Sends the gift shop's two requests, for a page of the gift history and for buying a gift, and
 * handles their replies. Both coroutines give up at once if IsLive() is false. Otherwise they hold
 * a PacketWait until the reply has been handled.
 */
#include "game/shop/gift/VtRequestGift.h"

#include "data/text/VtString.h"
#include "game/server/IsLive.h"
#include "game/server/OnSuccess.h"
#include "game/shop/gift/VtUIWindowGiftHistory.h"
#include "game/shop/gift/VtUIWindowPopupGiftWrite.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/net/shop.h"
#include "ui/window/VtUIMode.h"

namespace {

// `page` is the one that was asked for, passed along so that the window can tell where the entries
// belong.
void OnRes_PresentHistory_Nimbo(CDUser&, const GetPresentHistoryRes& res, ListPage page) {
    if (VtUIWindowGiftHistory* window = VtUIMode::WindowGiftHistory()) window->AddHistoryData(page, res);
}

eCommonResponse OnRes_BuyPresentGoods(Ref_CmdResult result, BuyPresentGoodsRes& res) {
    if (VtRequest::TellIfTooEarlyToPay(result)) return eCommonResponse::PassThrough;
    const bool isSent = result == Ref_CmdResult::SUCCESS;
    // Only success and the shop's own failure are dealt with here; other results are passed on
    // with NextExecute.
    if (!isSent && result != Ref_CmdResult::PRESENT_SHOP_BUY_FAILED) return eCommonResponse::NextExecute;
    if (isSent && CDUser::Mine()) CDUser::Mine()->UpdateByPresentGoods_Nimbo(res);
    VtString::MsgBox(isSent ? Ref_MessageBox::PresentShop_Buy_Success : Ref_MessageBox::PresentShop_Buy_Failed);
    VtUIWindowPopupGiftWrite* popup = VtUIMode::WindowPopupGiftWrite().IfShown();
    // The popup is told of the success before it is closed. After a failure it closes without that
    // call, and the friend screen opens.
    if (popup && isSent) popup->OnSent();
    VtUIWindow::CloseWindow(popup);
    if (!isSent) VtUIMode::Begin(eVtUIMode::Friend_home, VtUIMode::useWindowTask);
    return eCommonResponse::PassThrough;
}

}  // namespace

Routine VtRequest::_GetPresentHistoryReq(ListPage page) {
    constexpr int32_t limit = 20;
    if (!IsLive()) co_return;
    // A local of the coroutine, so it lasts across the `co_await` below.
    PacketWait wait(eVtLock::_GetPresentHistoryReq);
    co_await VtNetwork::RequestNimbo(page.Ask<GetPresentHistoryReq>(limit),
                                     OnSuccess(OnRes_PresentHistory_Nimbo, page));
}

Routine VtRequest::_BuyPresentGoodsReq(int32_t presentShopId, std::string receiverId, std::string message) {
    if (!IsLive()) co_return;
    PacketWait wait(eVtLock::_BuyPresentGoodsReq);
    BuyPresentGoodsReq req;
    req.presentShopId = presentShopId;
    req.receiverId = receiverId;
    req.presentMessage = message;
    co_await VtNetwork::RequestNimbo(req, OnRes_BuyPresentGoods);
}
