#include "game/options/VtRequestGameOption.h"

#include "game/options/VtUIWindowNickNameChange.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "generated/enums/eVtLock.h"
#include "generated/enums/Ref_CmdResult.h"
#include "generated/net/localaccount.h"
#include "generated/net/player.h"
#include "net/PacketWait.h"
#include "net/VtNetwork.h"
#include "ui/window/VtUIMode.h"

namespace {

eCommonResponse OnResAllowGift_Nimbo(Ref_CmdResult cmdResult, Res_Nimbo&) {
    return cmdResult == Ref_CmdResult::SUCCESS ? eCommonResponse::PassThrough : eCommonResponse::NextExecute;
}

eCommonResponse OnResChangeNickName_Nimbo(Ref_CmdResult cmdResult, ChangeNicknameRes& data) {
    if (cmdResult != Ref_CmdResult::SUCCESS) return eCommonResponse::NextExecute;
    if (VtUIWindowNickNameChange* window = VtUIMode::WindowNickNameChange()) window->OnResChangeNickname_Nimbo(data);
    return eCommonResponse::PassThrough;
}

eCommonResponse OnResChangeNickName_Client(Ref_CmdResult cmdResult, RES_CHANGE_NICKNAME& data) {
    if (cmdResult != Ref_CmdResult::SUCCESS) return eCommonResponse::NextExecute;
    if (CDUser* me = CDUser::Mine()) me->Profile->SetByDB(data.m_DbProfile);
    if (VtUIWindowNickNameChange* window = VtUIMode::WindowNickNameChange()) window->OnResChangeNicname_Client(data);
    return eCommonResponse::PassThrough;
}

}  // namespace

Routine VtRequest::EditAllowGift() {
    if (VtNetwork::Kind != eVtNetworkKind::Nimbo || !CDUser::Mine()) co_return;
    SetPresentAllowTypeReq req;
    req.presentAllowType = CDUser::Mine()->Profile->PresentAllowType();
    co_await VtNetwork::RequestNimbo(req, OnResAllowGift_Nimbo);
}

Routine VtRequest::_ChangeNickName(std::string nickName, int32_t cash) {
    PacketWait wait(eVtLock::_ChangeNickName);
    if (VtNetwork::Kind == eVtNetworkKind::Nimbo) {
        ChangeNicknameReq req;
        req.nickname = nickName;
        co_await VtNetwork::RequestNimbo(req, OnResChangeNickName_Nimbo);
    } else {
        REQ_CHANGE_NICKNAME req;
        req.m_NickName = nickName;
        req.m_Cash = cash;
        co_await VtNetwork::Request(req, OnResChangeNickName_Client);
    }
}
