// Reads skeletons beside the game.
#pragma once

#include "game/NotBuilt.h"

class VtSkeletonDataMgr {
public:
    static bool IsLoadFinished() { return NotBuilt(true); }
    static void ClearAll() { NotBuilt(); }
};
