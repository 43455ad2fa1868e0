// Replaces src/game/devtools in programs for players. The functions that the game calls do nothing here.
#include "game/devtools/VtRequestDeveloper.h"
#include "generated/net/items.h"
#include "generated/net/player.h"
#include "net/VtCommandFunction.h"

void AddLocalLogin(Node&) {}
std::shared_ptr<CDUICheatConsole> MakeCheatConsole() { return nullptr; }

Routine VtRequest::_AnswerLocally(std::shared_ptr<Req_Base>, std::shared_ptr<VtCommandFunction> func, double) {
    func->Execute(Ref_CmdResult::UNDEFINED_REQUEST);
    co_return;
}
Routine VtRequest::_Login_Client() { co_return; }
Routine VtRequest::_CreateUser_Client(std::shared_ptr<CreateUserReq>) { co_return; }
std::shared_ptr<VtDBUser> VtRequest::OpenLocalUser() { return nullptr; }
void VtRequest::DrawLuckyBox_Client(int32_t, int32_t, int64_t) {}
GetUserCollectionBookItemRes VtRequest::GetCollections_Client() { return {}; }

Routine VtRequest::_LoginBonus_Client() { co_return; }
Routine VtRequest::_LoginBonusMonthly_Client() { co_return; }
Routine VtRequest::_CashPromotionLogin_Client() { co_return; }
Routine VtRequest::_CashPromotionLvUp_Client() { co_return; }
Routine VtRequest::_VoyageSeason_Client() { co_return; }
