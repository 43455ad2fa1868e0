// The local server's answers about friends, the request board and the mailbox.
#include "game/devtools/localdb/LocalBoard.h"
#include "game/devtools/localdb/LocalFriends.h"
#include "game/devtools/localdb/LocalQuests.h"
#include "game/devtools/localserver/LocalRules.h"
#include "game/devtools/localserver/LocalUsers.h"
#include "generated/enums/eRequestType.h"
#include "generated/enums/Ref_StepType.h"
#include "generated/net/dbitems.h"
#include "generated/net/dbprogress.h"
#include "generated/net/localaccount.h"
#include "generated/net/localprogress.h"
#include "generated/net/mailbox.h"
#include "generated/net/packets.h"

using namespace LocalDB;

namespace {

VtCmdResult EditFriend(const REQ_PROFILE_EDIT_FRIEND& req) {
    std::optional<VtDBUser> user = VtNetFunction::GetUserInfo(req.userId, true);
    if (!user) return VtCmdResult(Ref_CmdResult::DB_USER_FIND_FAILED);
    RES_PROFILE_EDIT_FRIEND res;
    res.EditState = req.EditState;
    res.FriendId = req.FriendId;
    if (!LocalDB::EditFriend(*user, req.FriendId, req.EditState, res)) return VtCmdResult(Ref_CmdResult::INVALID_PARAM);
    VtNetFunction::SaveUserInfo(*user, true);
    if (std::optional<VtFriendInfo> info = GetFriendInfo(*user, req.FriendId)) res.UpdateFriendInfo = std::move(*info);
    return VtCmdResult(std::move(res));
}

// Where a request is no longer open, the reply says so, and brings another one.
VtCmdResult AcceptRequest(const REQ_REQUEST_ACCEPT& req) {
    std::optional<VtDBUser> user = VtNetFunction::GetUserInfo(req.userId, true);
    if (!user) return VtCmdResult(Ref_CmdResult::DB_USER_FIND_FAILED);
    user->Inventory->ModifiedInfo.Make();
    RES_REQUEST_ACCEPT res;
    const bool isAccepted = RequestAccept(*user, req.RequestType, req.RequestUniqueKey, req.Friend_UserId, res);
    if (!isAccepted && !res.IsAlreadyDone) return VtCmdResult(Ref_CmdResult::INVALID_PARAM);
    if (!isAccepted) ForgetRequest(*user->Request, req.RequestType, req.RequestUniqueKey);
    res.Remove_RequestType = req.RequestType;
    res.Remove_RequestUniqueKey = req.RequestUniqueKey;
    if (isAccepted) {
        const bool isNpc = req.RequestType == eRequestType::Npc;
        CheckQuest(*user, res.ChangeQuestDict,
                   {{Ref_StepType::REQUEST_FINISH,
                     isNpc ? Ref_StepType::REQUEST_FINISH_NPC : Ref_StepType::REQUEST_FINISH_FRIEND}},
                   isNpc ? res.NpcId : 0, 1);
    }
    if (const VtDBRequestItem* next = AddNewRequest(*user, req.RequestType)) {
        res.AddRequestItem = *next;
        if (std::optional<VtFriendInfo> owner = GetFriendInfo(*user, next->UserId))
            res.AddFriendInfo = std::move(*owner);
    }
    VtNetFunction::GetLevelUpResultReward(*user, res);
    res.InventoryModifiedInfo = user->Inventory->ModifiedInfo;
    VtNetFunction::SaveUserInfo(*user, true);
    res.Profile = user->Profile;
    res.LevelInfo = user->LevelInfo;
    return VtCmdResult(std::move(res));
}

// The newest first.
VtCmdResult ListPosts(const REQ_POSTBOX_INFO& req) {
    const std::optional<VtDBUser> user = VtNetFunction::GetUserInfo(req.userId, true);
    if (!user) return VtCmdResult(Ref_CmdResult::DB_USER_FIND_FAILED);
    std::vector<std::pair<int64_t, const VtDBPost*>> posts;
    for (const auto& [key, post] : user->PostBox->PostDict) posts.emplace_back(key, &post);
    std::ranges::reverse(posts);
    RES_POSTBOX_INFO res;
    for (int64_t i = std::max(0, req.nStart);
         i < std::min<int64_t>(int64_t(posts.size()), int64_t(req.nStart) + req.nCount); ++i)
        res.PostDict.Set(posts[size_t(i)].first, *posts[size_t(i)].second);
    return VtCmdResult(std::move(res));
}

// Those that can't be received stay.
VtCmdResult ReceivePosts(const REQ_POSTBOX_RECEIVE& req) {
    std::optional<VtDBUser> user = VtNetFunction::GetUserInfo(req.userId, true);
    if (!user) return VtCmdResult(Ref_CmdResult::DB_USER_FIND_FAILED);
    user->Inventory->ModifiedInfo.Make();
    RES_POSTBOX_RECEIVE res;
    for (const int64_t key : req.ReceivePostList)
        if (VtNetFunction::ReceivePost(*user, key, res)) res.ReceivePostList.push_back(key);
    if (res.ReceivePostList.empty()) return VtCmdResult(Ref_CmdResult::INVALID_PARAM);
    VtNetFunction::GetLevelUpResultReward(*user, res);
    res.InventoryModifiedInfo = user->Inventory->ModifiedInfo;
    VtNetFunction::SaveUserInfo(*user, true);
    res.Profile = user->Profile;
    res.LevelInfo = user->LevelInfo;
    return VtCmdResult(std::move(res));
}

VtCmdResult DeletePosts(const REQ_POSTBOX_DELETE& req) {
    std::optional<VtDBUser> user = VtNetFunction::GetUserInfo(req.userId, true);
    if (!user) return VtCmdResult(Ref_CmdResult::DB_USER_FIND_FAILED);
    RES_POSTBOX_DELETE res;
    for (const int64_t key : req.DeletePostList)
        if (user->PostBox->PostDict.Remove(key)) res.DeletePostList.push_back(key);
    VtNetFunction::SaveUserInfo(*user, true);
    return VtCmdResult(std::move(res));
}

const LocalRules rules{EditFriend, AcceptRequest, ListPosts, ReceivePosts, DeletePosts};

}  // namespace
