// The local server's answers about friends, villagers, visits and the mailbox.
#include "core/time/VtTimeSystem.h"
#include "game/devtools/localdb/LocalBoard.h"
#include "game/devtools/localdb/LocalFriends.h"
#include "game/devtools/localdb/LocalGoodFeeling.h"
#include "game/devtools/localserver/LocalAnswer.h"
#include "game/devtools/localserver/LocalRules.h"
#include "generated/enums/Ref_StepType.h"
#include "generated/net/localaccount.h"
#include "ui/widgets/VtUtilForeignText.h"

using namespace LocalDB;

namespace {

// Loads and saves the player itself instead of using AnswerPlayer, because the friend's entry in
// the reply is read after the save.
VtCmdResult EditFriend(const REQ_PROFILE_EDIT_FRIEND& req) {
    std::optional<VtDBUser> user = VtNetFunction::GetUserInfo(req.userId, true);
    if (!user) return VtCmdResult(Ref_CmdResult::DB_USER_FIND_FAILED);
    RES_PROFILE_EDIT_FRIEND res;
    res.EditState = req.EditState;
    res.FriendId = req.FriendId;
    // The LocalDB:: prefix tells the helper from this rule, which has the same name.
    if (!LocalDB::EditFriend(*user, req.FriendId, req.EditState, res)) return VtCmdResult(Ref_CmdResult::INVALID_PARAM);
    // AddFriendInfo is set only if this edit added a friend, so other edits don't count towards
    // the ADD_FRIEND step.
    if (res.AddFriendInfo) NoteDeed(*user, res, Ref_StepType::ADD_FRIEND);
    VtNetFunction::SaveUserInfo(*user, true);
    // There may be no information about this friend. UpdateFriendInfo then stays unset, and the
    // request still succeeds.
    if (std::optional<VtFriendInfo> info = GetFriendInfo(*user, req.FriendId)) res.UpdateFriendInfo = std::move(*info);
    return VtCmdResult(std::move(res));
}

VtCmdResult ListFriends(const REQ_FRIEND_LIST& req) {
    return AnswerPlayer<RES_FRIEND_LIST>(req, [](VtDBUser& user, RES_FRIEND_LIST& res) {
        res.FriendInfos = GetFriendProfiles(user, true);
        // Read after GetFriendProfiles, so the reply has the time as that call leaves it.
        res.RecommandUpdateTime = user.Friend->RecommandUpdateTime;
        return Ref_CmdResult::SUCCESS;
    });
}

VtCmdResult SearchFriends(const REQ_FRIEND_SEARCH& req) {
    return AnswerPlayer<RES_FRIEND_SEARCH>(req, [&](VtDBUser& user, RES_FRIEND_SEARCH& res) {
        // A search without a match is no error: the reply is a success with whatever list the
        // search returns, even an empty one.
        res.FindFriendInfos = GetSearchFriendProfiles(user, req.SearchText);
        return Ref_CmdResult::SUCCESS;
    });
}

VtCmdResult ListBlocked(const REQ_BLOCKFRIEND_LIST& req) {
    return AnswerPlayer<RES_BLOCKFRIEND_LIST>(req, [](VtDBUser& user, RES_BLOCKFRIEND_LIST& res) {
        res.BlockFriendInfos = GetBlockFriendProfiles(user);
        return Ref_CmdResult::SUCCESS;
    });
}

VtCmdResult ShowFriend(const REQ_GET_USER_PROFILE& req) {
    return AnswerPlayer<RES_GET_USER_PROFILE>(req, [&](VtDBUser& user, RES_GET_USER_PROFILE& res) {
        // The friend is looked up by name and not by id. A name that finds nobody is answered as a
        // player who has left.
        std::optional<VtFriendInfo> found = GetFriendProfile(user, req.UserName);
        if (!found) return Ref_CmdResult::LEAVED_PLAYER;
        // The underscore is there because friend is a C++ keyword.
        res.friend_ = std::move(*found);
        return Ref_CmdResult::SUCCESS;
    });
}

VtCmdResult ShowMyself(const REQ_PROFILE_UPDATE& req) {
    return AnswerPlayer<RES_PROFILE_UPDATE>(req, [](VtDBUser& user, RES_PROFILE_UPDATE& res) {
        res.VisitFriendInfo = GetVisitFriendInfo(user);
        res.dbProfile = user.Profile;
        return Ref_CmdResult::SUCCESS;
    });
}

VtCmdResult EditInfo(const REQ_PROFILE_EDIT_INFO& req) {
    return AnswerPlayer<RES_PROFILE_EDIT_INFO>(req, [&](VtDBUser& user, RES_PROFILE_EDIT_INFO& res) {
        // Genders 0, 1 and 2 are accepted, and a birthday may not lie in the future, measured in
        // UTC. Both checks come before the first write, so a refused request leaves the profile as
        // it was.
        if (req.gender < 0 || req.gender > 2 || req.birthday > VtTimeSystem::UtcNow())
            return Ref_CmdResult::INVALID_PARAM;
        user.Profile->Gender = req.gender;
        user.Profile->Birthday = req.birthday;
        user.Profile->ShowBirthday = req.showbirthday;
        res.dbProfile = user.Profile;
        return Ref_CmdResult::SUCCESS;
    });
}

VtCmdResult EditMessage(const REQ_PROFILE_EDIT_MESSAGE& req) {
    return AnswerPlayer<RES_PROFILE_EDIT_MESSAGE>(req, [&](VtDBUser& user, RES_PROFILE_EDIT_MESSAGE& res) {
        // The text is brought into one paragraph once, and the result goes to both the reply and
        // the profile. So the player sees the message as it is stored, which may differ from what
        // was typed.
        user.Profile->TodayMessage = res.EditTodayMessage = VtUtil::InOneParagraph(req.EditTodayMessage);
        return Ref_CmdResult::SUCCESS;
    });
}

VtCmdResult VisitHome(const REQ_VISIT_USER& req) {
    return AnswerPlayer<RES_VISIT_USER>(req, [&](VtDBUser& user, RES_VISIT_USER& res) {
        // This must stay ahead of the line that loads the host. A host who can't be visited ends
        // the request here, whereas value() throws if there is no such user.
        if (!AddVisitID(req.VisitUserID, req.userId)) return Ref_CmdResult::LEAVED_PLAYER;
        const VtDBUser host = VtNetFunction::GetUserInfo(req.VisitUserID, false).value();
        res.VisitUserID = req.VisitUserID;
        res.Char = host.Char;
        res.Home = host.Home;
        res.Market = host.Market;
        // This list and the next come from the visitor's own friend data, looked up by the host's
        // id. They tell what this visitor has already used in that home, not what others have.
        res.AcquireObjectUniqueKeyList = GetAcquireHeartInfo(*user.Friend, req.VisitUserID);
        res.EatFoodUniqueKeyList = GetEatFoodInfo(*user.Friend, req.VisitUserID);
        res.FriendInfos = GetFriendProfiles(user, false);
        res.MyVisitorInfos = GetMyVisitor(user);
        // The reply carries at most one request of the host, the one that FindMyRequestItem picks.
        // Without one, FriendRequests gets no entry.
        if (const VtDBRequestItem* wish = FindMyRequestItem(*host.Request))
            res.FriendRequests.Set(wish->UniqueKey, *wish);
        if (std::optional<VtFriendInfo> info = GetFriendInfo(user, req.VisitUserID))
            res.VisitFriendInfo = std::move(*info);
        res.Profile = host.Profile;
        res.LevelInfo = host.LevelInfo;
        NoteDeed(user, res, Ref_StepType::VISIT_FRIEND);
        return Ref_CmdResult::SUCCESS;
    });
}

// Lists mails, the newest first, and marks them as read.
VtCmdResult ListPosts(const REQ_POSTBOX_INFO& req) {
    std::optional<VtDBUser> user = VtNetFunction::GetUserInfo(req.userId, true);
    if (!user) return VtCmdResult(Ref_CmdResult::DB_USER_FIND_FAILED);
    std::vector<std::pair<int64_t, VtDBPost*>> posts;
    // Pointers are kept instead of copies, so that marking a mail as read below changes the
    // mailbox itself. PostDict must not gain or lose mails while they are in use.
    for (auto& [key, post] : user->PostBox->PostDict) posts.emplace_back(key, &post);
    // Newest first relies on PostDict running from the oldest mail to the newest.
    std::ranges::reverse(posts);
    RES_POSTBOX_INFO res;
    // nStart counts from the newest mail. With 25 mails, a start of 10 and a count of 20, this
    // takes places 10 to 24, so 15 mails. A negative start is raised to 0, but the end still
    // counts from the value sent: -5 and 20 end before place 15. The sum is made in 64 bits so
    // that it can't overflow.
    for (int64_t i = std::max(0, req.nStart);
         i < std::min<int64_t>(int64_t(posts.size()), int64_t(req.nStart) + req.nCount); ++i) {
        const auto& [key, post] = posts[size_t(i)];
        // Set before the copy into the reply, so that the reply shows the mail as read too. Mails
        // outside the asked range stay unread.
        post->IsRead = true;
        res.PostDict.Set(key, *post);
    }
    VtNetFunction::SaveUserInfo(*user, true);
    return VtCmdResult(std::move(res));
}

// Gives the player what is in the chosen mail. Mail that can't be received stays in the mailbox.
VtCmdResult ReceivePosts(const REQ_POSTBOX_RECEIVE& req) {
    return AnswerPlayer<RES_POSTBOX_RECEIVE>(req, [&](VtDBUser& user, RES_POSTBOX_RECEIVE& res) {
        for (const int64_t key : req.ReceivePostList)
            if (VtNetFunction::ReceivePost(user, key, res)) res.ReceivePostList.push_back(key);
        // Part of the mail is enough for success: if two of three mails can be received, the reply
        // lists those two. The request fails only if none could be received, or none was chosen.
        return res.ReceivePostList.empty() ? Ref_CmdResult::INVALID_PARAM : Ref_CmdResult::SUCCESS;
    });
}

VtCmdResult DeletePosts(const REQ_POSTBOX_DELETE& req) {
    std::optional<VtDBUser> user = VtNetFunction::GetUserInfo(req.userId, true);
    if (!user) return VtCmdResult(Ref_CmdResult::DB_USER_FIND_FAILED);
    RES_POSTBOX_DELETE res;
    // Keys that aren't in the mailbox are skipped, so the reply lists only what was really
    // removed, and a key sent twice appears once. Unlike in ReceivePosts, removing nothing is
    // still a success.
    for (const int64_t key : req.DeletePostList)
        if (user->PostBox->PostDict.Remove(key)) res.DeletePostList.push_back(key);
    VtNetFunction::SaveUserInfo(*user, true);
    return VtCmdResult(std::move(res));
}

VtCmdResult PleaseVillager(const REQ_GFInfo& req) {
    return AnswerPlayer<RES_GFInfo>(req, [&](VtDBUser& user, RES_GFInfo& res) {
        res.NpcId = req.NpcId;
        // The request's GFExp is an amount to add, while the reply's is what AddGFExp returns. The
        // level is read afterwards, so that it takes the added experience into account.
        res.GFExp = AddGFExp(*user.GFInfo, req.NpcId, req.GFExp);
        res.GFLevel = GetGFLevelByNPCId(*user.GFInfo, req.NpcId);
        return Ref_CmdResult::SUCCESS;
    });
}

// The unnamed namespace keeps this object apart from the rules objects of the other files, which
// have the same name.
const LocalRules rules{PleaseVillager, EditFriend,  ListFriends, SearchFriends, ListBlocked,  ShowFriend, ShowMyself,
                       EditInfo,       EditMessage, VisitHome,   ListPosts,     ReceivePosts, DeletePosts};

}  // namespace
