// The game as its player has it: every frame makes the lists of what is drawn, and only the graphics device is missing.
// A plain ScriptedGame only makes these lists when a picture is taken.
#pragma once

#include "engine/gfx/Drawing.h"
#include "script/ScriptedGame.h"

struct DrawnGame : ScriptedGame {
    DrawnGame() { Drawing::SetOnDemand(false); }
};
