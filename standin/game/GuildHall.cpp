#include "standin/game/GuildHall.h"

#include "standin/game/PlayerState.h"
#include "standin/game/Rules.h"

DESCRIBE(GuildHall, void, FIELD(guildId), FIELD(memberIds), FIELD(editorId), FIELD(fields), FIELD(zones),
         FIELD(objects), FIELD(stock), FIELD(editTime), FIELD(mark))

PlayerState& RequireGuildMaster(Visit& visit) {
    for (const auto& [playerId, player] : visit.players.All()) {
        const GuildHall& hall = player.Own<GuildHall>();
        const bool belongs = playerId == visit.player.playerId || hall.memberIds.Contains(visit.player.playerId);
        if (!hall.guildId.empty() && belongs) return visit.players.Get(playerId);
    }
    throw Refusal{Ref_CmdResult::GUILD_MEMBER_NOT_JOINED};
}
