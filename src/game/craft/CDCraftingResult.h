// What a craft has produced.
#pragma once

#include "engine/bind/Context.h"
#include "game/player/SharedContext.h"

class CDCraftingResult final : public Context, public SharedContext<CDCraftingResult> {
    CLASS_TYPE(CDCraftingResult)

public:
    // Keeps the player's level and experience, before a level-up changes them.
    void SavePrevLevelInfo();
};
