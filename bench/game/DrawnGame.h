// A ScriptedGame that prepares draw calls in every frame, so that benchmarks measure this work, too. A plain
// ScriptedGame only prepares draw calls when it takes a picture.
#pragma once

#include "engine/gfx/Drawing.h"
#include "script/ScriptedGame.h"

struct DrawnGame : ScriptedGame {
    DrawnGame() { Drawing::SetOnDemand(false); }
};
