#include "game/guild/office/GuildContext.h"

#include "game/channel/VtGuildMgr.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/social/guestbook/CDGuestBook.h"
#include "generated/net/guild.h"

void ForgetGuild() {
    GuildContexts::Get()->contexts.clear();
    CDGuestBook::Get()->SetGuildUnreadCount(0);
    if (const CDUser* me = CDUser::Mine()) me->Profile->SetIsMemberRequest(false);
    if (!VtGuildMgr::IsInstancing()) return;
    VtGuildMgr::Get()->GuildInfo.reset();
    VtGuildMgr::Get()->GuildMemInfo.reset();
}

void OnExpelledFromGuild() {
    if (const CDUser* me = CDUser::Mine()) {
        me->Profile->SetGuildState(int32_t(GuildMember::UserGuildState::kickout));
        me->Profile->SetGuildID("");
    }
    ForgetGuild();
}
