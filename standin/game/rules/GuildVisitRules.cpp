// The guild's members, their daily visits, and how the guilds compare.
#include "generated/data/DBC_GuildReward.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/Ref_StepType.h"
#include "generated/net/guild.h"
#include "generated/net/items.h"
#include "standin/game/Checks.h"
#include "standin/game/Day.h"
#include "standin/game/goals/Goals.h"
#include "standin/game/people/GuildHall.h"
#include "standin/game/people/Neighbours.h"
#include "standin/game/player/Bag.h"
#include "standin/game/player/Overflow.h"
#include "standin/game/player/PlayerState.h"

namespace {

// Answers requests for the member list, the daily check-in and the guild ranking. Each handler
// starts with RequireGuildMaster, because a guild's data is kept in its master's PlayerState. The
// check-in streak belongs to the visiting player instead, so it outlives a change of guild. For
// the ranking, DescribeRank turns each master's hall into one entry, and GetRank sorts the
// entries.
struct AttendanceRecord {
    // The start of the day of the last rewarded check-in, in Unix milliseconds. It stays 0 until
    // the first one.
    int64_t lastDay = 0;
    // The streak that ended on lastDay. A missed day doesn't change it; the next check-in does.
    int32_t daysInRow = 0;
    RECORD_TYPE(AttendanceRecord)
};
DESCRIBE(AttendanceRecord, void, FIELD(lastDay), FIELD(daysInRow))

GetGuildMembersRes GetMembers(RequestContext& context, const GetGuildMembersReq& req) {
    const PlayerState& master = RequireGuildMaster(context);
    RefuseUnless(master.Own<GuildHall>().guildId == req.targetGuildId, Ref_CmdResult::GUILD_MEMBER_NOT_JOINED);
    GetGuildMembersRes res;
    res.guildMemberList = DescribeGuildMembers(context, master);
    res.todayAttendanceCount = int32_t(std::ranges::count_if(res.guildMemberList, &GuildMember::isTodayAttend));
    return res;
}

// Records the player's daily check-in. Each day brings a reward, and so does a full week or month without a gap. A
// second check-in on the same day brings no reward, not even after a change to another guild.
AttendGuildRes Attend(RequestContext& context, const AttendGuildReq&) {
    constexpr int64_t day = 86'400'000;
    RequireGuildMaster(context);
    AttendGuildRes res;
    res.receivedGuildRewardIds = List<int32_t>::Empty();
    AttendanceRecord& record = context.player.Own<AttendanceRecord>();
    const int64_t today = StartOfDay(context.now);
    // The player's record decides about the reward, and the membership's isTodayAttend about the
    // visit. After a change of guild on the same day, the new guild still gets its visit, but the
    // function returns before the rewards.
    const bool isFirst = record.lastDay != today;
    GuildMember& member = MembershipOf(context);
    if (!isFirst && member.isTodayAttend) return res;
    member.isTodayAttend = true;
    member.lastVisitTime = context.now.ToUnixMilliseconds();
    Note(context, Ref_StepType::ATTEND_GUILD);
    if (!isFirst) return res;

    // If the last check-in was yesterday with a streak of 6, this gives 7. After any gap it gives
    // 1.
    const int32_t days = record.lastDay == today - day ? record.daysInRow + 1 : 1;
    Bag bag(InfoOf(context));
    for (const Row<DBC_GuildReward> reward : DBC_GuildReward::GetAll()) {
        // Condition is a period in days: a 7 pays on days 7, 14 and so on. Values below 1 are
        // skipped first, as a modulo by zero is undefined.
        if (reward->Condition < 1 || days % reward->Condition != 0) continue;
        GiveStack(context, bag, reward->GetItemId, reward->GetItemValue);
        res.receivedGuildRewardIds.push_back(reward->RewardId);
    }
    res.stackItemInfo = bag.Commit();
    record = {.lastDay = today, .daysInRow = days};
    return res;
}

int64_t CountDecoPoints(const PlayerState& master) {
    const GuildHall& guild = master.Own<GuildHall>();
    // Integer division: 2,050 exp count as 102 points.
    if (guild.fields.empty()) return guild.exp / 20;  // an estimate: before the first visit, the hall has no furniture
    const auto pointsOf = [](int32_t itemId) {
        const Row<DBC_ItemData> item = DBC_ItemData::GetData(itemId, false);
        return item ? int64_t(item->DecoPoint) : 0;
    };
    int64_t points = 0;
    for (const GuildFieldObject& object : guild.objects) points += pointsOf(object.itemId);
    for (const GuildZone& zone : guild.zones) points += pointsOf(zone.wallSkinItemId) + pointsOf(zone.floorSkinItemId);
    return std::max<int64_t>(points, 0);
}

GuildRank DescribeRank(const PlayerState& master) {
    const GuildHall& guild = master.Own<GuildHall>();
    GuildRank rank;
    rank.GuildName = guild.name;
    rank.GuildLevel = GetGuildLevel(guild);
    rank.Guildcontribution = guild.exp;
    rank.GuildDecoPoint = CountDecoPoints(master);
    rank.guildProfile = guild.mark;
    return rank;
}

GetGuildRankRes GetRank(RequestContext& context, const GetGuildRankReq&) {
    const Text& mine = RequireGuildMaster(context).Own<GuildHall>().name;  // identifies the guild, as names are unique
    GetGuildRankRes res;
    for (const PlayerState* master : ListGuildMasters(context)) res.rankList.push_back(DescribeRank(*master));
    const auto total = [](const GuildRank& guild) { return guild.Guildcontribution + guild.GuildDecoPoint; };
    // The sort is stable, so guilds with equal totals keep the order of ListGuildMasters. They
    // still get different places.
    std::ranges::stable_sort(res.rankList, std::greater(), total);
    int32_t place = 0;
    for (GuildRank& guild : res.rankList) {
        guild.Rank = ++place;
        // Copied after Rank is set, so that the player's own entry includes its place.
        if (guild.GuildName == mine) res.myGuildRank = guild;
    }
    return res;
}

const Rules rules{GetMembers, Attend, GetRank};

}  // namespace
