// The requests that the game sends by itself while the player is in the square.
#include "game/channel/VtSquareMgr.h"
#include "spoil/ShortScenario.h"
#include "spoil/Spoiler.h"

namespace {

void AmongOthers(Spoiler& spoiler) {
    spoiler.Play(R"(tap Room_Hud_Menu/Menu
                 tap Room_Hud_Menu/Square
                 until Square_Hud_Group_RT)");
    spoiler.Do([] { VtSquareMgr::Get()->DressChange_ModifyPlayer2Req(); });
    spoiler.Play("skip 61");
}

const ShortScenario scenarios[] = {{"among_others", {"ModifyPlayer2", "SyncLocation2"}, AmongOthers}};

}  // namespace
