// Decides how the game goes on after a failed reply. For successful replies, see game/server/ReplyChanges.h.
#include "core/diagnostics/VtUtilCrash.h"
#include "data/store/VtGameDataMgr.h"
#include "data/text/VtString.h"
#include "engine/device/Device.h"
#include "engine/scene/Clock.h"
#include "game/platform/VtPlatformMgr.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/server/IsLive.h"
#include "game/server/ReplyChanges.h"
#include "game/server/RequestRules.h"
#include "game/server/ResultName.h"
#include "game/startup/VtGlobalGameStatusMgr.h"
#include "game/tutorial/VtTutorialManager.h"
#include "generated/data/DBC_CmdResult.h"
#include "generated/enums/Ref_FreeBundleString.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Type_CmdResultAction.h"
#include "generated/net/session.h"
#include "net/VtGameServer.h"
#include "ui/common/MessageBoxAnswers.h"
#include "ui/common/VtUIGlobalCommon.h"

namespace {

// Whether a reply belongs to a login. While the game logs in to the game server, every reply does. During the prologue,
// only the reply to a new account's login does.
bool IsLoggingIn(const Type& resType) {
    return VtGameStatus::Get() == eVtGameStatus::GameServerConnect ||
           (VtGameStatus::Get() == eVtGameStatus::Prologue && &resType == &TypeOf<Login2Res>());
}

// Chooses what the game does after a failed reply. Most actions come from the table CmdResult.
Type_CmdResultAction ActionFor(const Type& resType, Ref_CmdResult result) {
    if (IsDeveloperMode())
        return VtGameStatus::Get() == eVtGameStatus::Playing ? Type_CmdResultAction::OnlyPopup
                                                             : Type_CmdResultAction::None;
    if (IsLoggingIn(resType)) return Type_CmdResultAction::ReLogin;
    const Row<DBC_CmdResult> row = VtGameDataMgr::IsUsable() ? DBC_CmdResult::GetData(result, false) : nullptr;
    return row ? row->ResultAction : Type_CmdResultAction::ReLogin;
}

// Whether the result reports a lost connection that is open again by now.
bool IsConnectedAgain(Ref_CmdResult result) {
    const bool isAboutConnection = result == Ref_CmdResult::CONNECT_ERROR ||
                                   result == Ref_CmdResult::SERVER_CONNECT_FAILED ||
                                   result == Ref_CmdResult::NIMBO_SERVERCONNECTIONFAILED;
    return isAboutConnection && VtGameServer::IsOpen();
}

// The action that loads everything again: a reconnect during play, and a new login before play has begun.
Type_CmdResultAction ActionToReload() {
    return VtGameStatus::IsPlaying() ? Type_CmdResultAction::ReConnect : Type_CmdResultAction::ReLogin;
}

bool IsInGuild() {
    const CDUser* me = CDUser::Mine();
    return me && me->Profile->isJoinedGuild();
}

}  // namespace

eCommonResponse VtGlobalGameStatusMgr::GameServer_PreCommonResult(const Type& resType, Ref_CmdResult cmdResult) {
    if (cmdResult != Ref_CmdResult::SUCCESS) return eCommonResponse::NextExecute;
    const VtPlatformMgr* platform = VtPlatformMgr::Get();
    const bool wasSentBeforePause = &resType == &TypeOf<GoBackgroundRes>() || (platform && platform->IsResumeDue());
    if (!wasSentBeforePause) isBack = false;
    if (VtTutorialManager* tutorial = VtTutorialManager::Running()) tutorial->SetResStatus(resType, cmdResult);
    return eCommonResponse::NextExecute;
}

void VtGlobalGameStatusMgr::GameServer_PostCommonResult(const Type& resType, Ref_CmdResult cmdResult) {
    if (VtGameServer::IsKicked) return;  // a message is open, and closing it ends the game
    const std::string title = Format("GameServerError [ {0} ]", resType.name);
    const std::string reason = Format("cmdResult = {0}", NameOf(cmdResult));
    switch (cmdResult) {
        case Ref_CmdResult::SUCCESS:
        case Ref_CmdResult::REFRESHED_GAME_DATA:
        case Ref_CmdResult::NIMBO_APPTERMINATE:
            return;
        case Ref_CmdResult::GAMESERVER_CALLBACK_TIMEOUT:
            VtUtil::Crash_Exception(title, reason, 2);
            // If a purchase gets no reply, the game loads everything again to find out whether the player has paid.
            if (IsLoggingIn(resType))
                Start(_GameServerError(cmdResult, Type_CmdResultAction::ReLogin));
            else if (VtRequest::IsPaidReply(resType))
                ReloadAfterPayment(cmdResult);
            return;
        case Ref_CmdResult::INVALID_SESSION_USER_ID:
            if (isBack) return SetCurrentStatus(eVtGameStatus::ReLogin);
            VtString::MsgBox(Ref_FreeBundleString::Login_Conflict, OnOkYes(VtUtil::ApplicationQuit));
            return;
        default:
            break;
    }
    Type_CmdResultAction action = ActionFor(resType, cmdResult);
    if (action == Type_CmdResultAction::None) return;
    // If a purchase gets no readable reply, the player may still have paid. So the game loads everything again.
    if (action != Type_CmdResultAction::ReLogin && VtRequest::IsPaidReply(resType) &&
        VtRequest::IsOutcomeUnknown(cmdResult))
        action = ActionToReload();
    VtUtil::Crash_Exception_AddString(title, reason, "_" + NameOf(cmdResult));
    Start(_GameServerError(cmdResult, action));
}

void VtGlobalGameStatusMgr::ReloadAfterPayment(Ref_CmdResult cmdResult) {
    Start(_GameServerError(cmdResult, ActionToReload()));
}

// Waits for the push about the player's removal from the guild. The server may refuse a request shortly before it sends
// this push.
static Routine WaitForGuildPush() {
    constexpr double MostSeconds = 2;
    const double until = Clock::UnscaledTime() + MostSeconds;
    while (IsInGuild() && Clock::UnscaledTime() < until) co_await NextFrame();
}

Routine VtGlobalGameStatusMgr::_GameServerError(Ref_CmdResult cmdResult, Type_CmdResultAction resultAction) {
    if (cmdResult == Ref_CmdResult::GUILD_MEMBER_NOT_JOINED) {
        co_await WaitForGuildPush();
        if (!IsInGuild()) {
            VtString::MsgBox(Ref_MessageBox::Banned_From_Guild);
            co_return;
        }
    }
    constexpr Ref_FreeBundleString message = Ref_FreeBundleString::QvGameServer_Error;
    const auto isTold = [] {
        VtUIGlobalCommon* common = VtUIGlobalCommon::Get();
        return common && common->IsHaveMsgBox(message);
    };
    // If the player can play on, the message box also explains the error in words.
    const bool goesOn = resultAction == Type_CmdResultAction::OnlyPopup || resultAction == Type_CmdResultAction::Retry;
    const Row<DBC_CmdResult> row =
        goesOn && VtGameDataMgr::IsUsable() ? DBC_CmdResult::GetData(cmdResult, false) : nullptr;
    // Unlike _MsgBox, MsgBoxAddString would open a second box if the first one is still open.
    if (!row)
        co_await VtString::_MsgBox(message, {}, int32_t(cmdResult));
    else if (!isTold())
        VtString::MsgBoxAddString(message, "\n" + row->GetName(), {}, int32_t(cmdResult));
    while (isTold()) co_await NextFrame();
    if (resultAction == Type_CmdResultAction::ReLogin) SetCurrentStatus(eVtGameStatus::ReLogin);
    if (resultAction == Type_CmdResultAction::ReConnect && !IsConnectedAgain(cmdResult))
        SetCurrentStatus(eVtGameStatus::ReConnect);
}

void VtGlobalGameStatusMgr::GameServer_BasePreCommonRes(const Res_Base* resBase, const Res_NimboSubInfo* subInfo,
                                                        bool) {
    if (CurrentStatusIsPlaying()) ReplyChanges::BeforeHandler(resBase, subInfo);
}

void VtGlobalGameStatusMgr::GameServer_BasePostCommonRes(const Res_Base* resBase, const Res_NimboSubInfo* subInfo,
                                                         bool) {
    if (CurrentStatusIsPlaying()) ReplyChanges::AfterHandler(resBase, subInfo);
}

void VtGlobalGameStatusMgr::RestartAppForAOS() { Device::Get().Restart(); }
