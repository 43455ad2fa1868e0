#include "game/guild/office/GuildContext.h"

#include "game/guild/channel/VtGuildMgr.h"

void ForgetGuild() {
    GuildContexts::Get()->contexts.clear();
    if (!VtGuildMgr::IsInstancing()) return;
    VtGuildMgr::Get()->GuildInfo.reset();
    VtGuildMgr::Get()->GuildMemInfo.reset();
}
