/*
 * Guards features that need the game server with a message box.
 */
#include "game/server/IsLive.h"

#include "data/text/VtString.h"
#include "generated/enums/Ref_UIString.h"

bool RequireServer() {
    if (IsLive()) return true;
    VtString::MsgBoxOk(VtString::Get(Ref_UIString::Dsc_Server_Needed));
    return false;
}
