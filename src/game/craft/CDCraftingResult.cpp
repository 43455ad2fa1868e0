#include "game/craft/CDCraftingResult.h"

#include "game/NotBuilt.h"

DESCRIBE_EMPTY(CDCraftingResult, Context)

void CDCraftingResult::SavePrevLevelInfo() { NotBuilt(); }
