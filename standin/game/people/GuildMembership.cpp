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

struct GuildHistory {
    int64_t enteredAt = 0, leftAt = 0;
    RECORD_TYPE(GuildHistory)
};
DESCRIBE(GuildHistory, void, FIELD(enteredAt), FIELD(leftAt))

}  // namespace

bool MayEnterGuild(Visit& visit) {
    return visit.now.ToUnixMilliseconds() - visit.player.Own<GuildHistory>().leftAt >= gracePeriod;
}

void WithdrawApplication(Visit& visit, State next) {
    UserGameData& data = *InfoOf(visit).gameData;
    if (PlayerState* master = FindGuildMaster(visit, data.guildId)) {
        std::erase(master->Own<GuildHall>().applicantIds, visit.player.playerId);
        visit.players.MarkChanged(*master);
    }
    data.guildId = "";
    MembershipOf(visit).state = int32_t(next);
}

void BeginMembership(Visit& visit, GuildHall& guild) {
    std::erase(guild.applicantIds, visit.player.playerId);
    guild.memberIds.push_back(visit.player.playerId);
    GiveUpContribution(visit);
    InfoOf(visit).gameData->guildId = guild.guildId;
    GuildMember& member = MembershipOf(visit);
    member.state = int32_t(State::belong);
    member.type = GuildTerms::PlainMember;
    member.position = 1;
    member.lastVisitTime = visit.player.Own<GuildHistory>().enteredAt = visit.now.ToUnixMilliseconds();
    Note(visit, Ref_StepType::GET_GUILD);
}

GuildMember& EndMembership(Visit& visit, State next) {
    const Text& playerId = visit.player.playerId;
    if (PlayerState* master = FindGuildMaster(visit)) {
        GuildHall& guild = master->Own<GuildHall>();
        std::erase(guild.memberIds, playerId);
        if (guild.editorId == playerId) guild.editorId = "";
        visit.players.MarkChanged(*master);
    }
    InfoOf(visit).gameData->guildId = "";
    GuildMember& member = MembershipOf(visit);
    member.state = int32_t(next);
    member.type = GuildTerms::PlainMember;
    member.position = 0;
    member.changedMaster = false;
    member.missedContribution = member.userContribution;
    // Only those who go of their own accord have to wait.
    if (next == State::alone) visit.player.Own<GuildHistory>().leftAt = visit.now.ToUnixMilliseconds();
    return member;
}

void GiveUpContribution(Visit& visit) {
    GuildMember& member = MembershipOf(visit);
    member.userContribution = std::max(member.userContribution - member.missedContribution, 0);
    member.missedContribution = 0;
}

int64_t CountDaysInGuild(Visit& visit) {
    return (visit.now.ToUnixMilliseconds() - visit.player.Own<GuildHistory>().enteredAt) / (24 * hour);
}
