// How players stand to each other: following, favourites and blocking, and the lists of them.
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

FollowRecord& RelationsOf(Visit& visit) {
    InfoOf(visit);
    return visit.player.Own<FollowRecord>();
}

// Requires another player. Villagers are refused, since they are always friends.
void RequireOther(const Visit& visit, const Text& playerId) {
    Require(!playerId.empty() && playerId != visit.player.playerId && !IsNpcPlayer(playerId));
}

// Tells the other player's game, if it is running.
template <class Push>
void Notify(Visit& visit, const Text& playerId, Ref_PushData kind) {
    Push push;
    push.byPlayerId = visit.player.playerId;
    visit.PushOnline(playerId, kind, push);
}

// The first neighbour whom the player could follow and doesn't. Those who speak the player's language come first.
Box<FriendInfo> Recommend(const Visit& visit) {
    const Text& me = visit.player.playerId;
    std::vector<Text> neighbours = GetNeighbours();
    std::ranges::stable_partition(
        neighbours, [&](const Text& playerId) { return IsInOurLanguage(FindProfile(visit, playerId)->todayWord); });
    for (const Text& playerId : neighbours)
        if (!Follows(visit, me, playerId) && !IsBlocked(visit, playerId))
            return *DescribeFriend(visit, playerId, Detail::Brief);
    return {};
}

GetRelationsRes GetRelations(Visit& visit, const GetRelationsReq&) {
    RelationsOf(visit);
    GetRelationsRes res;
    res.npcs = ListNpcFriends(visit);
    res.followInfos = ListFollowed(visit);
    res.recommended = Recommend(visit);
    TellBlockers(visit);
    return res;
}

// Follows a player. The reply has only the brief profile: for the game, a whole one means that both follow each other.
FollowRes Follow(Visit& visit, const FollowReq& req) {
    using enum FollowRes::ErrorReason;
    RequireOther(visit, req.objectPlayerId);
    FollowRecord& record = RelationsOf(visit);
    FollowRes res;
    if (!FindProfile(visit, req.objectPlayerId))
        res.reason = notExisted;
    else if (IsBlocked(visit, req.objectPlayerId))
        res.reason = alreadyBlocked;
    else if (const bool isNew = !record.followedIds.Contains(req.objectPlayerId);
             isNew && std::ssize(record.followedIds) >= VtServerConstants::Get().USER_FOLLOW_MAX())
        res.reason = exceedFollowCount;
    else {
        if (isNew) {
            record.followedIds.push_back(req.objectPlayerId);
            Notify<VtOnlinePush_Follow>(visit, req.objectPlayerId, Ref_PushData::FOLLOW_NOTICE);
            Note(visit, Ref_StepType::ADD_FRIEND);
            AddNotice(visit, req.objectPlayerId, NoticeGroup::GUEST_BOOK, NoticeType::ADD_FOLLOWER, "");
        }
        res.success = true;
        res.friendInfo = *DescribeFriend(visit, req.objectPlayerId, Detail::Brief);
    }
    return res;
}

void StopFollowing(Visit& visit, const Text& playerId) {
    FollowRecord& record = RelationsOf(visit);
    if (std::erase(record.followedIds, playerId) == 0) return;
    if (NimboSocialContents* about = record.about.Find(playerId)) about->favorite = false;
    Notify<VtOnlinePush_UnFollow>(visit, playerId, Ref_PushData::UNFOLLOW_NOTICE);
}

UnfollowRes Unfollow(Visit& visit, const UnfollowReq& req) {
    RequireOther(visit, req.objectPlayerId);
    StopFollowing(visit, req.objectPlayerId);
    return {};
}

SetFavoriteFollowingRes SetFavoriteFollowing(Visit& visit, const SetFavoriteFollowingReq& req) {
    FollowRecord& record = RelationsOf(visit);
    RefuseUnless(FindProfile(visit, req.objectPlayerId).has_value(), Ref_CmdResult::LEAVED_PLAYER);
    RefuseUnless(record.followedIds.Contains(req.objectPlayerId), Ref_CmdResult::SOCIAL_NOT_FOUND_FRIEND);
    record.about[req.objectPlayerId].favorite = req.addOrSubtract;
    return {};
}

BlockRes Block(Visit& visit, const BlockReq& req) {
    RequireOther(visit, req.objectPlayerId);
    FollowRecord& record = RelationsOf(visit);
    RefuseUnless(FindProfile(visit, req.objectPlayerId).has_value(), Ref_CmdResult::LEAVED_PLAYER);
    BlockRes res;
    const bool isNew = !record.blockedIds.Contains(req.objectPlayerId);
    if (isNew && std::ssize(record.blockedIds) >= VtServerConstants::Get().USER_BLOCK_MAX()) {
        res.reason = BlockRes::ErrorReason::exceedBlockCount;
        return res;
    }
    StopFollowing(visit, req.objectPlayerId);
    if (isNew) {
        PlayerState& other = visit.players.Get(req.objectPlayerId);
        if (other.Own<FollowRecord>().followedIds.Contains(visit.player.playerId)) {
            // They can't open the player's profile any more, and so couldn't unfollow them.
            Visit theirs = visit.For(other);
            StopFollowing(theirs, visit.player.playerId);
            visit.players.MarkChanged(other);
        }
        record.blockedIds.push_back(req.objectPlayerId);
        Notify<VtOnlinePush_Blocked>(visit, req.objectPlayerId, Ref_PushData::BLOCKED_NOTICE);
    }
    res.success = true;
    return res;
}

UnblockRes Unblock(Visit& visit, const UnblockReq& req) {
    RequireOther(visit, req.objectPlayerId);
    if (std::erase(RelationsOf(visit).blockedIds, req.objectPlayerId) > 0)
        Notify<VtOnlinePush_UnBlocked>(visit, req.objectPlayerId, Ref_PushData::UNBLOCKED_NOTICE);
    return {};
}

GetBlockInfosRes GetBlockInfos(Visit& visit, const GetBlockInfosReq&) {
    GetBlockInfosRes res;
    res.briefProfiles = ListBriefProfiles(visit, RelationsOf(visit).blockedIds);
    return res;
}

// The first players whose nicknames contain the text, also those whom one meets on the square or in a guild.
SearchFriendRes SearchFriend(Visit& visit, const SearchFriendReq& req) {
    InfoOf(visit);
    Require(!req.nickname.empty());
    SearchFriendRes res;
    res.userProfiles = List<UserProfile>::Empty();
    std::vector<Text> playerIds = ListPlayerIds(visit);
    for (const std::vector<Text>& others : {ListMadeUpMembers(), ListPassersby()})
        playerIds.insert(playerIds.end(), others.begin(), others.end());
    for (const Text& playerId : playerIds)
        if (const std::optional<UserProfile> profile = FindProfile(visit, playerId);
            profile && res.userProfiles.size() < mostFound &&
            VtUtil::IsContainStringIgnoreCase(profile->nickname, req.nickname))
            res.userProfiles.push_back(*profile);
    return res;
}

// Describes any player, also the one who asks.
GetFriendInfoRes GetFriendInfo(Visit& visit, const GetFriendInfoReq& req) {
    InfoOf(visit);
    const PlayerState& other = RequirePlayer(visit, req.objectPlayerId);
    RefuseUnless(!Blocks(visit, req.objectPlayerId, visit.player.playerId), Ref_CmdResult::LEAVED_PLAYER);
    GetFriendInfoRes res;
    res.friendInfo = *DescribeFriend(visit, req.objectPlayerId, Detail::Full);
    res.todayVisitCount = int32_t(ListVisitors(visit, other).size());
    res.equipedDressroomItems = List<UserDressroomItem>::Empty();
    for (const auto& [id, clothes] : other.info->equipedDressroomItems) res.equipedDressroomItems.push_back(clothes);
    return res;
}

// The game confirms that it has received a push. Nothing has to be done.
BlockedRes ConfirmBlocked(Visit&, const BlockedReq&) { return {}; }
UnBlockedRes ConfirmUnblocked(Visit&, const UnblockedReq&) { return {}; }
RefreshRelationsRes RefreshRelations(Visit&, const RefreshRelationsReq&) { return {}; }

const Rules rules{GetRelations,  Follow,         Unfollow,         SetFavoriteFollowing,
                  Block,         Unblock,        GetBlockInfos,    SearchFriend,
                  GetFriendInfo, ConfirmBlocked, ConfirmUnblocked, RefreshRelations};

// Lets the player follow two neighbours: one who follows back, and so is a friend, and one who doesn't.
void FollowSome(Visit& visit) {
    visit.player.Own<FollowRecord>().followedIds = {GetNeighbours()[0], GetNeighbours()[2]};
}

void FollowMore(Visit& visit) {
    FollowRecord& record = visit.player.Own<FollowRecord>();
    for (const size_t i : {1, 3, 5}) record.followedIds.push_back(GetNeighbours()[i]);
    record.about[GetNeighbours()[1]].favorite = true;
}

const StartsWith some(Account::Known, FollowSome), more(Account::Rich, FollowMore);

}  // namespace
