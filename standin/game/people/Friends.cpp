/*
 * Works out how players stand to each other and keeps the visits to their homes. Each player's
 * FollowRecord holds just that player's own side, the ids they follow and block; friendship and
 * being followed or blocked are derived by asking both sides at each call. Neighbours are the
 * exception, since their follows are computed. DescribeFriend puts the relation, as the requesting
 * player sees it, together with the profile for the client.
 */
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

// Returns null for an id that `context.players` doesn't hold. Follows and Blocks then answer
// false.
const FollowRecord* FindRecord(const RequestContext& context, const Text& playerId) {
    const auto found = context.players.All().find(playerId);
    return found != context.players.All().end() ? &found->second.Own<FollowRecord>() : nullptr;
}

// The order of the tests decides which relation wins. The player's own block hides any follow. The
// other side's block shows only if the player doesn't follow them, but it does hide that they
// follow the player.
NimboSocialEntity::RelationType GetRelation(const RequestContext& context, const Text& otherId) {
    const Text& playerId = context.player.playerId;
    if (IsNpcPlayer(otherId)) return FRIEND;
    if (Blocks(context, playerId, otherId)) return BLOCK;
    const bool isFollowed = Follows(context, otherId, playerId);
    if (Follows(context, playerId, otherId)) return isFollowed ? FRIEND : FOLLOW;
    if (Blocks(context, otherId, playerId)) return BLOCKED;
    return isFollowed ? FOLLOWED : NO_RELATION;
}

SocialCounts CountRelations(const RequestContext& context, const Text& playerId) {
    std::vector<Text> others = ListPlayerIds(context);
    // The made-up players in the square and in guild halls can be followed, too, but ListPlayerIds leaves them out.
    if (const FollowRecord* record = FindRecord(context, playerId))
        for (const Text& otherId : record->followedIds)
            if (std::ranges::count(others, otherId) == 0 && FindProfile(context, otherId)) others.push_back(otherId);
    SocialCounts counts;
    for (const Text& otherId : others) {
        if (otherId == playerId) continue;
        const bool follows = Follows(context, playerId, otherId), isFollowed = Follows(context, otherId, playerId);
        // The first three counts exclude each other. A player who follows five others, two of whom
        // follow back, gets a followCount of 3 and a friendCount of 2.
        counts.followCount += follows && !isFollowed;
        counts.followedCount += isFollowed && !follows;
        counts.friendCount += follows && isFollowed;
        counts.blockCount += Blocks(context, playerId, otherId);
        counts.blockedCount += Blocks(context, otherId, playerId);
    }
    return counts;
}

}  // namespace

bool Follows(const RequestContext& context, const Text& playerId, const Text& otherId) {
    // No record is read for a neighbour's follows, so blocking the neighbour is what ends them.
    if (IsNeighbour(playerId)) return FollowsByNature(playerId, otherId) && !Blocks(context, otherId, playerId);
    const FollowRecord* record = FindRecord(context, playerId);
    return record && record->followedIds.Contains(otherId);
}

bool Blocks(const RequestContext& context, const Text& playerId, const Text& otherId) {
    const FollowRecord* record = FindRecord(context, playerId);
    return record && record->blockedIds.Contains(otherId);
}

bool AreFriends(const RequestContext& context, const Text& playerId, const Text& otherId) {
    return Follows(context, playerId, otherId) && Follows(context, otherId, playerId);
}

bool IsBlocked(const RequestContext& context, const Text& playerId) {
    const Text& me = context.player.playerId;
    return playerId != me && (Blocks(context, me, playerId) || Blocks(context, playerId, me));
}

PlayerState& RequireHost(RequestContext& context, const Text& playerId) {
    InfoOf(context);
    Require(playerId != context.player.playerId);
    PlayerState& host = RequirePlayer(context, playerId);
    // A block in either direction gives the same result as a host without `fields`, so the result
    // doesn't reveal the block.
    RefuseUnless(host.fields && !IsBlocked(context, playerId), Ref_CmdResult::LEAVED_PLAYER);
    return host;
}

std::optional<FriendInfo> DescribeFriend(const RequestContext& context, const Text& playerId, Detail detail) {
    const std::optional<UserProfile> profile = FindProfile(context, playerId);
    if (!profile) return std::nullopt;
    FriendInfo info;
    info.npc = IsNpcPlayer(playerId);
    info.briefProfile = *profile;
    if (detail == Detail::Full || info.npc) info.profile = *profile;
    NimboSocialEntity& relation = info.socialInfo.Make();
    relation.playerId = playerId;
    relation.relationType = GetRelation(context, playerId);
    if (const NimboSocialContents* about = context.player.Own<FollowRecord>().about.Find(playerId))
        relation.contents = *about;
    else
        relation.contents.Make();
    // Left out of brief descriptions because CountRelations goes through all listed players, which
    // would be repeated for each entry of a list.
    if (detail == Detail::Full) relation.counts = CountRelations(context, playerId);
    return info;
}

List<FriendInfo> ListFollowed(const RequestContext& context) {
    List<FriendInfo> friends = List<FriendInfo>::Empty();
    for (const Text& playerId : context.player.Own<FollowRecord>().followedIds)
        if (std::optional<FriendInfo> info = DescribeFriend(context, playerId, Detail::Brief)) friends.push_back(*info);
    return friends;
}

List<FriendInfo> ListNpcFriends(const RequestContext& context) {
    List<FriendInfo> npcs = List<FriendInfo>::Empty();
    for (const Text& playerId : ListNpcPlayerIds())
        if (const std::optional<FriendInfo> npc = DescribeFriend(context, playerId, Detail::Full)) npcs.push_back(*npc);
    return npcs;
}

List<Text> ListBlocked(const RequestContext& context) {
    const List<Text>& ids = context.player.Own<FollowRecord>().blockedIds;
    // A list can be none, which differs from empty. Callers get an empty list in both cases.
    return ids.IsNone() ? List<Text>::Empty() : ids;
}

void TellBlockers(RequestContext& context) {
    BlockerIdsGsm blockers;
    blockers.blockerIds = List<Text>::Empty();
    // A block is stored only with the player who made it, so finding the blockers takes a search
    // through all records.
    for (const auto& [playerId, player] : context.players.All())
        if (player.Own<FollowRecord>().blockedIds.Contains(context.player.playerId))
            blockers.blockerIds.push_back(playerId);
    context.Push("login", blockers);
}

void AddVisitor(PlayerState& host, const Text& visitorId, Date time) {
    FollowRecord& record = host.Own<FollowRecord>();
    int64_t& lastVisit = record.about[visitorId].visitTime;
    // Visits may arrive out of order. The time in `about` outlasts the daily clearing of
    // `visitors`, so an older visit is recognised even after a change of day.
    if (lastVisit > time.ToUnixMilliseconds()) return;  // a later visit has already been added
    lastVisit = time.ToUnixMilliseconds();
    record.visitors = GetVisitors(host, time);
    // Keeps one entry per visitor. If A comes at 9:00, B at 10:00 and A again at 11:00, the list
    // is A 11:00, B 10:00.
    std::erase_if(record.visitors, [&](const UserVisitHistory& entry) { return entry.visitorId == visitorId; });
    UserVisitHistory& entry = record.visitors.emplace_back();
    entry.visitorId = visitorId;
    entry.regTime = lastVisit;
    std::ranges::sort(record.visitors, std::greater(), &UserVisitHistory::regTime);
}

List<UserVisitHistory> GetVisitors(const PlayerState& host, Date now) {
    List<UserVisitHistory> visitors = host.Own<FollowRecord>().visitors;
    // Works on a copy, so entries of earlier days stay stored until AddVisitor next replaces the
    // list.
    std::erase_if(visitors, [&](const UserVisitHistory& entry) { return entry.regTime < StartOfDay(now); });
    return visitors;
}

List<UserVisitHistory> ListVisitors(const RequestContext& context, const PlayerState& host) {
    List<UserVisitHistory> visitors = GetVisitors(host, context.now);
    // Blocks are judged between the visitor and the requesting player, not the host. The entry
    // stays stored, so it shows again if the block ends the same day.
    std::erase_if(visitors, [&](const UserVisitHistory& entry) { return IsBlocked(context, entry.visitorId); });
    return visitors;
}

void RenewHearts(RequestContext& context) {
    FollowRecord& record = context.player.Own<FollowRecord>();
    // Today's hearts are recorded in two places, which have to be reset together. The visit times
    // in `about` must stay, because AddVisitor compares with them.
    record.heartsToday.clear();
    for (auto& [playerId, about] : record.about) about.todayHeartCount = 0;
}
