#include "standin/game/people/Friends.h"

#include "generated/net/player.h"
#include "generated/net/push.h"
#include "generated/net/social.h"
#include "standin/game/Checks.h"
#include "standin/game/Day.h"
#include "standin/game/people/Neighbours.h"
#include "standin/game/player/PlayerState.h"

DESCRIBE(FollowRecord, void, FIELD(followedIds), FIELD(blockedIds), FIELD(about), FIELD(heartsToday), FIELD(visitors))

namespace {

using enum NimboSocialEntity::RelationType;

const FollowRecord* FindRecord(const Visit& visit, const Text& playerId) {
    const auto found = visit.players.All().find(playerId);
    return found != visit.players.All().end() ? &found->second.Own<FollowRecord>() : nullptr;
}

NimboSocialEntity::RelationType GetRelation(const Visit& visit, const Text& otherId) {
    const Text& playerId = visit.player.playerId;
    if (IsNpcPlayer(otherId)) return FRIEND;
    if (Blocks(visit, playerId, otherId)) return BLOCK;
    const bool isFollowed = Follows(visit, otherId, playerId);
    if (Follows(visit, playerId, otherId)) return isFollowed ? FRIEND : FOLLOW;
    if (Blocks(visit, otherId, playerId)) return BLOCKED;
    return isFollowed ? FOLLOWED : NO_RELATION;
}

SocialCounts CountRelations(const Visit& visit, const Text& playerId) {
    std::vector<Text> others = ListPlayerIds(visit);
    // ListPlayerIds leaves out the made-up players from the square and the guild halls, who can be followed, too.
    if (const FollowRecord* record = FindRecord(visit, playerId))
        for (const Text& otherId : record->followedIds)
            if (std::ranges::count(others, otherId) == 0 && FindProfile(visit, otherId)) others.push_back(otherId);
    SocialCounts counts;
    for (const Text& otherId : others) {
        if (otherId == playerId) continue;
        const bool follows = Follows(visit, playerId, otherId), isFollowed = Follows(visit, otherId, playerId);
        counts.followCount += follows && !isFollowed;
        counts.followedCount += isFollowed && !follows;
        counts.friendCount += follows && isFollowed;
        counts.blockCount += Blocks(visit, playerId, otherId);
        counts.blockedCount += Blocks(visit, otherId, playerId);
    }
    return counts;
}

}  // namespace

bool Follows(const Visit& visit, const Text& playerId, const Text& otherId) {
    if (IsNeighbour(playerId)) return FollowsByNature(playerId, otherId) && !Blocks(visit, otherId, playerId);
    const FollowRecord* record = FindRecord(visit, playerId);
    return record && record->followedIds.Contains(otherId);
}

bool Blocks(const Visit& visit, const Text& playerId, const Text& otherId) {
    const FollowRecord* record = FindRecord(visit, playerId);
    return record && record->blockedIds.Contains(otherId);
}

bool AreFriends(const Visit& visit, const Text& playerId, const Text& otherId) {
    return Follows(visit, playerId, otherId) && Follows(visit, otherId, playerId);
}

bool IsBlocked(const Visit& visit, const Text& playerId) {
    const Text& me = visit.player.playerId;
    return playerId != me && (Blocks(visit, me, playerId) || Blocks(visit, playerId, me));
}

PlayerState& RequireHost(Visit& visit, const Text& playerId) {
    InfoOf(visit);
    Require(playerId != visit.player.playerId);
    PlayerState& host = RequirePlayer(visit, playerId);
    RefuseUnless(host.fields && !IsBlocked(visit, playerId), Ref_CmdResult::LEAVED_PLAYER);
    return host;
}

std::optional<FriendInfo> DescribeFriend(const Visit& visit, const Text& playerId, Detail detail) {
    const std::optional<UserProfile> profile = FindProfile(visit, playerId);
    if (!profile) return std::nullopt;
    FriendInfo info;
    info.npc = IsNpcPlayer(playerId);
    info.briefProfile = *profile;
    if (detail == Detail::Full || info.npc) info.profile = *profile;
    NimboSocialEntity& relation = info.socialInfo.Make();
    relation.playerId = playerId;
    relation.relationType = GetRelation(visit, playerId);
    if (const NimboSocialContents* about = visit.player.Own<FollowRecord>().about.Find(playerId))
        relation.contents = *about;
    else
        relation.contents.Make();
    if (detail == Detail::Full) relation.counts = CountRelations(visit, playerId);
    return info;
}

List<FriendInfo> ListFollowed(const Visit& visit) {
    List<FriendInfo> friends = List<FriendInfo>::Empty();
    for (const Text& playerId : visit.player.Own<FollowRecord>().followedIds)
        if (std::optional<FriendInfo> info = DescribeFriend(visit, playerId, Detail::Brief)) friends.push_back(*info);
    return friends;
}

List<FriendInfo> ListNpcFriends(const Visit& visit) {
    List<FriendInfo> npcs = List<FriendInfo>::Empty();
    for (const Text& playerId : ListNpcPlayerIds())
        if (const std::optional<FriendInfo> npc = DescribeFriend(visit, playerId, Detail::Full)) npcs.push_back(*npc);
    return npcs;
}

List<Text> ListBlocked(const Visit& visit) {
    const List<Text>& ids = visit.player.Own<FollowRecord>().blockedIds;
    return ids.IsNone() ? List<Text>::Empty() : ids;
}

void TellBlockers(Visit& visit) {
    BlockerIdsGsm blockers;
    blockers.blockerIds = List<Text>::Empty();
    for (const auto& [playerId, player] : visit.players.All())
        if (player.Own<FollowRecord>().blockedIds.Contains(visit.player.playerId))
            blockers.blockerIds.push_back(playerId);
    visit.Push("login", blockers);
}

void AddVisitor(PlayerState& host, const Text& visitorId, Date time) {
    FollowRecord& record = host.Own<FollowRecord>();
    int64_t& lastVisit = record.about[visitorId].visitTime;
    if (lastVisit > time.ToUnixMilliseconds()) return;  // visits during an absence are added after today's
    lastVisit = time.ToUnixMilliseconds();
    record.visitors = GetVisitors(host, time);
    std::erase_if(record.visitors, [&](const UserVisitHistory& entry) { return entry.visitorId == visitorId; });
    UserVisitHistory& entry = record.visitors.emplace_back();
    entry.visitorId = visitorId;
    entry.regTime = lastVisit;
    std::ranges::sort(record.visitors, std::greater(), &UserVisitHistory::regTime);
}

List<UserVisitHistory> GetVisitors(const PlayerState& host, Date now) {
    List<UserVisitHistory> visitors = host.Own<FollowRecord>().visitors;
    std::erase_if(visitors, [&](const UserVisitHistory& entry) { return entry.regTime < StartOfDay(now); });
    return visitors;
}

List<UserVisitHistory> ListVisitors(const Visit& visit, const PlayerState& host) {
    List<UserVisitHistory> visitors = GetVisitors(host, visit.now);
    std::erase_if(visitors, [&](const UserVisitHistory& entry) { return IsBlocked(visit, entry.visitorId); });
    return visitors;
}

void RenewHearts(Visit& visit) {
    FollowRecord& record = visit.player.Own<FollowRecord>();
    record.heartsToday.clear();
    for (auto& [playerId, about] : record.about) about.todayHeartCount = 0;
}
