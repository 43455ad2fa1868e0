// The requests that dye an item, and that put on the dyed item.
#pragma once

#include <cstdint>

#include "engine/scene/Routine.h"

namespace VtRequest {

// The dye, the item and the area that the player has confirmed.
struct Dyeing {
    int32_t dyeItemId = 0;
    int64_t uniqueKey = 0;
    bool isColorA = true;
    int32_t colorId = 0;  // sent only in the developer mode; the game server picks the colour itself
};

// Dyes an item while the progress window is shown, then applies the reply and opens the result window.
Routine _DyeItem(Dyeing dyeing);
// Makes the player's character wear an item, and then returns to the dye screen.
Routine _CharItemEquip(int64_t uniqueKey);

}  // namespace VtRequest
