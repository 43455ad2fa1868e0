#include "game/guild/office/CDGuild.h"

#include "game/items/CDInventory.h"
#include "game/NotBuilt.h"

DESCRIBE(CDGuild, Context, OBSERVED(GuildName))

CDGuild::CDGuild() : guildInventory(std::make_shared<CDInventory>()) {}

void CDGuild::RequestItemList(RequestItemListCommand command) { NotBuilt(); }

void CDGuild::SetNimboGuild(const List<GuildMember>& guildMembers) { NotBuilt(); }
