/*
 * Describes CDGuild as a Context whose one observed value is GuildName.
 */
#include "game/guild/CDGuild.h"

#include "game/NotBuilt.h"

DESCRIBE(CDGuild, Context, OBSERVED(GuildName))

void CDGuild::SetNimboGuild(const List<GuildMember>& guildMembers) { NotBuilt(); }
