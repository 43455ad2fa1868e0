/*
 * Resets or updates the player's state when membership ends or an application is answered.
 * Expulsion records the new state in the profile and then drops the shared guild data through
 * ForgetGuild.
 */
#include "game/guild/office/GuildContext.h"

#include "data/text/VtString.h"
#include "game/channel/VtGuildMgr.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/social/guestbook/CDGuestBook.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Ref_UIString.h"
#include "generated/net/guild.h"
#include "ui/window/VtUIMode.h"

void ForgetGuild() {
    // The next Get() of a guild context creates a new object with default values. Pointers taken
    // earlier still refer to the old object.
    GuildContexts::Get()->contexts.clear();
    CDGuestBook::Get()->SetGuildUnreadCount(0);
    if (const CDUser* me = CDUser::Mine()) me->Profile->SetIsMemberRequest(false);
    if (!VtGuildMgr::IsInstancing()) return;
    VtGuildMgr::Get()->GuildInfo.reset();
    VtGuildMgr::Get()->GuildMemInfo.reset();
}

void OnExpelledFromGuild() {
    // ForgetGuild leaves the guild's state and id in the profile alone, so they are set here.
    if (const CDUser* me = CDUser::Mine()) {
        me->Profile->SetGuildState(int32_t(GuildMember::UserGuildState::kickout));
        me->Profile->SetGuildID("");
    }
    ForgetGuild();
}

void OnGuildAnswer(bool isAccepted) {
    using enum GuildMember::UserGuildState;
    if (const CDUser* me = CDUser::Mine()) me->Profile->SetGuildState(int32_t(isAccepted ? belong : reject));
    // The answer is already recorded in the profile; the notice appears only in this mode.
    if (VtUIMode::Current() != eVtUIMode::Guild_Unentered) return;
    VtUIMode::End(eVtUIMode::Guild_Unentered, VtUIMode::useWindowTask);
    VtString::Notice(VtString::Get(isAccepted ? Ref_UIString::Dsc_Guild_Approval : Ref_UIString::Dsc_Guild_Refusal));
}
