#include "game/devtools/VtRequestDeveloper.h"

#include "game/NotBuilt.h"
#include "generated/net/dbplayer.h"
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

Routine VtRequest::_CashPromotionLogin_Client() {
    NotBuilt();
    co_return;
}

Routine VtRequest::_CashPromotionLvUp_Client() {
    NotBuilt();
    co_return;
}
