// Begins and ends memberships in guilds. In all functions, context.player is the player whose membership changes.
#pragma once

#include "generated/net/guild.h"
#include "standin/game/people/GuildHall.h"

// Whether the player may enter a guild. A player who has left a guild must wait for a day.
bool MayEnterGuild(RequestContext& context);
// Withdraws the player's application, if there is one. Sets the player's guild state to `next`.
void WithdrawApplication(RequestContext& context, GuildMember::UserGuildState next);
void BeginMembership(RequestContext& context, GuildHall& guild);
// Removes the player from the guild. The contribution points stay until GiveUpContribution is called.
GuildMember& EndMembership(RequestContext& context, GuildMember::UserGuildState next);
// Takes away the contribution points that the player had in the last guild. If the player has paid to keep the points,
// does nothing.
void GiveUpContribution(RequestContext& context);
// Returns how many full days the player has been in the guild.
int64_t CountDaysInGuild(RequestContext& context);
