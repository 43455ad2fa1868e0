#include "core/diagnostics/VtUtilCrash.h"
#include "core/state/VtGameStatus.h"
#include "core/tasks/VtTask.h"
#include "engine/base/Format.h"
#include "engine/scene/Clock.h"
#include "game/channel/VtChannelMgr.h"
#include "game/dress/CDEditModeCharacterEquip.h"
#include "game/edit/CDEditMode.h"
#include "game/field/objects/ObjectManager.h"
#include "game/guild/office/VtRequestGuild.h"
#include "game/hud/CDHudDisplay.h"
#include "game/mail/VtNetNimboMsg_Post.h"
#include "game/options/VtUIWindowGameOption.h"
#include "game/platform/MaskId.h"
#include "game/platform/PlatformAnswer.h"
#include "game/platform/VtPlatformMgr.h"
#include "game/quest/board/VtRequestBoard.h"
#include "game/server/IsLive.h"
#include "game/server/VtGameServerMessage.h"
#include "game/shop/lucky/VtLuckyBoxMgr.h"
#include "game/shop/market/VtRequestMarket.h"
#include "game/social/food/VtRequestFood.h"
#include "game/social/guestbook/VtRequestGuestBook.h"
#include "game/startup/VtGlobalGameStatusMgr.h"
#include "game/startup/VtRequestLogin.h"
#include "game/timeline/comments/VtRequestComment.h"
#include "generated/enums/eVtLock.h"
#include "generated/enums/FieldType.h"
#include "generated/enums/Ref_CmdResult.h"
#include "generated/enums/Ref_FreeBundleString.h"
#include "generated/enums/Ref_RewardType.h"
#include "generated/net/session.h"
#include "net/PacketWait.h"
#include "net/VtNetwork.h"
#include "ui/widgets/TextDraft.h"
#include "ui/window/VtUIMode.h"

namespace {

// Connects to the game server if necessary. Requests are allowed at once, because VtGameServer keeps them until the
// connection is open.
void ConnectAgain() {
    VtGameServer::ConnectGameServerOnlyNotOpen({});
    VtNetwork::IsCanRequestNimbo = true;
}

// Wraps a request for news, so that it has the name _News in VtTask's queue. If it kept its own name, VtTask would drop
// a window's later request for the same data.
Routine _News(Routine request) { co_await std::move(request); }

// Queues one request at a time, so that the player's own requests can go in between.
Routine _AllNews(std::shared_ptr<bool> heldUntilTheEnd) {
    constexpr Routine (*requests[])() = {
        VtRequest::GetGuestBook_UnreadCount, VtRequest::_Timeline_GetPlayerNoticeCount,
        VtRequest::_Get_Market_News,         [] { return VtRequest::_Get_Request_List(false); },
        VtRequest::_Get_Food_News,           VtRequest::_GetGuildAnswer};
    for (const auto request : requests) {
        while (VtTask::CanAddTask()) co_await NextFrame();
        if (!VtGameStatus::IsPlaying()) co_return;  // the player has logged out or deleted the account meanwhile
        VtTask::Request(_News(request()), VtTask::ALLOW_SAME_NAME);
    }
}

// Logs in again if the device's clock was changed during the pause. Queue this routine behind a request, because the
// reply brings the server's time.
Routine _CheckClock(double gapBefore) {
    VtRequest::CheckServerTimeGap(gapBefore);
    co_return;
}

bool IsEditing() {
    const CDEditMode& edit = *CDEditMode::Get();
    return edit.IsEditMode() && (edit.IsCanRevert() || edit.EditCharactrEquip->IsEnabledConfirm());
}

// Whether the game still has to show a reward: a lucky box's contents, or icons that will fly to the HUD.
bool IsRewardHeld() {
    using enum Ref_RewardType;
    return VtLuckyBoxMgr::IsShowLBResult ||
           std::ranges::any_of(std::array{GOLD, CASH, HEART, STARJEWEL, EXP, ITEM}, [](Ref_RewardType type) {
               const CDHudValue* value = CDHudDisplay::FindValue(type);
               return value && value->Status() == eVtHudStatus::WaitResultObj;
           });
}

// Whether a new login would discard the player's unfinished work, such as changes in edit mode, a text or a waiting
// request.
bool HasUnfinished() {
    if (TextDraft::IsAnyOpen() || VtUIMode::WindowAccountCreate().IsShown()) return true;
    return VtGameStatus::IsPlaying() && (IsEditing() || IsRewardHeld() || VtTask::CanAddTask());
}

}  // namespace

void VtPlatformMgr::GameServer_Connection_Listener(eVtGameServerState state, const PzResult&) {
    const bool isConnected = state == eVtGameServerState::Connected;
    if (state != eVtGameServerState::ConnectionFailed && VtGlobalGameStatusMgr::IsInstancing())
        VtGlobalGameStatusMgr::Get()->SettingNoticeBarProcess(isConnected);
    CurrentGameServerState = state;
    if (!isConnected || !VtGameStatus::IsPlaying()) return;
    if (VtChannelMgr* channel = VtChannelMgr::InChannel()) channel->_ChannelReJoin();
    AskForNews();  // only after a reconnect: a login fetches the news itself
}

// Requests the news that the server couldn't push while there was no connection. Does nothing while the requests of an
// earlier call are still running.
void VtPlatformMgr::AskForNews() {
    if (!newsUnderWay.expired()) return;
    const auto token = std::make_shared<bool>();
    newsUnderWay = token;
    for (const char* boxId : {VtNetNimboMsg_Post::AdminMessageBoxId, VtNetNimboMsg_Post::SystemMessageBoxId})
        VtNetNimboMsg_Post::LoadUnreadMessageCount(boxId);
    Start(_AllNews(token));
}

void VtPlatformMgr::OnPause(bool paused) {
    if (paused && VtGameStatus::IsPlaying()) Write_SummaryLog(eSummaryLog::clienttest_pausecount);
    const ePauseStatus now = paused ? ePauseStatus::PauseTrue : ePauseStatus::PauseFalse;
    if (PauseStatus == now) return;
    PauseStatus = now;
    // If the game is paused again before it has fully resumed, both pauses count as one.
    if (paused && !isResumeDue) {
        PauseStartTime = Date(Clock::UtcTicks());
        wasUnfinished = HasUnfinished();
        if (VtUIWindowGameOption* options = VtUIMode::WindowGameOption().IfShown()) options->SendAllowGift();
    }
    // A long pause leads to a new login, which would discard the player's unfinished work. So if there was such work,
    // the pause counts as 0 seconds.
    const bool isCounted = !paused && !wasUnfinished;
    const double elapsed =
        isCounted ? std::chrono::duration<double>(Date(Clock::UtcTicks()) - PauseStartTime).count() : 0;
    if (Status == eStatus::None) return;

    const bool isLoggedIn = Status == eStatus::AuthLogin;
    if (paused && isLoggedIn) {
        VtRequest::Do_GoBackground();
        VtGameServer::Rest();
    }
    if (paused || !isLoggedIn) VtNetwork::IsCanRequestNimbo = false;

    if (!IsIgnoreApplicationPause) {
        if (paused && IsPauseToReConnectCheck) IsPauseToReConnectCheckMode = true;
        if (IsAutoPauseQvin) {
            resume.Stop();
            isResumeDue = true;
            if (paused) return Services::Get().session->Pause([](const PzResult&) {});
            const int32_t exitSeconds = Option().ExitSeconds;
            if (exitSeconds <= 0 || elapsed < exitSeconds) return StartResume(elapsed);
            return Ask(Ref_FreeBundleString::LongTime_Game_Exit, "resume", [](bool isOk) {
                if (isOk) VtUtil::ApplicationQuit();
            });
        }
    }
    if (!paused && isLoggedIn) ConnectAgain();
}

void VtPlatformMgr::StartResume(double elapsedPauseSeconds) {
    resume.Stop();
    resume = Start(_Resume(elapsedPauseSeconds));
}

Routine VtPlatformMgr::_Resume(double elapsedPauseSeconds) {
    std::optional<PacketWait> wait(eVtLock::_Resume);
    co_await NextFrame();
    const bool checkServerTimeGap = !VtNetwork::isFirstServerTime;
    const double backupPacketRecvTimeGap = std::chrono::duration<double>(VtNetwork::PacketRecvTimeGap).count();

    PlatformAnswer<> answer;
    for (int32_t retryCount = 0;; ++retryCount) {
        answer = {};
        const double calledAt = Clock::RealTime();
        Services::Get().session->Resume(answer);
        while (!answer) co_await NextFrame();
        const VtInfoDeskOption& option = Option();
        if (answer->isSuccess || !IsNetworkFailure(answer->code) || retryCount >= option.RetryCount ||
            Clock::RealTime() - calledAt >= option.RetryAllowSeconds)
            break;
    }
    wait.reset();
    if (!answer->isSuccess) {
        IsPauseToReConnectCheckMode = false;
        Failed_AuthResume(elapsedPauseSeconds, answer->code, answer->description);
        co_return;
    }

    const auto player = Services::Get().session->GetCurrentPlayer();
    if (!player || !player->idpProfile) {
        IsPauseToReConnectCheckMode = isResumeDue = false;
        if (Status != eStatus::AuthLogin) co_return;
        const auto answered = [](bool isOk) {
            if (isOk) VtUtil::ApplicationQuit();
        };
        Ask(Ref_FreeBundleString::QvAuth_Resume_Failed, "resume", answered, "idpAccount is null");
        co_return;
    }

    // The check may show a system prompt, which pauses and resumes the game. This code then runs again, but must not
    // start a second check.
    if (!permissionCheck.IsRunning()) permissionCheck = Start(_CheckAndroidPermission());
    co_await permissionCheck;
    if (!IsAndroidPermissionOk) co_return;

    RefreshLoginKind();
    SetIDPCode(*player->idpProfile);
    ConnectAgain();
    InitInfoDeskOption(true);
    isResumeDue = false;
    ContinueGame(elapsedPauseSeconds, checkServerTimeGap, backupPacketRecvTimeGap);
}

void VtPlatformMgr::ContinueGame(double elapsed, bool checkServerTimeGap, double backupPacketRecvTimeGap) {
    const VtInfoDeskOption& option = Option();
    const bool mayReconnect = std::exchange(IsPauseToReConnectCheckMode, false);
    if (Status != eStatus::AuthLogin) return;  // a login is under way, and loads everything anyway
    if ((IsServerRevisionAssigned && option.ServerRevision != AuthLogin_ServerRevision) ||
        (option.ReLoginSeconds > 0 && elapsed >= option.ReLoginSeconds))
        return VtGameStatus::Set(eVtGameStatus::ReLogin);
    if (mayReconnect && option.ReConnectSeconds > 0 && (elapsed >= option.ReConnectSeconds || elapsed < 0))
        return VtGameStatus::Set(eVtGameStatus::ReConnect);

    const FieldType field = VtGameStatus::IsPlaying() ? ObjectManager::GetCurFieldType() : FieldType::None;
    if (field == FieldType::None || Engine::IsQuitting()) return;
    if (VtChannelMgr* channel = VtChannelMgr::Current()) {
        channel->_ChannelReJoin();
        if (checkServerTimeGap) VtTask::Request(_CheckClock(backupPacketRecvTimeGap), VtTask::ALLOW_SAME_NAME);
        return;
    }
    Resume_GetLastLoginInfo();
    VtRequest::Do_GetFoodInfos(0, checkServerTimeGap, backupPacketRecvTimeGap);
}

void VtPlatformMgr::Failed_AuthResume(double elapsedPauseSeconds, int32_t code, const std::string& desc) {
    VtUtil::Crash_Exception("VtPlatformMgr.Failed_AuthResume", Format("code = {0}, desc = {1}", code, desc), 2);
    if (code == PzResultCode::AuthFailure || code == PzResultCode::IdpAuthFailure) {
        const auto answered = [this](bool isOk) {
            if (!isOk) return;
            isResumeDue = false;
            Status = eStatus::LogOut;
            VtGameStatus::Set(eVtGameStatus::ReLogin);
        };
        return Ask(Ref_FreeBundleString::Nimbo_Error_Auth, "resume", answered, code);
    }
    AskAboutFailure(code, "resume", [this, elapsedPauseSeconds](bool isOk) {
        if (!isOk) return VtUtil::ApplicationQuit();
        StartResume(elapsedPauseSeconds);
    });
}

// Queues the request even if the same request from an earlier pause is still waiting in the queue.
void VtPlatformMgr::Resume_GetLastLoginInfo() { VtTask::Request(_GetLastLoginInfo(), VtTask::ALLOW_SAME_NAME); }

Routine VtPlatformMgr::_GetLastLoginInfo() {
    if (!IsLive()) co_return;
    PacketWait wait(eVtLock::_GetLastLoginInfo);
    co_await VtNetwork::RequestNimbo(GetLastLoginInfoReq(), OnRes_GetLastLoginInfo);
}

eCommonResponse VtPlatformMgr::OnRes_GetLastLoginInfo(Ref_CmdResult cmdResult, GetLastLoginInfoRes& data) {
    const std::string deviceId = Services::Get().application->GetDeviceId();
    if (cmdResult == Ref_CmdResult::SUCCESS && data.deviceId != deviceId) {
        VtUtil::Crash_Exception(
            "GetLastLoginInfos Failed ",
            Format("[ data.devicdId = {0}, QvSystem.deviceId = {1} ]", MaskId(data.deviceId), MaskId(deviceId)), 2);
        VtGameStatus::Set(eVtGameStatus::ReLogin);
    }
    return eCommonResponse::PassThrough;
}
