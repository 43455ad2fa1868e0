/*
 * Moves the requesting player into and out of guilds and keeps the guild's lists, the player's
 * guild id and the membership entry in step. Leaving only marks the contribution points as missed;
 * they are taken away later, at the latest when BeginMembership runs for the next guild.
 */
#include "standin/game/people/GuildMembership.h"

#include "data/rules/GuildTerms.h"
#include "generated/enums/Ref_StepType.h"
#include "generated/net/guild.h"
#include "generated/net/player.h"
#include "standin/game/Checks.h"
#include "standin/game/goals/Goals.h"
#include "standin/game/player/PlayerState.h"

namespace {

using State = GuildMember::UserGuildState;
constexpr int64_t hour = 3'600'000, gracePeriod = 24 * hour;

// Times in milliseconds, 0 if the event never happened.
struct GuildHistory {
    int64_t enteredAt = 0, leftAt = 0;
    RECORD_TYPE(GuildHistory)
};
DESCRIBE(GuildHistory, void, FIELD(enteredAt), FIELD(leftAt))

}  // namespace

bool MayEnterGuild(RequestContext& context) {
    // With leftAt at 0 the difference is huge, so a player who never left a guild may enter at
    // once.
    return context.now.ToUnixMilliseconds() - context.player.Own<GuildHistory>().leftAt >= gracePeriod;
}

void WithdrawApplication(RequestContext& context, State next) {
    UserGameData& data = *InfoOf(context).gameData;
    // An applicant isn't in memberIds yet, so the guild is found by the id in the player's data.
    // That id must therefore be cleared afterwards.
    if (PlayerState* master = FindGuildMaster(context, data.guildId)) {
        std::erase(master->Own<GuildHall>().applicantIds, context.player.playerId);
        context.players.MarkChanged(*master);
    }
    data.guildId = "";
    MembershipOf(context).state = int32_t(next);
}

void BeginMembership(RequestContext& context, GuildHall& guild) {
    std::erase(guild.applicantIds, context.player.playerId);
    guild.memberIds.push_back(context.player.playerId);
    GiveUpContribution(context);
    InfoOf(context).gameData->guildId = guild.guildId;
    GuildMember& member = MembershipOf(context);
    member.state = int32_t(State::belong);
    member.type = GuildTerms::PlainMember;
    member.position = 1;
    member.lastVisitTime = context.player.Own<GuildHistory>().enteredAt = context.now.ToUnixMilliseconds();
    Note(context, Ref_StepType::GET_GUILD);
}

GuildMember& EndMembership(RequestContext& context, State next) {
    const Text& playerId = context.player.playerId;
    if (PlayerState* master = FindGuildMaster(context)) {
        GuildHall& guild = master->Own<GuildHall>();
        std::erase(guild.memberIds, playerId);
        // An editor who leaves must lose the right to furnish the hall.
        if (guild.editorId == playerId) guild.editorId = "";
        context.players.MarkChanged(*master);
    }
    InfoOf(context).gameData->guildId = "";
    GuildMember& member = MembershipOf(context);
    member.state = int32_t(next);
    member.type = GuildTerms::PlainMember;
    member.position = 0;
    member.changedMaster = false;
    member.missedContribution = member.userContribution;
    // Only members who leave of their own accord have to wait before they can enter another guild.
    if (next == State::alone) context.player.Own<GuildHistory>().leftAt = context.now.ToUnixMilliseconds();
    return member;
}

void GiveUpContribution(RequestContext& context) {
    GuildMember& member = MembershipOf(context);
    // Only the marked points go. Of 150 points with 120 marked, 30 stay. Clearing the mark makes a
    // second call harmless.
    member.userContribution = std::max(member.userContribution - member.missedContribution, 0);
    member.missedContribution = 0;
}

int64_t CountDaysInGuild(RequestContext& context) {
    // The division drops part days, so 71 hours count as 2 days. Only BeginMembership sets
    // enteredAt.
    return (context.now.ToUnixMilliseconds() - context.player.Own<GuildHistory>().enteredAt) / (24 * hour);
}
