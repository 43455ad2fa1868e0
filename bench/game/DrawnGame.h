// The game as its player has it: every frame makes the lists of what is drawn, and only the graphics device is missing.
// A ScriptedGame alone draws nothing until somebody wants a picture.
#pragma once

#include "engine/gfx/Drawing.h"
#include "script/ScriptedGame.h"

struct DrawnGame : ScriptedGame {
    DrawnGame() { Drawing::SetOnDemand(false); }
};
