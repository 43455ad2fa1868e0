// Reports about the player that the game sends by itself in the square.
#include "game/channel/VtSquareMgr.h"
#include "spoil/ShortRoad.h"
#include "spoil/Spoiler.h"

namespace {

void AmongOthers(Spoiler& road) {
    road.Play(R"(tap Room_Hud_Menu/Menu
                 tap Room_Hud_Menu/Square
                 until Square_Hud_Group_RT)");
    road.Do([] { VtSquareMgr::Get()->DressChange_ModifyPlayer2Req(); });
    road.Play("skip 61");
}

const ShortRoad roads[] = {{"among_others", {"ModifyPlayer2", "SyncLocation2"}, AmongOthers}};

}  // namespace
