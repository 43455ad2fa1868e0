#include "game/guild/office/GuildContext.h"

#include "data/text/VtString.h"
#include "game/field/objects/ObjectManager.h"
#include "game/field/objects/VtFieldActionCtrl.h"
#include "game/guild/channel/VtGuildMgr.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/social/guestbook/CDGuestBook.h"
#include "generated/enums/FieldType.h"
#include "generated/enums/Ref_FieldGroup.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/net/guild.h"

void ForgetGuild() {
    GuildContexts::Get()->contexts.clear();
    CDGuestBook::Get()->SetGuildUnreadCount(0);
    if (const CDUser* me = CDUser::Mine()) me->Profile->SetIsMemberRequest(false);
    if (!VtGuildMgr::IsInstancing()) return;
    VtGuildMgr::Get()->GuildInfo.reset();
    VtGuildMgr::Get()->GuildMemInfo.reset();
}

void OnExpelled() {
    if (const CDUser* me = CDUser::Mine()) {
        me->Profile->SetGuildState(int32_t(GuildMember::UserGuildState::kickout));
        me->Profile->SetGuildID("");
    }
    ForgetGuild();
    if (ObjectManager::GetCurFieldType() != FieldType::Association || !VtGuildMgr::IsInstancing()) return;
    VtString::Notice(VtString::Get(Ref_MessageBox::Banned_From_Guild));
    VtGuildMgr::Get()->_ChannelLeave("", VtFieldActionCtrl::eActionType::GoHome, Ref_FieldGroup::Max);
}
