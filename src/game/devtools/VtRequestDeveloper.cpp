#include "game/devtools/VtRequestDeveloper.h"

#include "game/NotBuilt.h"
#include "game/server/OnSuccess.h"
#include "game/shop/promotion/VtCashPromotionMgr.h"
#include "generated/net/dbplayer.h"
#include "generated/net/localitems.h"
#include "net/VtCommandFunction.h"

Routine VtRequest::_AnswerLocally(std::shared_ptr<Req_Base> packet, std::shared_ptr<VtCommandFunction> func,
                                  double waitForSeconds) {
    NotBuilt();
    co_return;
}

Routine VtRequest::_Login_Client() {
    NotBuilt();
    co_return;
}

Routine VtRequest::_CreateUser_Client(std::shared_ptr<CreateUserReq> looks) {
    NotBuilt();
    co_return;
}

std::shared_ptr<VtDBUser> VtRequest::OpenLocalUser() { return NotBuilt(std::shared_ptr<VtDBUser>()); }

Routine VtRequest::_LoginBonus_Client() {
    NotBuilt();
    co_return;
}

Routine VtRequest::_LoginBonusMonthly_Client() {
    NotBuilt();
    co_return;
}

static void Res_CashPromotionLogin_Client(CDUser&, const RES_CASHPROMOTION_LOGIN& res) {
    if (VtCashPromotionMgr* promotions = VtCashPromotionMgr::Get()) promotions->SetLogin_Client(res);
}

Routine VtRequest::_CashPromotionLogin_Client() {
    co_await VtNetwork::Request(REQ_CASHPROMOTION_LOGIN(), OnSuccess(Res_CashPromotionLogin_Client));
}

static void Res_CashPromotionLvUp_Client(CDUser&, const RES_CASHPROMOTION_LVUP& res) {
    if (VtCashPromotionMgr* promotions = VtCashPromotionMgr::Get()) promotions->SetLvUp_Client(res);
}

Routine VtRequest::_CashPromotionLvUp_Client() {
    co_await VtNetwork::Request(REQ_CASHPROMOTION_LVUP(), OnSuccess(Res_CashPromotionLvUp_Client));
}
