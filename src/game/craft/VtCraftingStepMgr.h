// The chain of crafts that the player works through towards a target.
#pragma once

#include "game/player/SharedContext.h"

class VtCraftingStepMgr : public SharedContext<VtCraftingStepMgr> {
public:
    // Goes on to the next step, if the last craft has brought what it needs.
    void CheckStepAfterCrafting();
};
