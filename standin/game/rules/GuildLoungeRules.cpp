// The guild hall: who may enter, and what the members find there. Its channel has rules of its own (ChannelRules.cpp).
#include "generated/net/guild.h"
#include "standin/game/Checks.h"
#include "standin/game/Day.h"
#include "standin/game/people/Channels.h"
#include "standin/game/people/GuildHall.h"
#include "standin/game/player/PlayerState.h"
#include "standin/game/StandInGameServer.h"

namespace {

EnterGuildLoungeRes EnterLounge(RequestContext& context, const EnterGuildLoungeReq&) {
    // The guild's record is kept in its master's state, so a member's visit reads and changes the
    // data of another player.
    PlayerState* master = FindGuildMaster(context);
    RefuseUnless(master != nullptr, Ref_CmdResult::GUILD_MEMBER_NOT_BELONG);
    GuildHall& guild = master->Own<GuildHall>();
    OpenHallZones(guild);
    // The master is often not the player who sent the request, so the change to the hall's zones
    // must be reported for the master explicitly.
    context.players.MarkChanged(*master);
    MembershipOf(context).lastVisitTime = context.now.ToUnixMilliseconds();

    EnterGuildLoungeRes res;
    res.myGuildMember = DescribeGuildMember(context, *master, context.player.playerId);
    res.guildProfile = DescribeGuild(context, *master);
    res.guildGameData = DescribeGuildProgress(guild);
    res.guildFieldList = guild.fields;
    res.guildZoneList = guild.zones;
    // Starts as an empty map, so a hall without objects still sends a map. Each object is stored
    // under its own id.
    res.guildFieldObjectMap = Dict<int64_t, GuildFieldObject>::Empty();
    for (const GuildFieldObject& object : guild.objects) res.guildFieldObjectMap.Set(object.id, object);
    res.nextDailyInitTime = NextDay(context.now);
    return res;
}

LeaveGuildLoungeRes LeaveLounge(RequestContext& context, const LeaveGuildLoungeReq&) {
    // Only the hall's channel is left; the membership stays. A player who no longer has a guild,
    // perhaps because they were removed while inside, gets the normal reply.
    if (const PlayerState* master = FindGuildMaster(context))
        context.server.channels.Leave(context.server.channels.Get(master->Own<GuildHall>().channelId),
                                      context.player.playerId);
    return {};
}

const Rules rules{EnterLounge, LeaveLounge};

}  // namespace
