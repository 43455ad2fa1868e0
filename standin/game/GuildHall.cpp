/*
 * Sets up a guild with the busy neighbours as its members, and finds the guild of a player. The
 * hall lies in the master's own records alone, so a member's guild is found by searching the halls
 * of all players, and changes to it have to go through the returned master.
 */
#include "standin/game/GuildHall.h"

#include "standin/game/Accounts.h"
#include "standin/game/Checks.h"
#include "standin/game/Neighbours.h"
#include "standin/game/PlayerState.h"

DESCRIBE(GuildHall, void, FIELD(guildId), FIELD(memberIds), FIELD(editorId), FIELD(fields), FIELD(zones),
         FIELD(objects), FIELD(stock), FIELD(editTime), FIELD(mark))

static void FoundGuild(Visit& visit) {
    GuildHall& hall = visit.player.Own<GuildHall>();
    hall.guildId = "guild-" + visit.player.playerId;
    hall.memberIds = List<Text>::Empty();
    for (const Text& neighbourId : ListBusyNeighbours()) hall.memberIds.push_back(neighbourId);
    InfoOf(visit).gameData->guildId = hall.guildId;
}

static const StartsWith founded(Account::Member, FoundGuild);

PlayerState& RequireGuildMaster(Visit& visit) {
    for (const auto& [playerId, player] : visit.players.All()) {
        const GuildHall& hall = player.Own<GuildHall>();
        // memberIds doesn't hold the master, so his id is compared by itself.
        const bool belongs = playerId == visit.player.playerId || hall.memberIds.Contains(visit.player.playerId);
        // Players without a guild have a hall with an empty guildId, which must not count as a
        // match.
        if (!hall.guildId.empty() && belongs) return visit.players.Get(playerId);
    }
    throw Refusal{Ref_CmdResult::GUILD_MEMBER_NOT_JOINED};
}

List<Text> ListGuildMembers(Visit& visit) {
    const PlayerState& master = RequireGuildMaster(visit);
    List<Text> ids = master.Own<GuildHall>().memberIds;
    ids.push_back(master.playerId);
    return ids;
}
