#include "game/craft/VtCraftingStepMgr.h"

#include "game/NotBuilt.h"

void VtCraftingStepMgr::CheckStepAfterCrafting() { NotBuilt(); }
