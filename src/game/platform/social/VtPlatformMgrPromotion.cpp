/*
 * Shows the platform's popups at the start and end of a session, adds the game's messenger
 * channel, and passes Google logins, achievements and level changes on to their services. The
 * routines that need an answer hand a PlatformAnswer to the service and check it once per frame.
 * IsEndingPromotionRoutine and IsGoogleGameLoginProcess keep a second routine from running beside
 * the first; guard objects set them and clear them again when the routine ends. Whether the player
 * follows the channel, and whether to offer it, is kept in CDSetting.
 */
#include "core/tasks/AsTask.h"
#include "core/tasks/VtTaskGroup.h"
#include "data/text/VtString.h"
#include "game/analytics/TallyPlayManager.h"
#include "game/platform/PauseWithoutReconnect.h"
#include "game/platform/PlatformAnswer.h"
#include "game/platform/ServiceSettings.h"
#include "game/platform/social/VtOrrinFriendInfo.h"
#include "game/platform/VtDeepLinkUrl.h"
#include "game/player/CDSetting.h"
#include "game/server/IsLive.h"
#include "generated/enums/eVtLock.h"
#include "generated/enums/Ref_FreeBundleString.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Type_MessageBoxResult.h"
#include "net/PacketWait.h"
#include "ui/common/MessageBoxAnswers.h"
#include "ui/common/VtUIGlobalCommon.h"

namespace {

// The two settings change together. The pairs in use are friend without offer, offer without
// friend, and neither when the game isn't live.
void SetChannelFriend(bool isFriend, bool isShowAdd) {
    CDSetting::Get()->SetIsOrrinChannelFriend(isFriend);
    CDSetting::Get()->SetIsShowAddOrrinChannelFriend(isShowAdd);
}

}  // namespace

Routine VtPlatformMgr::_StartingPromotion(Ref<VtTaskGroup> group) {
    if (!IsLive()) co_return;
    PacketWait wait(eVtLock::_StartingPromotion);
    co_await EndOfFrame();
    co_await RealSeconds(NormalWaitSeconds);

    PlatformAnswer<std::string> answer;
    {
        // The pause covers just the time until the popups are answered, and is over before the
        // link is queued.
        PauseWithoutReconnect pause;
        Services::Get().views->ShowStartingPromotionPopups(answer);
        while (!answer) co_await NextFrame();
    }
    // An empty value means that there is no link to follow. The group is tested only now, after
    // the waits, as it may be gone by then.
    if (answer->isSuccess && !answer.Value().empty() && group)
        group->AddTaskAtNext(AsTask(VtDeepLinkUrl::_PromotionDeepLink(answer.Value())));
}

// True means that a routine was started, not that the popups were shown: it ends at once if
// another one is still under way.
bool VtPlatformMgr::DoEndingPromotion() {
    if (!IsLive() || !IsSessionStarted()) return false;
    Start(_EndingPromotion());
    return true;
}

Routine VtPlatformMgr::_EndingPromotion() {
    // This test must come before the guard is made. Otherwise a second routine would clear the
    // flag of the first on its way out.
    if (IsEndingPromotionRoutine) co_return;
    struct OnlyOne {
        explicit OnlyOne(VtPlatformMgr& manager) : manager(manager) { manager.IsEndingPromotionRoutine = true; }
        ~OnlyOne() {
            // The routine's frame may be destroyed after the manager, so the flag is cleared only
            // if the manager still exists.
            if (manager) manager->IsEndingPromotionRoutine = false;
        }
        Ref<VtPlatformMgr> manager;
    } onlyOne(*this);
    VtUIInputLock lock(eVtLock::_EndingPromotion);
    co_await EndOfFrame();
    co_await RealSeconds(NormalWaitSeconds);

    // Starts after the short wait and lasts until the routine ends, so it covers the popups from
    // first to last.
    PauseWithoutReconnect pause;
    PlatformAnswer<std::string> answer;
    Services::Get().views->ShowEndingPromotionPopups(answer);
    while (!answer) co_await NextFrame();
}

void VtPlatformMgr::CheckOrrinChannelFriend() {
    if (IsLive())
        Start(_CheckOrrinChannelFriend());
    else
        SetChannelFriend(false, false);
}

// Offers the game's messenger channel to every player, since the game can't find out who follows the channel already.
Routine VtPlatformMgr::_CheckOrrinChannelFriend() {
    SetChannelFriend(false, true);
    co_await NextFrame();
}

// A player who follows the channel already is told so even when the game isn't live. Otherwise
// nothing is added until he confirms.
void VtPlatformMgr::AddOrrinChannelFriend() {
    if (CDSetting::Get()->IsOrrinChannelFriend()) {
        VtString::MsgBox(Ref_MessageBox::OrrinSChannelFriends_Already_Done);
        return;
    }
    if (!IsLive()) return;
    VtString::MsgBox(Ref_MessageBox::OrrinSChannelFriends_Confirm,
                     OnOkYes(this, [this] { AddOrrinChannelFriendProcess(); }));
}

void VtPlatformMgr::AddOrrinChannelFriendProcess() { Start(_AddOrrinChannelFriendProcess()); }

Routine VtPlatformMgr::_AddOrrinChannelFriendProcess() {
    PlatformAnswer<> answer;
    Services::Get().messenger->AddChannelFriend(ServiceSettings::Read().messengerChannel, answer);
    while (!answer) co_await NextFrame();
    // The two values are opposites: after a failure the offer stays on, so the player can try
    // again.
    SetChannelFriend(answer->isSuccess, !answer->isSuccess);
    VtString::MsgBox(answer->isSuccess ? Ref_MessageBox::OrrinSChannelFriends_Succ
                                       : Ref_MessageBox::OrrinSChannelFriends_Fail);
    co_await NextFrame();
}

std::string VtPlatformMgr::Orrin2_ProfileImagePath() const {
    const OrrinProfilePtr profile = OrrinProfile();
    return profile ? profile->profileImageUrl : std::string();
}

std::string VtPlatformMgr::Orrin2_ThumbnailImagePath() const {
    const OrrinProfilePtr profile = OrrinProfile();
    return profile ? profile->thumbnailImageUrl : std::string();
}

// Gives the invitations that remain according to the profile, not those already sent, and 0
// without a profile.
int32_t VtPlatformMgr::Orrin2_TodayInviteCount() const {
    const OrrinProfilePtr profile = OrrinProfile();
    return profile ? profile->remainingInviteCount : 0;
}

// A call during a login or logout is dropped, and its onSuccess is never called.
void VtPlatformMgr::DoGoogleLogin(Callback<> onSuccess) {
    if (!IsGoogleGameLoginProcess) Start(_GoogleLogin(std::move(onSuccess)));
}
void VtPlatformMgr::DoGoogleLogout(Callback<> onSuccess) {
    if (!IsGoogleGameLoginProcess) Start(_GoogleLogout(std::move(onSuccess)));
}

Routine VtPlatformMgr::_GoogleLogin(Callback<> onSuccess) {
    return CallGoogleGames(eVtLock::_GoogleLogin, &PzGoogleGames::LoginGames, std::move(onSuccess));
}
Routine VtPlatformMgr::_GoogleLogout(Callback<> onSuccess) {
    return CallGoogleGames(eVtLock::_GoogleLogout, &PzGoogleGames::LogoutGames, std::move(onSuccess));
}

// Does the work for login and logout, which differ only in the lock and the method passed as call.
Routine VtPlatformMgr::CallGoogleGames(eVtLock lock, void (PzGoogleGames::*call)(PzAnswer), Callback<> onSuccess) {
    // The flag is set without an object, so unlike the guard in _EndingPromotion this one needs no
    // reference to the manager.
    struct OnlyOne {
        OnlyOne() { IsGoogleGameLoginProcess = true; }
        ~OnlyOne() { IsGoogleGameLoginProcess = false; }
    } onlyOne;
    PacketWait wait(lock);
    co_await EndOfFrame();
    // Shared with the message box, which may be answered after this routine was stopped.
    const auto isRetryWanted = std::make_shared<bool>(true);
    // Each pass takes the flag and leaves false behind, so the loop goes round again only if the
    // box sets it to true. After a success or a cancellation no box appears, and the next test
    // ends the loop. After another error, OkYes leads to a second attempt.
    while (std::exchange(*isRetryWanted, false)) {
        // Every attempt needs an answer of its own, since the last one is already filled in and
        // would end the wait at once.
        PlatformAnswer<> answer;
        (Services::Get().games->*call)(answer);
        while (!answer) co_await NextFrame();
        if (answer->isSuccess)
            onSuccess();
        else if (answer->code != PzResultCode::UserCanceled)
            co_await _Failed_NimboPopup(
                answer->code,
                [isRetryWanted](VtUIMessageBox*, Type_MessageBoxResult result) {
                    *isRetryWanted = result == Type_MessageBoxResult::OkYes;
                },
                Ref_FreeBundleString::Google_Error_Network, Ref_FreeBundleString::Google_Error_Unknown);
    }
    co_await NextFrame();
}

bool VtPlatformMgr::IsGoogleGameLogin() const { return Services::Get().games->IsGamesLoggedIn(); }

void VtPlatformMgr::Google_Achievements_UnLock(const std::string& id) {
    if (IsGoogleGameLogin()) Services::Get().games->UnlockAchievement(id);
}
void VtPlatformMgr::Google_Achievements_Steps(const std::string& id, int32_t steps) {
    if (IsGoogleGameLogin()) Services::Get().games->SetAchievementSteps(id, steps);
}
void VtPlatformMgr::Google_Achievements_Increment(const std::string& id, int32_t steps) {
    if (IsGoogleGameLogin()) Services::Get().games->IncrementAchievement(id, steps);
}
// Unlike the achievement calls above, this one is made without asking for a login first.
void VtPlatformMgr::Google_Achivements_ShowPopup() { Services::Get().games->ShowAchievements(); }

void VtPlatformMgr::SetPlayerLevel(int32_t level) {
    if (IsInstancing()) Get()->SettingPlayerLevel(level);
}

void VtPlatformMgr::SettingPlayerLevel(int32_t level) {
    // While prevLevel is 0 the level is only noted. Going from 0 to 12 reports nothing, 12 to 13
    // reports 13 and 12, and another 13 reports nothing.
    if (prevLevel > 0 && prevLevel != level) TallyPlayManager::Instance().TPStashMail_LevelUp(level, prevLevel);
    prevLevel = level;
}
