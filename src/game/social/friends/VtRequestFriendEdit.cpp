// The requests that change the player's relations to others: follows, favourites and blocks.
#include "core/settings/VtServerConstants.h"
#include "data/text/VtString.h"
#include "engine/base/Flags.h"
#include "game/channel/chat/VtUIWindowChannelInfo.h"
#include "game/channel/VtChannelMgr.h"
#include "game/field/objects/ObjectManager.h"
#include "game/guild/members/VtUIWindowGuild.h"
#include "game/quest/board/CDRequest.h"
#include "game/quest/board/VtUIWindowRequest.h"
#include "game/quest/board/VtUIWindowRequestInfo.h"
#include "game/server/IsLive.h"
#include "game/server/OnSuccess.h"
#include "game/shop/market/VtUIWindowMarketSearch.h"
#include "game/social/food/VtUIWindowFoodEatFriendList.h"
#include "game/social/friends/CDFriend.h"
#include "game/social/friends/NimboFriendInfo.h"
#include "game/social/friends/VtRequestRelation.h"
#include "game/social/friends/VtUIWindowBlockFriend.h"
#include "game/social/friends/VtUIWindowFriend.h"
#include "game/social/friends/VtUIWindowFriendAdd.h"
#include "game/social/guestbook/VtFriendAvatarManager.h"
#include "game/social/guestbook/VtUIWindowGuestBookActivity.h"
#include "game/social/guestbook/VtUIWindowGuestBookMain.h"
#include "game/social/profile/CDPopupFriendProfile.h"
#include "game/social/profile/VtUIWindowPopupFriendProfile.h"
#include "game/social/visit/CDFriendHome.h"
#include "game/social/visit/CDVisitInfo.h"
#include "game/social/visit/VtRequestVisit.h"
#include "game/social/visit/VtUIWindowFriendRoomTop.h"
#include "game/timeline/feed/ArticlePlace.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/net/localaccount.h"
#include "generated/net/player.h"
#include "generated/net/social.h"
#include "ui/window/VtUIMode.h"

using RelationType = NimboSocialEntity::RelationType;

namespace {

// One edit on its way from the request to the reply. The handlers get it back along with the
// server's answer, and learn from it whom and what the request concerned.
struct FriendEdit {
    Text playerId;
    eEditState state = eEditState::None;
    Text nickname;  // may be empty
};

int32_t MostFollowed() { return VtServerConstants::Get().USER_FOLLOW_MAX(); }

// Updates everything that shows the relation, except the lists of friends.
void UpdateShownRelation(const FriendEdit& edit) {
    // The profile popup is updated even while it is hidden, because it may be shown again.
    if (VtUIWindowPopupFriendProfile* popup = VtUIMode::WindowFriendProfile().IfMade())
        popup->UpdateByEditFriend(edit.playerId, edit.state);
    if (VtUIWindowFriendAdd* window = VtUIMode::WindowFriendAdd().IfShown())
        window->UpdateSearchFriendList(edit.playerId, edit.state);
    if (VtUIWindowBlockFriend* window = VtUIMode::WindowBlockFriend().IfShown())
        window->UpdateBlockFriendList(edit.playerId);
    if (VtUIWindowGuild* window = VtUIMode::WindowGuildMain().IfShown()) window->UpdateMarks();
    if (VtChannelMgr* channel = VtChannelMgr::Current()) channel->Players.UpdateFriendInfo(edit.playerId);
    if (CDUser* me = CDUser::Mine()) me->LateUpdateInfo();
}

// Applies an edit that the server has accepted. `friendInfo` is only needed when the player starts to follow somebody.
void UpdateEditFriendNimbo(const FriendEdit& edit, const FriendInfo* friendInfo = nullptr) {
    // The lists in CDFriend change first, because the windows updated below may read them.
    const bool isChanged = CDFriend::Get()->UpdateByEditNimboFriend(edit.playerId, edit.state, friendInfo);
    VtUIWindowFriend* list = VtUIMode::WindowFriend().IfShown();
    // A plain follow that changed nothing in CDFriend leaves the list window alone, but other
    // edits reach it even then. UnblockAndFollow belongs to the others here, because the state is
    // compared as a whole.
    if (list && (isChanged || edit.state != eEditState::AddFriend))
        list->UpdateEditNimboFriend(edit.playerId, edit.state, friendInfo);
    CDVisitInfo& visit = *CDVisitInfo::Get();
    // Only a successful follow passes friendInfo, so the other edits don't replace the stored
    // host.
    if (friendInfo && CDFriendHome::IsVisiting(edit.playerId)) visit.SetHost(*friendInfo);
    if (edit.state == eEditState::AddBlock) visit.OnBlocked(edit.playerId);
    if (VtUIWindowFriendRoomTop* hud = VtUIMode::WindowFriendRoomTop().IfShown()) hud->UpdateByEdit();
    UpdateShownRelation(edit);
}

// Tells the player what has changed, if the other player's name is known.
void ShowEditMessage(eEditState state, const Text& nickname) {
    // The states are compared as a whole, not flag by flag. UnblockAndFollow therefore needs a row
    // of its own: it matches neither AddFriend nor RemoveBlock, and shows one message.
    static const std::pair<eEditState, Ref_MessageBox> messages[] = {
        {eEditState::AddFavorite, Ref_MessageBox::Friend_Favorite_Success},
        {eEditState::RemoveFavorite, Ref_MessageBox::Friend_Unfavorite_Success},
        {eEditState::AddFriend, Ref_MessageBox::Friend_Follow_Success},
        {UnblockAndFollow, Ref_MessageBox::Friend_Follow_Success},
        {eEditState::RemoveFriend, Ref_MessageBox::Friend_Unfollow_Success},
        {eEditState::AddBlock, Ref_MessageBox::Friend_Block_Success},
        {eEditState::RemoveBlock, Ref_MessageBox::Block_User_Unblock_Success}};
    for (const auto& [edit, message] : messages)
        if (edit == state && !nickname.empty()) VtString::MsgBox(message, {}, nickname);
}

void OnResEditFriendNimboMessage(const FriendEdit& edit) {
    // This runs after UpdateEditFriendNimbo, so the lookup sees the changed lists. For somebody
    // who isn't found there, the name that came with the request is used.
    const CDFriend::Friend known = CDFriend::Get()->GetNimboFriendInfo(edit.playerId);
    ShowEditMessage(edit.state, known ? known->briefProfile->nickname : edit.nickname);
}

// If the other player's account is gone, a message says that the edit has failed. Other failures are handled as usual.
eCommonResponse OnFailed(Ref_CmdResult cmdResult, Ref_MessageBox leftMessage = Ref_MessageBox::Cannot_Change) {
    if (cmdResult != Ref_CmdResult::LEAVED_PLAYER) return eCommonResponse::NextExecute;
    VtString::MsgBox(leftMessage);
    return eCommonResponse::PassThrough;
}

// Serves replies whose body doesn't matter, because cmdResult alone decides. A reply that can
// refuse the edit through a success field needs a handler of its own, as BlockRes and FollowRes
// have.
template <class RES>
eCommonResponse OnRes_Edit_Nimbo(Ref_CmdResult cmdResult, RES&, const FriendEdit& edit) {
    if (cmdResult != Ref_CmdResult::SUCCESS) return OnFailed(cmdResult);
    UpdateEditFriendNimbo(edit);
    OnResEditFriendNimboMessage(edit);
    return eCommonResponse::PassThrough;
}

eCommonResponse OnRes_Unfollow_Nimbo(Ref_CmdResult cmdResult, UnfollowRes& res, const FriendEdit& edit) {
    const eCommonResponse answer = OnRes_Edit_Nimbo(cmdResult, res, edit);
    // The relation has already changed in CDFriend when the visit to this home is requested again.
    if (cmdResult == Ref_CmdResult::SUCCESS && CDFriendHome::IsVisiting(edit.playerId))
        VtRequest::UserVisit(edit.playerId);
    return answer;
}

// Shows no message, because FollowReq comes next and brings a message of its own.
eCommonResponse OnRes_Unblock_afterFollow_Nimbo(Ref_CmdResult cmdResult, UnblockRes&, const FriendEdit& edit) {
    // The follow request for the same player comes next, and its handler shows the message for a
    // deleted account. A message here as well would appear twice.
    if (cmdResult == Ref_CmdResult::LEAVED_PLAYER) return eCommonResponse::PassThrough;
    if (cmdResult != Ref_CmdResult::SUCCESS) return eCommonResponse::NextExecute;
    UpdateEditFriendNimbo(edit);
    return eCommonResponse::PassThrough;
}

// Marks the other player as followed. The reply to FollowReq may still contain the old relation.
void SetFollowed(FriendInfo& info) {
    if (!info.socialInfo) info.socialInfo.Make();
    RelationType& relation = info.socialInfo->relationType;
    // NO_RELATION becomes FOLLOW. FOLLOWED, where the other player already follows this one,
    // becomes FRIEND. The second line doesn't match the result of the first, and other values stay
    // as the server sent them.
    if (relation == RelationType::NO_RELATION) relation = RelationType::FOLLOW;
    if (relation == RelationType::FOLLOWED) relation = RelationType::FRIEND;
}

void OnFollowRefused(FollowRes::ErrorReason reason, const FriendEdit& edit) {
    // The edit may be "unblock and follow". If only the unblocking has succeeded, the message must say so.
    const bool isUnblocked = edit.state == UnblockAndFollow && !CDFriend::Get()->IsBlockNimboFriend(edit.playerId);
    // At the limit, one message covers both halves of the edit, so nothing more is shown after it.
    if (reason == FollowRes::ErrorReason::exceedFollowCount) {
        if (isUnblocked)
            VtString::MsgBox(Ref_MessageBox::Block_User_Unblock_Add_Friend_Failed, {}, edit.nickname, MostFollowed());
        else
            VtString::MsgBox(Ref_MessageBox::Friend_Cannot_Follow, {}, MostFollowed());
        return;
    }
    if (isUnblocked) ShowEditMessage(eEditState::RemoveBlock, edit.nickname);
    // Refusals for other reasons bring no message about the follow, and leave the search results
    // as they are.
    if (reason != FollowRes::ErrorReason::alreadyBlocked && reason != FollowRes::ErrorReason::notExisted) return;
    if (VtUIWindowFriendAdd* window = VtUIMode::WindowFriendAdd().IfShown()) window->RemoveSearchFriend(edit.playerId);
    VtString::MsgBox(reason == FollowRes::ErrorReason::alreadyBlocked
                         ? Ref_MessageBox::Friend_Cannot_Follow_Blocked
                         : Ref_MessageBox::Friend_Cannot_Follow_Deactivated);
}

eCommonResponse OnRes_Follow_Nimbo(Ref_CmdResult cmdResult, FollowRes& res, const FriendEdit& edit) {
    if (cmdResult != Ref_CmdResult::SUCCESS) return OnFailed(cmdResult);
    if (res.success) {
        // Has to come before the update, which hands this info to CDFriend, the friend list and
        // the visit.
        if (res.friendInfo) SetFollowed(*res.friendInfo);
        UpdateEditFriendNimbo(edit, res.friendInfo.Get());
        OnResEditFriendNimboMessage(edit);
    } else {
        OnFollowRefused(res.reason, edit);
    }
    // This also runs after a refusal if the reply has a friendInfo. The id comes from the reply,
    // not from the edit.
    const UserBriefProfile* host = res.friendInfo ? res.friendInfo->briefProfile.Get() : nullptr;
    if (host && CDFriendHome::IsVisiting(host->playerId)) VtRequest::UserVisit(host->playerId);
    return eCommonResponse::PassThrough;
}

// Adds two things to OnRes_Follow_Nimbo: another message for a deleted account, and an update of
// the friend's slot. The inner answer can be dropped, because after SUCCESS it is PassThrough as
// well.
eCommonResponse OnRes_FollowSocilFriend(Ref_CmdResult cmdResult, FollowRes& res, const FriendEdit& edit) {
    if (cmdResult != Ref_CmdResult::SUCCESS) return OnFailed(cmdResult, Ref_MessageBox::Friend_Cannot_Follow_Blocked);
    OnRes_Follow_Nimbo(cmdResult, res, edit);
    VtUIWindowFriendAdd* window = VtUIMode::WindowFriendAdd().IfShown();
    if (window && res.success) window->SetFriendSlotByplayerId(edit.playerId);
    return eCommonResponse::PassThrough;
}

// Removes a blocked player from everything that shows them.
void RemoveBlockedPlayer(const Text& playerId) {
    // Both callers have already added the block to CDFriend, so windows that rebuild themselves
    // below can leave the player out.
    if (CDFriendHome::IsVisiting(playerId))
        VtUIWindowFriendRoomTop::LeaveBlocked(Ref_MessageBox::Block_User_Visit_Failed);
    // Calls OnButton_CloseWindow instead of CloseWindow, so that the player's own profile appears again if it was open
    // before.
    if (VtUIWindowPopupFriendProfile* profile = VtUIMode::WindowFriendProfile().IfShown())
        profile->OnButton_CloseWindow();
    if (VtUIWindowRequest* board = VtUIMode::WindowRequestMain().IfShown()) {
        // This window may show one of the requests that RemoveRequestByBlock takes away, so it
        // closes first.
        VtUIWindow::CloseWindow(VtUIMode::WindowRequestInfo().IfShown());
        board->RemoveRequestByBlock(playerId);
        CDRequest::Get()->ChangeAnimObject();
    }
    // The window of the market search is updated even while it is hidden, because it may be shown again.
    if (VtUIWindowMarketSearch* offers = VtUIMode::WindowMarketSearch().IfMade()) offers->RemoveSeller(playerId);
    if (VtUIWindowGuestBookMain* window = VtUIMode::WindowGuestBookMain().IfShown())
        window->HostId() == playerId ? window->OnClick_Close() : window->OnRefresh();
    if (VtUIWindowGuestBookActivity* window = VtUIMode::WindowGuestBookActivity().IfShown()) window->init();
    if (VtFriendAvatarManager* visitors = VtFriendAvatarManager::Get()) visitors->Dismiss(playerId);
    for (const ArticlePlace* place : {&timelinePlace, &guildBoardPlace}) place->ForgetAuthor(playerId);
    if (VtUIWindowFoodEatFriendList* window = VtUIMode::WindowFoodEatFriendList().IfShown())
        window->RefreshBlockUser(playerId);
    VtUIWindowChannelMembers* members = VtUIMode::WindowChannelInfo().IfShown();
    if (!members) members = VtUIMode::WindowGuildChannelInfo().IfShown();
    if (members) members->UpdateLayoutScroll();
}

eCommonResponse OnRes_Block_Nimbo(Ref_CmdResult cmdResult, BlockRes& res, const FriendEdit& edit) {
    if (cmdResult != Ref_CmdResult::SUCCESS) return OnFailed(cmdResult);
    // A request with the result SUCCESS can still be refused. Then nothing changes locally, and
    // only a full block list brings a message.
    if (res.success) {
        UpdateEditFriendNimbo(edit);
        OnResEditFriendNimboMessage(edit);
        RemoveBlockedPlayer(edit.playerId);
    } else if (res.reason == BlockRes::ErrorReason::exceedBlockCount) {
        VtString::MsgBox(Ref_MessageBox::Friend_Cannot_Block, {}, VtServerConstants::Get().USER_BLOCK_MAX());
    }
    return eCommonResponse::PassThrough;
}

// REQ can't be deduced from the argument, so callers name it. It must have an objectPlayerId.
template <class REQ>
REQ About(const FriendEdit& edit) {
    REQ req;
    req.objectPlayerId = edit.playerId;
    return req;
}

// Sends the live request for an edit and waits for the reply. The edit is taken by value, so that
// the routine has its own copy while it is suspended.
Routine _Edit_Friend_Nimbo(FriendEdit edit) {
    switch (edit.state) {
        case eEditState::AddFavorite:
        case eEditState::RemoveFavorite: {
            auto req = About<SetFavoriteFollowingReq>(edit);
            req.addOrSubtract = edit.state == eEditState::AddFavorite;
            co_await VtNetwork::RequestNimbo(req, {OnRes_Edit_Nimbo<SetFavoriteFollowingRes>, edit});
            co_return;
        }
        case eEditState::RemoveFriend:
            co_await VtNetwork::RequestNimbo(About<UnfollowReq>(edit), {OnRes_Unfollow_Nimbo, edit});
            co_return;
        case eEditState::AddBlock:
            co_await VtNetwork::RequestNimbo(About<BlockReq>(edit), {OnRes_Block_Nimbo, edit});
            co_return;
        case eEditState::RemoveBlock:
            co_await VtNetwork::RequestNimbo(About<UnblockReq>(edit), {OnRes_Edit_Nimbo<UnblockRes>, edit});
            co_return;
        case UnblockAndFollow:
            // This reply gets an edit with RemoveBlock alone, so that only the unblocking is
            // applied. The follow request below keeps the full state, from which OnFollowRefused
            // learns that an unblocking came first.
            co_await VtNetwork::RequestNimbo(
                About<UnblockReq>(edit),
                {OnRes_Unblock_afterFollow_Nimbo, FriendEdit{edit.playerId, eEditState::RemoveBlock, edit.nickname}});
            // The order matters, since OnFollowRefused looks in CDFriend for the result of the
            // unblocking. That result isn't checked here before the follow is sent.
            [[fallthrough]];
        case eEditState::AddFriend:
            co_await VtNetwork::RequestNimbo(About<FollowReq>(edit), {OnRes_Follow_Nimbo, edit});
            co_return;
        // None and other combinations of flags send nothing.
        default:
            co_return;
    }
}

// The developer mode

void Res_EditFriend(CDUser&, const RES_PROFILE_EDIT_FRIEND& res) {
    if (!res.IsSuccess) {
        if (res.EditState == UnblockAndFollow)
            VtString::MsgBox(Ref_MessageBox::Block_User_Unblock_Add_Friend_Failed, {}, res.FriendNickName,
                             MostFollowed());
        return;
    }
    CDFriend::Get()->UpdateByEditFriend(res.FriendId, res.EditState);
    // UpdateFriendInfo wins if the reply has both. With neither, the popup's data isn't touched
    // here.
    if (const VtFriendInfo* info = res.UpdateFriendInfo ? res.UpdateFriendInfo.Get() : res.AddFriendInfo.Get())
        CDPopupFriendProfile::Get()->UpdateByEditFriend(*info);
    if (VtUIWindowFriend* window = VtUIMode::WindowFriend().IfShown())
        window->UpdateEditFriend(res.FriendId, res.EditState, res.AddFriendInfo.Get());
    UpdateShownRelation({res.FriendId, res.EditState, res.FriendNickName});
    ShowEditMessage(res.EditState, res.FriendNickName);
    // HasFlag also catches UnblockAndFollow, which contains AddFriend. These edits change whether
    // the player follows the host, so the visit is requested again.
    const bool isFollow = HasFlag(res.EditState, eEditState::AddFriend) || res.EditState == eEditState::RemoveFriend;
    if (isFollow && CDFriendHome::IsVisiting(res.FriendId)) VtRequest::UserVisit(res.FriendId);
    if (res.EditState == eEditState::AddBlock) RemoveBlockedPlayer(res.FriendId);
}

// In developer mode, checks whether the player may follow another player. If not, shows a message.
bool CanFollow(const FriendEdit& edit) {
    const CDFriend& friends = *CDFriend::Get();
    if (!HasFlag(edit.state, eEditState::AddFriend)) return true;
    if (!friends.IsEnoughFriendCount()) {
        // The unblocking needs no room in the list, so the combined edit is still sent.
        // Res_EditFriend has a message for its failure.
        if (edit.state == UnblockAndFollow) return true;
        VtString::MsgBox(Ref_MessageBox::Friend_Cannot_Follow, {}, MostFollowed());
        return false;
    }
    if (friends.IsBlockMeFriend(edit.playerId)) VtString::MsgBox(Ref_MessageBox::Friend_Cannot_Follow_Blocked);
    return !friends.IsBlockMeFriend(edit.playerId);
}

Routine _Edit_Friend_Client(FriendEdit edit) {
    if (!CanFollow(edit)) co_return;
    REQ_PROFILE_EDIT_FRIEND req;
    req.EditState = edit.state;
    req.FriendId = edit.playerId;
    co_await VtNetwork::Request(req, VtRequest::OnSuccessOrOffline(Res_EditFriend));
}

}  // namespace

Routine VtRequest::_Edit_Friend(std::string FriendId, eEditState EditState, std::string PlayerNickname) {
    // Lives until the routine ends, so it spans the whole edit, including both requests of
    // UnblockAndFollow.
    PacketWait wait(eVtLock::CheckOnce);
    const FriendEdit edit{FriendId, EditState, PlayerNickname};
    // Only the routine of the current mode is created. The code below runs once it has finished,
    // and doesn't ask whether the server accepted the edit.
    co_await (IsLive() ? _Edit_Friend_Nimbo(edit) : _Edit_Friend_Client(edit));
    // The time of the last change to the player's friends. Requests for the timeline send it to the server.
    if (CDUser* me = CDUser::Mine()) me->SocialReadTime = VtNetwork::CalculateServerUtcNow().ToUnixMilliseconds();
}

// Sends FollowReq directly, without the choice of mode in _Edit_Friend. The edit has no nickname,
// so the success message appears only if CDFriend has a name for the player.
Routine VtRequest::_FollowSocilFriend(std::string playerId) {
    PacketWait wait(eVtLock::CheckOnce);
    const FriendEdit edit{playerId, eEditState::AddFriend, ""};
    co_await VtNetwork::RequestNimbo(About<FollowReq>(edit), {OnRes_FollowSocilFriend, edit});
}
