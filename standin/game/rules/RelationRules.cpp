// Lets players follow and block each other, mark favourites, and search for other players.
#include "core/settings/VtServerConstants.h"
#include "core/text/VtUtilText.h"
#include "generated/enums/Ref_PushData.h"
#include "generated/net/items.h"
#include "generated/net/onlinepush.h"
#include "generated/net/player.h"
#include "generated/net/social.h"
#include "standin/game/Checks.h"
#include "standin/game/goals/Goals.h"
#include "standin/game/people/Friends.h"
#include "standin/game/people/MadeUpGuilds.h"
#include "standin/game/people/Neighbours.h"
#include "standin/game/people/Notices.h"
#include "standin/game/people/Passersby.h"
#include "standin/game/player/Accounts.h"
#include "standin/game/player/PlayerState.h"

namespace {

constexpr size_t mostFound = 30;

FollowRecord& RelationsOf(RequestContext& context) {
    InfoOf(context);
    return context.player.Own<FollowRecord>();
}

// Refuses the request unless `playerId` is the id of another player. Villagers are refused, too, since they are always
// friends.
void RequireOther(const RequestContext& context, const Text& playerId) {
    Require(!playerId.empty() && playerId != context.player.playerId && !IsNpcPlayer(playerId));
}

// Sends a push to the other player's game, if it is running.
template <class Push>
void Notify(RequestContext& context, const Text& playerId, Ref_PushData kind) {
    Push push;
    push.byPlayerId = context.player.playerId;
    context.PushOnline(playerId, kind, push);
}

// Recommends a neighbour whom the player doesn't follow yet. Neighbours who speak the player's language come first.
Box<FriendInfo> Recommend(const RequestContext& context) {
    const Text& me = context.player.playerId;
    std::vector<Text> neighbours = GetNeighbours();
    std::ranges::stable_partition(
        neighbours, [&](const Text& playerId) { return IsInOurLanguage(FindProfile(context, playerId)->todayWord); });
    for (const Text& playerId : neighbours)
        if (!Follows(context, me, playerId) && !IsBlocked(context, playerId))
            return *DescribeFriend(context, playerId, Detail::Brief);
    return {};
}

GetRelationsRes GetRelations(RequestContext& context, const GetRelationsReq&) {
    RelationsOf(context);
    GetRelationsRes res;
    res.npcs = ListNpcFriends(context);
    res.followInfos = ListFollowed(context);
    res.recommended = Recommend(context);
    TellBlockers(context);
    return res;
}

// Follows a player. The reply contains the followed player's brief profile, which the game adds to the friend list.
FollowRes Follow(RequestContext& context, const FollowReq& req) {
    using enum FollowRes::ErrorReason;
    RequireOther(context, req.objectPlayerId);
    FollowRecord& record = RelationsOf(context);
    FollowRes res;
    if (!FindProfile(context, req.objectPlayerId))
        res.reason = notExisted;
    else if (IsBlocked(context, req.objectPlayerId))
        res.reason = alreadyBlocked;
    else if (const bool isNew = !record.followedIds.Contains(req.objectPlayerId);
             isNew && std::ssize(record.followedIds) >= VtServerConstants::Get().USER_FOLLOW_MAX())
        res.reason = exceedFollowCount;
    else {
        if (isNew) {
            record.followedIds.push_back(req.objectPlayerId);
            Notify<VtOnlinePush_Follow>(context, req.objectPlayerId, Ref_PushData::FOLLOW_NOTICE);
            Note(context, Ref_StepType::ADD_FRIEND);
            AddNotice(context, req.objectPlayerId, NoticeGroup::GUEST_BOOK, NoticeType::ADD_FOLLOWER, "");
        }
        res.success = true;
        res.friendInfo = *DescribeFriend(context, req.objectPlayerId, Detail::Brief);
    }
    return res;
}

void StopFollowing(RequestContext& context, const Text& playerId) {
    FollowRecord& record = RelationsOf(context);
    if (std::erase(record.followedIds, playerId) == 0) return;
    if (NimboSocialContents* about = record.about.Find(playerId)) about->favorite = false;
    Notify<VtOnlinePush_UnFollow>(context, playerId, Ref_PushData::UNFOLLOW_NOTICE);
}

UnfollowRes Unfollow(RequestContext& context, const UnfollowReq& req) {
    RequireOther(context, req.objectPlayerId);
    StopFollowing(context, req.objectPlayerId);
    return {};
}

SetFavoriteFollowingRes SetFavoriteFollowing(RequestContext& context, const SetFavoriteFollowingReq& req) {
    FollowRecord& record = RelationsOf(context);
    RefuseUnless(FindProfile(context, req.objectPlayerId).has_value(), Ref_CmdResult::LEAVED_PLAYER);
    RefuseUnless(record.followedIds.Contains(req.objectPlayerId), Ref_CmdResult::SOCIAL_NOT_FOUND_FRIEND);
    record.about[req.objectPlayerId].favorite = req.addOrSubtract;
    return {};
}

BlockRes Block(RequestContext& context, const BlockReq& req) {
    RequireOther(context, req.objectPlayerId);
    FollowRecord& record = RelationsOf(context);
    RefuseUnless(FindProfile(context, req.objectPlayerId).has_value(), Ref_CmdResult::LEAVED_PLAYER);
    BlockRes res;
    const bool isNew = !record.blockedIds.Contains(req.objectPlayerId);
    if (isNew && std::ssize(record.blockedIds) >= VtServerConstants::Get().USER_BLOCK_MAX()) {
        res.reason = BlockRes::ErrorReason::exceedBlockCount;
        return res;
    }
    StopFollowing(context, req.objectPlayerId);
    if (isNew) {
        PlayerState& other = context.players.Get(req.objectPlayerId);
        if (other.Own<FollowRecord>().followedIds.Contains(context.player.playerId)) {
            // Makes the blocked player unfollow the blocker. Blocked players can't do so themselves, because they can't
            // open the blocker's profile any more.
            RequestContext theirs = context.For(other);
            StopFollowing(theirs, context.player.playerId);
            context.players.MarkChanged(other);
        }
        record.blockedIds.push_back(req.objectPlayerId);
        Notify<VtOnlinePush_Blocked>(context, req.objectPlayerId, Ref_PushData::BLOCKED_NOTICE);
    }
    res.success = true;
    return res;
}

UnblockRes Unblock(RequestContext& context, const UnblockReq& req) {
    RequireOther(context, req.objectPlayerId);
    if (std::erase(RelationsOf(context).blockedIds, req.objectPlayerId) > 0)
        Notify<VtOnlinePush_UnBlocked>(context, req.objectPlayerId, Ref_PushData::UNBLOCKED_NOTICE);
    return {};
}

GetBlockInfosRes GetBlockInfos(RequestContext& context, const GetBlockInfosReq&) {
    GetBlockInfosRes res;
    res.briefProfiles = ListBriefProfiles(context, RelationsOf(context).blockedIds);
    return res;
}

// The first players whose nicknames contain the text, including the made-up players of the square and the guilds.
SearchFriendRes SearchFriend(RequestContext& context, const SearchFriendReq& req) {
    InfoOf(context);
    Require(!req.nickname.empty());
    SearchFriendRes res;
    res.userProfiles = List<UserProfile>::Empty();
    std::vector<Text> playerIds = ListPlayerIds(context);
    for (const std::vector<Text>& others : {ListMadeUpMembers(), ListPassersby()})
        playerIds.insert(playerIds.end(), others.begin(), others.end());
    for (const Text& playerId : playerIds)
        if (const std::optional<UserProfile> profile = FindProfile(context, playerId);
            profile && res.userProfiles.size() < mostFound &&
            VtUtil::IsContainStringIgnoreCase(profile->nickname, req.nickname))
            res.userProfiles.push_back(*profile);
    return res;
}

// Describes any player, also the one who asks.
GetFriendInfoRes GetFriendInfo(RequestContext& context, const GetFriendInfoReq& req) {
    InfoOf(context);
    const PlayerState& other = RequirePlayer(context, req.objectPlayerId);
    RefuseUnless(!Blocks(context, req.objectPlayerId, context.player.playerId), Ref_CmdResult::LEAVED_PLAYER);
    GetFriendInfoRes res;
    res.friendInfo = *DescribeFriend(context, req.objectPlayerId, Detail::Full);
    res.todayVisitCount = int32_t(ListVisitors(context, other).size());
    res.equipedDressroomItems = List<UserDressroomItem>::Empty();
    for (const auto& [id, clothes] : other.info->equipedDressroomItems) res.equipedDressroomItems.push_back(clothes);
    return res;
}

// The game sends these requests after a push. The server has nothing to do.
BlockedRes ConfirmBlocked(RequestContext&, const BlockedReq&) { return {}; }
UnBlockedRes ConfirmUnblocked(RequestContext&, const UnblockedReq&) { return {}; }
RefreshRelationsRes RefreshRelations(RequestContext&, const RefreshRelationsReq&) { return {}; }

const Rules rules{GetRelations,  Follow,         Unfollow,         SetFavoriteFollowing,
                  Block,         Unblock,        GetBlockInfos,    SearchFriend,
                  GetFriendInfo, ConfirmBlocked, ConfirmUnblocked, RefreshRelations};

// Lets the player follow two neighbours. Only one of them follows the player back and thereby becomes a friend.
void FollowSome(RequestContext& context) {
    context.player.Own<FollowRecord>().followedIds = {GetNeighbours()[0], GetNeighbours()[2]};
}

void FollowMore(RequestContext& context) {
    FollowRecord& record = context.player.Own<FollowRecord>();
    for (const size_t i : {1, 3, 5}) record.followedIds.push_back(GetNeighbours()[i]);
    record.about[GetNeighbours()[1]].favorite = true;
}

const StartsWith some(Account::Known, FollowSome), more(Account::Rich, FollowMore);

}  // namespace
