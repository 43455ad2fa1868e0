// How memberships in guilds begin and end. The context is that of the player whose membership it is.
#pragma once

#include "generated/net/guild.h"
#include "standin/game/people/GuildHall.h"

// Whether the player may enter a guild. Whoever leaves one must wait before entering another.
bool MayEnterGuild(RequestContext& context);
// Withdraws the player's application, if there is one.
void WithdrawApplication(RequestContext& context, GuildMember::UserGuildState next);
void BeginMembership(RequestContext& context, GuildHall& guild);
// Takes the player out of the guild's lists. Until the next membership, the player can buy back the contribution.
GuildMember& EndMembership(RequestContext& context, GuildMember::UserGuildState next);
// Drops the contribution from the last membership, unless the player has bought it back.
void GiveUpContribution(RequestContext& context);
// Days of the present membership, from 0.
int64_t CountDaysInGuild(RequestContext& context);
