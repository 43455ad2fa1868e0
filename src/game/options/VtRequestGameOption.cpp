/*
 * Sends the requests behind the options and carries the answers into the player's profile and the
 * open windows. Each request is a coroutine that holds a PacketWait while it waits. A nickname
 * change takes one of two ways, depending on IsLive, but both end in the same nickname window,
 * which also learns of a refusal.
 */
#include "game/options/VtRequestGameOption.h"

#include "game/channel/VtChannelMgr.h"
#include "game/options/VtUIWindowGameOption.h"
#include "game/options/VtUIWindowNickNameChange.h"
#include "game/player/CDProfile.h"
#include "game/server/IsLive.h"
#include "game/server/OnSuccess.h"
#include "game/startup/VtGlobalGameStatusMgr.h"
#include "game/timeline/feed/ArticlePlace.h"
#include "generated/enums/Ref_CmdResult.h"
#include "generated/net/localaccount.h"
#include "generated/net/player.h"
#include "generated/net/profile.h"
#include "ui/window/VtUIMode.h"

namespace {

void OnResAllowGift_Nimbo(CDUser& me, const Res_Nimbo&, int32_t presentAllowType) {
    me.Profile->SetPresentAllowType(presentAllowType);
}

void OnResChangeNickName_Nimbo(CDUser& me, const ChangeNicknameRes& data, const std::string& nickName) {
    // Only the error code 0 changes the profile. The new name is taken from the request, and it is
    // stored before SignMyWords reads the profile.
    if (data.errorCode == 0) {
        me.Profile->SetByDB(data.money);
        me.Profile->SetNickName(nickName);
        SignMyWords(*me.Profile);
        VtChannelMgr::ShowChangesToOthers();
    }
    if (VtUIWindowNickNameChange* window = VtUIMode::WindowNickNameChange()) window->OnResChangeNickname_Nimbo(data);
}

// Handles the reply in the developer mode, in which the device answers instead of the server.
eCommonResponse OnResChangeNickName_Client(Ref_CmdResult cmdResult, RES_CHANGE_NICKNAME& data) {
    VtUIWindowNickNameChange* window = VtUIMode::WindowNickNameChange();
    if (cmdResult != Ref_CmdResult::SUCCESS) {
        // The refusal is packed into the server's reply type, so the window handles errors of both
        // modes in one method.
        ChangeNicknameRes refusal;
        refusal.errorCode = int32_t(cmdResult);
        if (window) window->OnResChangeNickname_Nimbo(refusal);
        return eCommonResponse::PassThrough;
    }
    if (CDUser* me = CDUser::Mine()) {
        me->Profile->SetByDB(data.m_DbProfile);
        SignMyWords(*me->Profile);
    }
    if (window) window->OnResChangeNicname_Client(data);
    return eCommonResponse::PassThrough;
}

}  // namespace

Routine VtRequest::EditAllowGift(int32_t presentAllowType) {
    const PacketWait wait(eVtLock::CheckOnce);
    SetPresentAllowTypeReq req;
    req.presentAllowType = presentAllowType;
    co_await VtNetwork::RequestNimbo(req, OnSuccess(OnResAllowGift_Nimbo, presentAllowType));
    VtGlobalGameStatusMgr* status = VtGlobalGameStatusMgr::Get();
    // Runs after a refusal too. The profile changes only in the success handler, so in that case
    // its old value is written back over the player's choice.
    if (status && CDUser::Mine()) status->SetAllowGift(CDUser::Mine()->Profile->PresentAllowType());
    // If the options window is still open, show the choice that the server has stored.
    if (VtUIWindowGameOption* window = VtUIMode::WindowGameOption().IfShown()) window->ShowAllowGift();
}

Routine VtRequest::_ChangeNickName(std::string nickName, int32_t cash) {
    PacketWait wait(eVtLock::_ChangeNickName);
    if (IsLive()) {
        ChangeNicknameReq req;
        req.nickname = nickName;
        co_await VtNetwork::RequestNimbo(req, OnSuccess(OnResChangeNickName_Nimbo, nickName));
    } else {
        REQ_CHANGE_NICKNAME req;
        req.m_NickName = nickName;
        req.m_Cash = cash;
        co_await VtNetwork::Request(req, OnResChangeNickName_Client);
    }
}
