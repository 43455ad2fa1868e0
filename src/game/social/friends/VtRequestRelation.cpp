#include "game/social/friends/VtRequestRelation.h"

#include "core/tasks/VtTask.h"
#include "game/NotBuilt.h"
#include "generated/net/social.h"
#include "net/VtNetwork.h"

namespace {

template <class RES>
eCommonResponse Accept(Ref_CmdResult cmdResult, RES&) {
    return cmdResult == Ref_CmdResult::SUCCESS ? eCommonResponse::PassThrough : eCommonResponse::NextExecute;
}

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

Routine _RefreshRelation() { co_await VtNetwork::RequestNimbo(RefreshRelationsReq(), Accept<RefreshRelationsRes>); }

}  // namespace

Routine VtRequest::_Get_Friend_List() {
    NotBuilt();
    co_return;
}

Routine VtRequest::_Friend_Search(std::string searchText) {
    NotBuilt();
    co_return;
}

Routine VtRequest::_Get_BlockFriend_List() {
    NotBuilt();
    co_return;
}

Routine VtRequest::_Edit_Friend(std::string FriendId, eEditState EditState, std::string PlayerNickname) {
    NotBuilt();
    co_return;
}

Routine VtRequest::_FollowSocilFriend(std::string playerId) {
    NotBuilt();
    co_return;
}

// Several players may do so at once; each is told of.
void VtRequest::BlockedFriendByPush(const std::string& playerId) {
    VtTask::Request(_BlockedFriendByPush(playerId), false, playerId);
}
void VtRequest::UnBlockedFriendByPush(const std::string& playerId) {
    VtTask::Request(_UnBlockedFriendByPush(playerId), false, playerId);
}
void VtRequest::RefreshRelation() { VtTask::Request(_RefreshRelation()); }
