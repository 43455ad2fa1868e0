#include "game/guild/CDGuild.h"

#include "game/NotBuilt.h"

DESCRIBE_EMPTY(CDGuild, Context)

void CDGuild::SetNimboGuild(const List<GuildMember>& guildMembers) { NotBuilt(); }
