/*
 * Loads the player's messenger friends, at the start of the game and for the add-friends window,
 * and tells the player about messenger errors. At the start, the friends go to VtOrrinFriendInfo.
 * For the window, SetOrrinFriendInfosProcess requests the list, waits until the callback has set
 * its flags, and then requests game profiles for those who can still be added. While CDFriendAdd
 * remembers a finished load, the messenger isn't asked again.
 */
#include "core/settings/VtServerConstants.h"
#include "core/tasks/VtTask.h"
#include "data/text/VtString.h"
#include "game/platform/social/VtOrrinFriendInfo.h"
#include "game/platform/VtPlatformMgr.h"
#include "game/server/VtRequestEtcData.h"
#include "game/social/friends/CDFriend.h"
#include "game/social/friends/CDFriendAdd.h"
#include "game/social/friends/VtUIWindowFriendAdd.h"
#include "game/social/friends/VtUtilFriend.h"
#include "generated/enums/eVtLock.h"
#include "generated/enums/Ref_FreeBundleString.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/net/player.h"
#include "net/PacketWait.h"
#include "ui/window/VtUIMode.h"

namespace {

constexpr int32_t Silent = -777;  // a failure that the player has been told of already
constexpr int32_t NotSent = -4;

// Whether a player belongs in the list of friends to add.
bool IsToBeAdded(const std::string& playerId) {
    return !playerId.empty() && !CDFriend::Get()->IsNimboFriend(playerId) && !VtUtil::IsBlockOrBlocker(playerId);
}

}  // namespace

Routine VtPlatformMgr::SetOrrinFriendInfosWhenStartProcess() {
    if (IsIdpOrrin2()) {
        IsDoneRegisterFriends = false;
        RequestRegisteredFriendsWhenStartProcess();
        // Waits for one frame at most, so that a slow messenger doesn't delay the start.
        if (!IsDoneRegisterFriends) co_await NextFrame();
        // Set even if the list is still on its way; the callback then adds the friends later.
        VtOrrinFriendInfo::Get().SetResponseDone();
    }
    co_await NextFrame();
}

void VtPlatformMgr::RequestRegisteredFriendsWhenStartProcess() {
    Services::Get().messenger->LoadFriendPlayers(
        [self = Ref(this), playerId = PzLocalPlayerId()](const PzResult& result, const List<PzPlayer>& players) {
            if (!self || self->PzLocalPlayerId() != playerId) return;  // another player has logged in since
            if (result.isSuccess && players.IsNone()) return;
            self->IsDoneRegisterFriends = true;
            if (result.isSuccess)
                VtOrrinFriendInfo::Get().AddRegiterFriends(players);
            else
                self->Failed_OrrinFriends(result.code, {});
        });
}

void VtPlatformMgr::SetOrrinFriendInfos() { Start(SetOrrinFriendInfosProcess()); }

Routine VtPlatformMgr::SetOrrinFriendInfosProcess() {
    PacketWait wait(eVtLock::QvGetOrrinFriendInfos);
    // This routine and _GetBrifeUserProfile share `load`. When both routines have ended, EndAwaitingFriends is called.
    const std::shared_ptr<void> load(nullptr, [](void*) {
        // Runs although the pointer is null, because a shared_ptr made with a deleter calls it
        // when the last copy goes. The window is looked up only then, as it may have closed.
        if (VtUIWindowFriendAdd* window = VtUIMode::WindowFriendAdd().IfShown()) window->EndAwaitingFriends();
    });
    // IsDoneRegisterFriends may still be true from an earlier load, so this second flag makes the
    // loop below wait for the new one.
    IsNextProcess = false;
    IsOrrinFriendsSuccess = true;
    // Must be read before the request, because TakeRegisteredFriends sets the same flag and a
    // fresh list would look like one shown already.
    const bool isShownAlready = CDFriendAdd::Get()->IsDoneRequestPlayUser;
    RequestRegisteredFriends();
    while (!IsDoneRegisterFriends || !IsNextProcess) co_await NextFrame();

    // Profiles are requested only after a fresh, successful load that found somebody to add.
    if (!isShownAlready && IsOrrinFriendsSuccess && !notFollowOrrinFriendPlayerIdList.empty())
        VtTask::Request(_GetBrifeUserProfile(load));
    else if (VtUIWindowFriendAdd* window = VtUIMode::WindowFriendAdd().IfShown())
        window->UpdateSocialLayoutScrollView({}, {}, {});  // shows the list without new friends
    VtTask::Request(VtRequest::_RemoveEtcData_FriendInfo());
}

void VtPlatformMgr::RequestRegisteredFriends() {
    if (CDFriendAdd::Get()->IsDoneRequestPlayUser) {
        // No callback will come in this case, so both flags are set here; otherwise the waiting
        // routine would never go on.
        IsNextProcess = IsDoneRegisterFriends = true;
        return;
    }
    registeredOrrinFriendPlayerList = {};
    notFollowOrrinFriendPlayerIdList.clear();
    Services::Get().messenger->LoadFriendPlayers(
        [self = Ref(this), playerId = PzLocalPlayerId()](const PzResult& result, const List<PzPlayer>& players) {
            if (!self) return;
            // If another player has logged in meanwhile, the result is dropped without a message,
            // but the flags below are still set so that the routine can end.
            const bool isSamePlayer = self->PzLocalPlayerId() == playerId;
            self->IsOrrinFriendsSuccess = result.isSuccess && isSamePlayer;
            if (self->IsOrrinFriendsSuccess)
                self->TakeRegisteredFriends(players);
            else if (isSamePlayer)
                self->Failed_OrrinFriends(result.code, {});
            // Comes last, since the waiting routine reads the lists once these are true.
            self->IsDoneRegisterFriends = self->IsNextProcess = true;
        });
}

void VtPlatformMgr::TakeRegisteredFriends(const List<PzPlayer>& players) {
    registeredOrrinFriendPlayerList = players;
    const std::shared_ptr<CDFriendAdd> list = CDFriendAdd::Get();
    // Both count the whole list: with ten friends of whom four are followed already, they are 10,
    // while at most six ids are kept to be added.
    list->TotalPlayUser = list->PlayUser_OffSet = int32_t(players.size());
    // After a failed load this stays unset, so the next call asks the messenger again.
    list->IsDoneRequestPlayUser = true;
    for (const PzPlayer& player : players)
        if (IsToBeAdded(player.playerId)) notFollowOrrinFriendPlayerIdList.push_back(player.playerId);
}

void VtPlatformMgr::Failed_OrrinFriends(int32_t code, const Text& nickname) {
    switch (code) {
        case PzResultCode::NetworkFailure:
        case PzResultCode::NotMessengerUser:  // SendOrrinInviteMessage has already told the player
        case PzResultCode::UserCanceled:
        case Silent:
            return;
        case PzResultCode::NotSupported:
            VtString::MsgBox(Ref_MessageBox::Orrin_Invite_Failed_OS);
            return;
        case PzResultCode::MonthlyUsageExceeded:
            VtString::MsgBox(Ref_MessageBox::Friend_Invite_Failed_Waiting, {},
                             VtServerConstants::Get().ORRIN_INVITE_WAIT_TIME_DAY());
            return;
        case PzResultCode::DailyUsageExceeded:
            VtString::MsgBox(Ref_MessageBox::Friend_Invite_Failed_DailyLimit);
            return;
        case PzResultCode::MessageBlocked:
            if (CurrentEtcDataType == eEtcDataType::FriendInvite && nickname.empty())
                VtString::MsgBox(Ref_MessageBox::Message_Send_Failed);  // there is no nickname to show
            else if (CurrentEtcDataType == eEtcDataType::FriendInvite)
                VtString::MsgBox(Ref_MessageBox::Friend_Invite_Failed, {}, nickname);
            // A blocked message outside an invitation or a wake-up shows nothing.
            if (CurrentEtcDataType == eEtcDataType::FriendWakeUp)
                VtString::MsgBox(Ref_MessageBox::Friend_Wakeup_Failed, {}, nickname);
            return;
        case NotSent:
            VtString::MsgBox(Ref_MessageBox::Message_Send_Failed);
            return;
        default:
            VtString::MsgBox(Ref_FreeBundleString::QvAuth_Connect_Failed, {}, code);
    }
}

// True for the codes that affect later messages to the friend as well. DailyUsageExceeded and
// NetworkFailure give false.
bool VtPlatformMgr::IsChangeOrrinFriendState(int32_t code) {
    return code == PzResultCode::NotSupported || code == PzResultCode::MonthlyUsageExceeded ||
           code == PzResultCode::MessageBlocked;
}

// With no current player or no messenger profile the answer is true, unlike
// GetOrrinFriendAllowMsg, which returns false without a profile.
bool VtPlatformMgr::IsAllowedMessage() const {
    const std::shared_ptr<const PzPlayer> player = Services::Get().session->GetCurrentPlayer();
    const OrrinProfilePtr profile = player ? VtOrrinFriendInfo::GetOrrinProfile(*player) : nullptr;
    return !profile || profile->isAllowedMessage;
}
