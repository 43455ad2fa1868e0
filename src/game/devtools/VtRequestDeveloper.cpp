#include "game/devtools/VtRequestDeveloper.h"

#include "game/NotBuilt.h"
#include "game/quest/bonus/CDLoginBonus.h"
#include "game/quest/bonus/CDLoginBonusMonthly.h"
#include "game/server/OnSuccess.h"
#include "game/shop/promotion/VtCashPromotionMgr.h"
#include "generated/net/dbplayer.h"
#include "generated/net/localitems.h"
#include "generated/net/localprogress.h"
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

static void Res_LoginBonus_Client(CDUser& me, const RES_LOGINBONUS& res) { me.LoginBonus->SetByClient(res); }

Routine VtRequest::_LoginBonus_Client() {
    co_await VtNetwork::Request(REQ_LOGINBONUS(), OnSuccess(Res_LoginBonus_Client));
}

static void Res_LoginBonusMonthly_Client(CDUser& me, const RES_LOGINBONUSMONTHLY& res) {
    me.LoginBonusMonthly->SetByClient(res);
}

Routine VtRequest::_LoginBonusMonthly_Client() {
    co_await VtNetwork::Request(REQ_LOGINBONUSMONTHLY(), OnSuccess(Res_LoginBonusMonthly_Client));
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
