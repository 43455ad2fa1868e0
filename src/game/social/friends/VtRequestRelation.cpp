/*
 * Sends the requests about friends, searches and blocks, and passes each reply to the store or the
 * window that needs it. The routines at the bottom build a request and wait for it, while the
 * handlers above them receive the answer. For the friend list, the search and the block list,
 * IsLive() chooses between a Nimbo request and a client request, and both paths end in the same
 * window. A handler looks the window up only when the reply arrives, so a reply that finds no
 * window shows no list.
 */
#include "game/social/friends/VtRequestRelation.h"

#include "core/tasks/VtTask.h"
#include "data/text/VtString.h"
#include "game/platform/VtPlatformMgr.h"
#include "game/server/IsLive.h"
#include "game/server/OnSuccess.h"
#include "game/social/friends/CDFriend.h"
#include "game/social/friends/CDFriendAdd.h"
#include "game/social/friends/VtUIWindowBlockFriend.h"
#include "game/social/friends/VtUIWindowFriend.h"
#include "game/social/friends/VtUIWindowFriendAdd.h"
#include "game/social/friends/VtUtilFriend.h"
#include "generated/enums/eSummaryLog.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/net/localaccount.h"
#include "generated/net/player.h"
#include "generated/net/reward.h"
#include "generated/net/social.h"
#include "ui/window/VtUIMode.h"

namespace {

// Stores the NPCs and the recommended friends before it looks for the window. They are therefore
// kept even if there is no window, and are already in CDFriend when ShowFriendWindow runs.
void OnRes_GetRelations_Nimbo(CDUser&, const GetRelationsRes& res) {
    CDFriend::Get()->SetNpcFriends(res.npcs);
    CDFriend::Get()->SetRecommendFriends(res.recommended);
    if (VtUIWindowFriend* window = VtUIMode::WindowFriend()) window->ShowFriendWindow(res.followInfos);
}

void OnRes_GetInviteFriendPromotion_Nimbo(CDUser&, const GetInviteFriendPromotionRes& res) {
    CDFriendAdd::Get()->SetPromotionRewardInfo(res.inviteFriendRewardMaster, res.invitingCount);
}

void Res_FriendList_Client(CDUser&, const RES_FRIEND_LIST& res) {
    CDFriend::Get()->SetRecommandUpdateTime(res.RecommandUpdateTime);
    if (VtUIWindowFriend* window = VtUIMode::WindowFriend()) window->ShowFriendWindow(res.FriendInfos);
}

// Lists the players that the search has found, except those whom this player already follows or can't follow.
void OnRes_SearchFriend_Nimbo(CDUser&, const SearchFriendRes& res, std::string searchText) {
    const CDFriend& friends = *CDFriend::Get();
    List<UserProfile> found = List<UserProfile>::Empty();
    // Besides followed players, this drops profiles with an empty id, the player's own profile,
    // and ids for which IsBlockOrBlocker holds.
    for (const UserProfile& profile : res.userProfiles)
        if (!profile.playerId.empty() && profile.playerId != VtNetwork::m_userID &&
            !friends.IsNimboFriend(profile.playerId) && !VtUtil::IsBlockOrBlocker(profile.playerId))
            found.push_back(profile);
    // Tests the filtered list, not the reply. If the server finds two players and both are already
    // followed, the player still gets the message that the search has failed.
    if (found.empty()) VtString::MsgBox(Ref_MessageBox::Friend_Search_Failed_Desc, {}, searchText);
    // An empty list goes to the window as well. The list is moved, so this has to be its last use.
    if (VtUIWindowFriendAdd* window = VtUIMode::WindowFriendAdd()) window->SetSearchFriendList(std::move(found));
}

void Res_FriendSearch_Client(CDUser&, const RES_FRIEND_SEARCH& res, std::string searchText) {
    // Unlike the Nimbo handler, this one filters nothing: the window gets the list just as the
    // server sent it.
    if (res.FindFriendInfos.empty()) VtString::MsgBox(Ref_MessageBox::Friend_Search_Failed_Desc, {}, searchText);
    if (VtUIWindowFriendAdd* window = VtUIMode::WindowFriendAdd()) window->SetSearchFriendList(res.FindFriendInfos);
}

void OnRes_GetBlockInfos_Nimbo(CDUser&, const GetBlockInfosRes& res) {
    if (VtUIWindowBlockFriend* window = VtUIMode::WindowBlockFriend()) window->SetBlockFriendList(res.briefProfiles);
}

void Res_BlockFriendList_Client(CDUser&, const RES_BLOCKFRIEND_LIST& res) {
    if (VtUIWindowBlockFriend* window = VtUIMode::WindowBlockFriend()) window->SetBlockFriendList(res.BlockFriendInfos);
}

// Handles replies that leave nothing to store or show. Only the result code counts: SUCCESS gives
// PassThrough, and any other code gives NextExecute. The template lets one function fit several
// reply types.
template <class RES>
eCommonResponse Accept(Ref_CmdResult cmdResult, RES&) {
    return cmdResult == Ref_CmdResult::SUCCESS ? eCommonResponse::PassThrough : eCommonResponse::NextExecute;
}

// Takes the id by value, because a coroutine keeps its own copy of such a parameter. A reference
// could dangle once the caller has returned and the routine is still waiting.
Routine _BlockedFriendByPush(std::string playerId) {
    BlockedReq req;
    req.byPlayerId = playerId;
    co_await VtNetwork::RequestNimbo(req, Accept<BlockedRes>);
}

Routine _UnBlockedFriendByPush(std::string playerId) {
    UnblockedReq req;
    req.byPlayerId = playerId;
    co_await VtNetwork::RequestNimbo(req, Accept<UnBlockedRes>);
}

// Only asks for the refresh. Accept ignores the content of the reply, so no list or window changes
// here.
Routine _RefreshRelation() { co_await VtNetwork::RequestNimbo(RefreshRelationsReq(), Accept<RefreshRelationsRes>); }

}  // namespace

Routine VtRequest::_Get_Friend_List() {
    // This local lives until the routine ends, so in live mode it spans both requests below, not
    // just the first.
    PacketWait wait(eVtLock::CheckOnce);
    if (!IsLive()) {
        co_await VtNetwork::Request(REQ_FRIEND_LIST(), OnSuccessOrOffline(Res_FriendList_Client));
        co_return;
    }
    co_await VtNetwork::RequestNimbo(GetRelationsReq(), OnSuccess(OnRes_GetRelations_Nimbo));
    VtPlatformMgr::Write_SummaryLog(eSummaryLog::socialAction_clickFriendList);
    // Asks for the invitation rewards only while CDFriendAdd has none. When they are already
    // there, no new invitingCount is fetched either.
    if (CDFriendAdd::Get()->InviteFriendRewardMaster.IsNone())
        co_await VtNetwork::RequestNimbo(GetInviteFriendPromotionReq(),
                                         OnSuccess(OnRes_GetInviteFriendPromotion_Nimbo));
}

// The text is used twice: it goes into the request, and it is bound to the handler, which names it
// in the message about a failed search.
Routine VtRequest::_Friend_Search(std::string searchText) {
    PacketWait wait(eVtLock::CheckOnce);
    if (IsLive()) {
        SearchFriendReq req;
        req.nickname = searchText;
        co_await VtNetwork::RequestNimbo(req, OnSuccess(OnRes_SearchFriend_Nimbo, searchText));
    } else {
        REQ_FRIEND_SEARCH req;
        req.SearchText = searchText;
        co_await VtNetwork::Request(req, OnSuccessOrOffline(Res_FriendSearch_Client, searchText));
    }
}

Routine VtRequest::_Get_BlockFriend_List() {
    PacketWait wait(eVtLock::CheckOnce);
    if (IsLive())
        co_await VtNetwork::RequestNimbo(GetBlockInfosReq(), OnSuccess(OnRes_GetBlockInfos_Nimbo));
    else
        co_await VtNetwork::Request(REQ_BLOCKFRIEND_LIST(), OnSuccessOrOffline(Res_BlockFriendList_Client));
}

// VtTask drops a request if the same one is already in the queue. The playerId shows that requests about different
// players aren't the same.
void VtRequest::BlockedFriendByPush(const std::string& playerId) {
    VtTask::Request(_BlockedFriendByPush(playerId), false, playerId);
}
void VtRequest::UnBlockedFriendByPush(const std::string& playerId) {
    VtTask::Request(_UnBlockedFriendByPush(playerId), false, playerId);
}
// Each push about a follower needs a new request: the reply to a request that is still running may lack the change.
void VtRequest::RefreshRelation() { VtTask::Request(_RefreshRelation(), VtTask::ALLOW_SAME_NAME); }
