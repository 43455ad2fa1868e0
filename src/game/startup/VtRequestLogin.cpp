/*
 * Logs the player in, keeps the reply until play starts, and renews the daily data when a new day
 * begins. On the live service, SendLogin sends a Login2Req, and OnRes_Login_Nimbo starts the
 * prologue for an unknown player or hands a good reply to TakeLogin. Otherwise _Login_Client is
 * used, and OnRes_Login_Client handles its result. Both paths fill one of LoginRes_Nimbo and
 * LoginDBUser, clear the other, and only then set the next status. The daily reset shares one
 * timer with the login: TakeLogin arms it, and its answer later decides whether a reset reply
 * begins a new day.
 */
#include "game/startup/VtRequestLogin.h"

#include "core/diagnostics/VtUtilCrash.h"
#include "core/settings/VtBuildVersion.h"
#include "core/settings/VtServerConstants.h"
#include "core/state/VtGameStatus.h"
#include "core/tasks/VtTask.h"
#include "core/tasks/VtTaskGroup.h"
#include "data/indexes/VtNetGameData.h"
#include "data/indexes/VtUtilTestData.h"
#include "data/text/VtString.h"
#include "engine/device/Device.h"
#include "engine/device/Services.h"
#include "game/analytics/TallyPlayManager.h"
#include "game/analytics/VtTrackingMgr.h"
#include "game/devtools/VtRequestDeveloper.h"
#include "game/guild/members/VtUIWindowGuild.h"
#include "game/guild/office/CDGuild.h"
#include "game/hud/CDLevelInfo.h"
#include "game/hud/CDMainMenu.h"
#include "game/hud/VtUIWindowPanelhudGroupLT.h"
#include "game/pet/expedition/CDAirBalloon.h"
#include "game/pet/expedition/CDVoyage.h"
#include "game/platform/VtPlatformMgr.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/quest/board/CDRequest.h"
#include "game/quest/board/VtUIWindowRequest.h"
#include "game/quest/board/VtUIWindowRequestInfo.h"
#include "game/quest/bonus/CDLoginBonus.h"
#include "game/quest/missions/CDDailyMissionMain.h"
#include "game/quest/missions/VtRequestMission.h"
#include "game/server/IsLive.h"
#include "game/server/VtGameServerMessage.h"
#include "game/shop/gift/VtUIWindowGiftShop.h"
#include "game/shop/lucky/VtLuckyBoxMgr.h"
#include "game/shop/promotion/VtCashPromotionMgr.h"
#include "game/shop/promotion/VtUIWindowWelcomeEventPromotion.h"
#include "game/social/profile/CDPopupProfile.h"
#include "game/social/visit/VtRequestVisit.h"
#include "game/startup/VtGlobalGameStatusMgr.h"
#include "game/startup/VtRequestAccount.h"
#include "generated/enums/eVtLock.h"
#include "generated/enums/Ref_FreeBundleString.h"
#include "generated/net/items.h"
#include "generated/net/player.h"
#include "generated/net/requestboard.h"
#include "generated/net/session.h"
#include "net/PacketWait.h"
#include "net/VtNetwork.h"
#include "ui/common/MessageBoxAnswers.h"
#include "ui/window/VtUIMode.h"

namespace {

// Starts the countdown to the next day. Returns whether a new day has begun since the last call.
bool ArmDailyResetTimer(Date serverTime, int64_t remainMs) {
    // Without the status manager there is no timer to ask, so the result is true on every such
    // call. TakeLogin ignores the result; OnRes_ResetDailyGameData runs BeginDay only if it is
    // true.
    return !VtGlobalGameStatusMgr::IsInstancing() ||
           VtGlobalGameStatusMgr::Get()->DailyResetTimer.SetDailyResetTimer(serverTime, remainMs);
}

// The reply's contents aren't read, because the further data arrives as pushes. Only the result
// code matters.
eCommonResponse OnRes_LoginExtra_Nimbo(Ref_CmdResult cmdResult, LoginExtraRes&) {
    return cmdResult == Ref_CmdResult::SUCCESS ? eCommonResponse::PassThrough : eCommonResponse::NextExecute;
}

// Switches the tables' test data on or off, as the server has decided.
void ApplyTestData(bool isTestData) {
    if (isTestData == VtUtil::AllowTestData) return;
    // The report must come before the assignment below, because it contains both the server's
    // value and the old local one.
    VtUtil::Crash_Exception(
        "VtRequest.OnRes_Login_Nimbo",
        Format("data.isTestData = {0}, VtUtil.AllowTestData = {1}", isTestData, VtUtil::AllowTestData), 2);
    VtUtil::AllowTestData = isTestData;
    // Tables that are already loaded were read under the old setting, so they are loaded again,
    // after the flag has changed.
    if (VtNetGameData::IsInstancing()) VtNetGameData::Get().InitGameData();
}

void TellTrackers(const UserInfo& user) {
    if (!user.profile) return;
    VtTrackingMgr::SetUserName(user.profile->nickname);
    if (user.gameData && user.gameData->retentionType != 1)
        VtTrackingMgr::LastLoginDate(Date::FromUnixMilliseconds(user.profile->lastLoginTime));
}

// At the first login, reports which avatar the new player has chosen.
void ReportFirstCharacter(const Box<UserInfo>& user) {
    TallyPlayManager& tally = TallyPlayManager::Instance();
    // An empty entry means that no choice is waiting to be reported, so ordinary logins end here.
    if (tally.GetTallyDictionary(TallyPlayManager::TALLY_GET_CHARACTER).empty()) return;
    // If the reply lacks the player or the avatar, the report is still sent, with avatar id 0.
    tally.GetCharacter(user && user->userAvatar ? user->userAvatar->avatarId : 0,
                       TallyPlayManager::first_select_category_slug);
    // The entry marks a report as due. If it stayed, the next login would report the same choice
    // again.
    tally.RemoveTallyDictionary(TallyPlayManager::TALLY_GET_CHARACTER);
}

// Links the account with the messenger if it isn't linked yet, and updates the link if its ids have changed.
void ApplyPlatformIds(const UserInfo& user) {
    VtPlatformMgr* platform = VtPlatformMgr::Get();
    if (!user.profile || !platform) return;
    // An account without messenger ids sets an empty id, which replaces the one of an account that
    // was used before.
    platform->SetServerPlayerId(user.userOrrinIds ? user.userOrrinIds->playerId : Text());
    // A profile without orrinUser is linked only if the player signed in through the messenger. A
    // linked profile is checked only if the reply contains its ids. In the remaining cases nothing
    // is sent.
    if (!user.profile->orrinUser && platform->IsIdpOrrin2())
        VtRequest::Do_LinkOrrinAccount();
    else if (const UserOrrinIds* ids = user.userOrrinIds.Get(); ids && user.profile->orrinUser)
        platform->CheckOrrinUserInfo(ids->playerId, ids->userId, ids->serviceUserId, ids->uuid);
}

// Stores the login reply for the start of play, applies the parts that are needed earlier, and sets the next status.
void TakeLogin(Login2Res& reply) {
    // Needs a reply whose userInfo is set, which OnRes_Login_Nimbo has checked, because the code
    // below dereferences it without a test.
    VtGameStatus::IsAllowSimpleNotice = true;
    VtRequest::LoginDBUser = nullptr;
    // This moves the contents out of `reply`, so the caller must finish reading it first, and
    // everything below reads `data`.
    auto data = std::make_shared<Login2Res>(std::move(reply));
    VtRequest::LoginRes_Nimbo = data;

    TellTrackers(*data->userInfo);
    ApplyPlatformIds(*data->userInfo);
    // The interval is a remaining time in milliseconds, so it is paired with the server's time of
    // this packet and not with the device's clock.
    ArmDailyResetTimer(VtNetwork::PacketRecvServerTime, data->intervalNextDailyReset);
    // Must come before Do_LoginExtra, which makes the server push data that has to be held until
    // play starts.
    VtGameServerMessage::HoldLoginPushes();
    if (VtLuckyBoxMgr* boxes = VtLuckyBoxMgr::Get())
        boxes->SetByNimbo(data->luckyBoxes, data->userInfo->userLuckyBoxInfos);
    if (VtCashPromotionMgr* promotions = VtCashPromotionMgr::Get())
        promotions->SetLogin_Nimbo(data->userPopupPromotions);
    // SaleGroup is static, so without an admin code it is set back to 0 and can't keep the group
    // of an earlier login.
    VtUIWindowGiftShop::SaleGroup = data->gmAdminCode ? data->gmAdminCode->PRESENT_SHOP_SALE_GROUP : 0;
    CDRequest::Get()->SetNimboEvent(data->currentHotTime);
    if (data->userDailyMissionInfo) CDDailyMissionMain::Get()->DataInit(*data->userDailyMissionInfo, true);
    CDAirBalloon::Get()->SetGMHabSeasonRecord(data->gmHabSeasonRecord);
    CDVoyage::Get()->SetGMVoySeasonRecord(data->gmVoySeasonRecord);
    if (CDUser* me = CDUser::Mine()) me->Profile->SetIsMemberRequest(data->existRequestJoin);
    VtRequest::Do_LoginExtra();
    // A login during the prologue belongs to an account that was just created, so the prologue
    // goes on instead of the home being loaded.
    bool isInPrologue = VtGameStatus::Get() == eVtGameStatus::Prologue;
    // The status changes only after the reply is stored, so that code reacting to the new status
    // finds LoginRes_Nimbo filled.
    VtGameStatus::Set(isInPrologue ? eVtGameStatus::Prologue_AfterCreateAccount : eVtGameStatus::LoadingHome);
    TallyPlayManager::Instance().LoginApp();
}

eCommonResponse OnRes_Login_Nimbo(Ref_CmdResult cmdResult, Login2Res& data, bool isNewAccount) {
    // An unknown player is new and goes to the prologue. Right after an account was created, the
    // same code is an ordinary failure; otherwise the player would be sent through the prologue
    // again.
    if (cmdResult == Ref_CmdResult::UNKNOWN_USER && !isNewAccount) {
        TallyPlayManager::Instance().Join();
        VtGameStatus::Set(eVtGameStatus::LoadingPrologue);
        return eCommonResponse::PassThrough;
    }
    if (cmdResult == Ref_CmdResult::ON_CS_PROCESS) {
        VtString::MsgBox(Ref_FreeBundleString::Login_Conflict_CS, OnOkYes(VtUtil::ApplicationQuit));
        return eCommonResponse::PassThrough;
    }
    if (cmdResult != Ref_CmdResult::SUCCESS) return eCommonResponse::NextExecute;
    if (!data.userInfo) {  // without the player's data, the login has failed
        // The server reported SUCCESS, so the failure has to be posted here under a client error
        // code.
        if (VtGlobalGameStatusMgr* status = VtGlobalGameStatusMgr::Get())
            status->GameServer_PostCommonResult(TypeOf<Login2Res>(), Ref_CmdResult::NIMBO_CLIENTEXCEPTION);
        return eCommonResponse::PassThrough;
    }

    // An empty version keeps the one that is already known.
    if (!data.dataVersion.empty()) VtGameStatus::mDataVersion = data.dataVersion;
    ApplyTestData(data.isTestData);
    ReportFirstCharacter(data.userInfo);
    eVtGameStatus status = VtGameStatus::Get();
    // In any other status the reply isn't taken. For example, the first reply moves
    // GameServerConnect on to LoadingHome, so a second reply finds LoadingHome and can't restart
    // the loading.
    if (status == eVtGameStatus::Prologue || status == eVtGameStatus::GameServerConnect) TakeLogin(data);
    return eCommonResponse::PassThrough;
}

// Shared by both kinds of login. `isNewAccount` isn't sent to the server; it goes to the reply
// handler, which needs it to interpret UNKNOWN_USER.
Routine SendLogin(bool isNewAccount) {
    if (!IsLive()) {
        co_await VtRequest::_Login_Client();
        co_return;
    }
    Login2Req req;
    // For example, revision 1234 is sent as "Revision=1234".
    req.gameVer = Format("Revision={0}", VtBuildVersion::RevisionNumber);
    req.os = Device::Get().GetPlatformName();
    req.osVer = Device::Get().system;
    req.deviceToken = VtNetwork::NimboTokenID();
    req.deviceId = Services::Get().application->GetDeviceId();
    co_await VtNetwork::RequestNimbo(req, {OnRes_Login_Nimbo, isNewAccount});
}

Routine _Login(bool isShowPacketWaitWindow) {
    // The optional lives as long as the routine, so the wait indicator, if requested, stays until
    // the reply has been handled.
    std::optional<PacketWait> wait;
    if (isShowPacketWaitWindow) wait.emplace(eVtLock::CheckOnce);
    co_await SendLogin(false);
}

Routine _ResetDailyGameData() {
    PacketWait wait(eVtLock::CheckOnce);
    // Only the live service has a request for the daily data alone. Otherwise the whole login is
    // repeated.
    if (IsLive())
        co_await VtNetwork::RequestNimbo(ResetDailyUserGameDataReq(), VtRequest::OnRes_ResetDailyGameData);
    else
        co_await VtRequest::_Login_Client();
}

eCommonResponse OnRes_GoBackground(Ref_CmdResult, GoBackgroundRes&) { return eCommonResponse::PassThrough; }

// Renews what the player can do once a day: check in at the guild, open free lucky boxes, get rewards for sharing.
void RenewChances(CDProfile& profile) {
    profile.SetIsTodayAttend(false);
    profile.SetTodayGuildContribution(0);
    if (profile.isJoinedGuild()) CDMainMenu::Get()->SetIsNewGuild(true);
    if (VtUIWindowGuild* members = VtUIMode::WindowGuildMain().IfShown()) members->_Get_Guild_List();
    CDGuild& guild = *CDGuild::Get();
    // Uses dailyResetTime, so OnRes_ResetDailyGameData must store the new time in the profile
    // before it calls BeginDay.
    if (!guild.MissionRemainTime().empty()) guild.SetGuildMemberRewardTime(profile.dailyResetTime);
    if (VtLuckyBoxMgr* boxes = VtLuckyBoxMgr::Get()) boxes->StartDay();
    CDPopupProfile::Get()->SetIsGetDailyBadgeShareReward(false);
    CDPopupProfile::Get()->IsGetDailyRoomShareReward = false;
}

void BeginDay() {
    // Without a player only the personal part is skipped; the hearts, the balloon and the voyage
    // still start their day.
    if (CDUser* me = CDUser::Mine()) {
        RenewChances(*me->Profile);
        me->LoginBonus->dailyReset = true;
    }
    VtRequest::RenewHearts();
    if (VtUIWindowWelcomeEventPromotion* window = VtUIMode::WindowWelcomePromotion().IfShown()) window->Refresh();
    CDAirBalloon::Get()->StartDay();
    CDVoyage::Get()->StartDay();
}

Routine _GoBackground() {
    // The application may be suspended at any moment, so this notice is sent once. If it fails, it
    // is dropped rather than repeated when the player returns.
    co_await VtNetwork::RequestNimbo(GoBackgroundReq(), OnRes_GoBackground,
                                     {.useRetry = false, .checkNetworkValid = false, .resend = false});
}

}  // namespace

void VtRequest::Do_Login(bool isShowPacketWaitWindow) {
    VtTask::Request(_Login(isShowPacketWaitWindow), false, {}, VtTask::DEFAULT_TASK_AMOUNT, VtTask::LARGE_TASK_AMOUNT);
}

void VtRequest::Do_LoginExtra() { VtNetwork::RequestNimbo(LoginExtraReq(), OnRes_LoginExtra_Nimbo); }

Routine VtRequest::_LoginToNewAccount() {
    const PacketWait wait(eVtLock::CheckOnce);
    co_await SendLogin(true);
}

eCommonResponse VtRequest::OnRes_Login_Client(Ref_CmdResult cmdResult, std::shared_ptr<VtDBUser> dbUser,
                                              const Text& nickname, Date lastPlayTime) {
    // As with UNKNOWN_USER on the live service, a player who isn't found goes to the prologue.
    if (cmdResult == Ref_CmdResult::DB_USER_FIND_FAILED) {
        VtGameStatus::Set(eVtGameStatus::LoadingPrologue);
        return eCommonResponse::PassThrough;
    }
    if (cmdResult != Ref_CmdResult::SUCCESS) return eCommonResponse::NextExecute;
    // SUCCESS without a user is reported and then treated as a failure, so the status stays as it
    // was.
    if (!dbUser) {
        VtDebug::Crash_Critical_Exception("VtRequest.OnRes_Login [ userData is null ].");
        return eCommonResponse::NextExecute;
    }
    LoginDBUser = std::move(dbUser);
    // Clears the live reply, so that only one of the two login results is set when play starts.
    LoginRes_Nimbo = nullptr;
    VtTrackingMgr::SetUserName(nickname);
    VtTrackingMgr::LastLoginDate(lastPlayTime);
    bool isInPrologue = VtGameStatus::Get() == eVtGameStatus::Prologue;
    VtGameStatus::Set(isInPrologue ? eVtGameStatus::Prologue_AfterCreateAccount : eVtGameStatus::LoadingHome);
    return eCommonResponse::PassThrough;
}

void VtRequest::Do_ResetDailyGameData() {
    VtTask::Request(_ResetDailyGameData(), false, {}, VtTask::SMALL_TASK_AMOUNT, VtTask::DEFAULT_TASK_AMOUNT);
}

eCommonResponse VtRequest::OnRes_ResetDailyGameData(Ref_CmdResult cmdResult, ResetDailyUserGameDataRes& data) {
    if (cmdResult != Ref_CmdResult::SUCCESS) {
        // The day still has to be renewed after a failure, so the timer asks again later, but only
        // during play.
        if (VtGameStatus::IsPlaying()) VtGlobalGameStatusMgr::Get()->DailyResetTimer.AskAgainLater();
        return eCommonResponse::NextExecute;
    }
    // One copy of the time serves both the profile and the timer, so the two agree on when the day
    // ends.
    Date serverTime = VtNetwork::PacketRecvServerTime;
    CDRequest::Get()->UpdateNimboRequests({}, data.friendRequests, data.npcRequests);
    if (VtUIWindowRequest* window = VtUIMode::WindowRequestMain().IfShown()) window->SetByUpdateList(false);
    if (VtUIWindowRequestInfo* info = VtUIMode::WindowRequestInfo().IfShown()) info->UpdateUIByItemChange();
    // The interval is added to the server's time in milliseconds: a time of 1,000,000 and an
    // interval of 3,600,000 give 4,600,000.
    if (CDUser* me = CDUser::Mine())
        me->Profile->dailyResetTime = serverTime.ToUnixMilliseconds() + data.intervalNextDailyReset;
    // This reply can come twice a day, but BeginDay must run only once.
    if (ArmDailyResetTimer(serverTime, data.intervalNextDailyReset)) BeginDay();
    // Runs for every successful reply, even if the timer says that the day has already begun.
    Do_RefreshDailyMission();
    return eCommonResponse::PassThrough;
}

void VtRequest::Do_RefreshDailyMission() {
    const auto missions = VtUIMode::WindowDailyMissionMain();
    if (missions.IsShown()) VtUIMode::Begin(VtUIMode::Default(), VtUIMode::useWindowTask);
    if (missions.IsShown()) return;  // the window is still closing; it requests the missions when it next opens
    CDUser* me = CDUser::Mine();
    // Players below the level at which the mission board first appears get neither the icon nor
    // the request.
    if (!me || me->LevelInfo->UserLevel() < VtServerConstants::Get().MISSIONBOARD_FIRST_CREATE_LEVEL()) return;
    if (VtUIWindowPanelhudGroupLT* window = VtUIMode::WindowPanelhudGroupLT()) window->ShowDailyMissionIcon(true);
    // When a day begins, this function is called twice, but one request is enough.
    VtTaskGroup* queue = VtTask::Get().RequestTaskGroup();
    // The routine's name is repeated here as text, so renaming the routine means changing both.
    // Without a queue there can be no duplicate, and the request is made.
    if (!queue || !queue->IsHaveSameRequestName("VtRequest::_GetDailyMission"))
        VtTask::Request(VtRequest::_GetDailyMission());
}

// Starts directly instead of waiting in the task queue, since the application may soon stop
// running.
void VtRequest::Do_GoBackground() { VtTask::StartRoutine(_GoBackground()); }
