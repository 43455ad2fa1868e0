// A ScriptedGame that draws every frame. A plain ScriptedGame draws only to take a picture.
#pragma once

#include "engine/gfx/Drawing.h"
#include "script/ScriptedGame.h"

struct DrawnGame : ScriptedGame {
    DrawnGame() { Drawing::SetOnDemand(false); }
};
