// The surface that the player looks at, in pixels from its lower left corner. The window keeps it up to date;
// cameras, touches and layouts read it. A test without a window sets it by hand.
#pragma once

#include "engine/base/Geometry.h"

namespace Screen {

glm::ivec2 Size();
// The part of the screen without cut-outs and rounded corners.
Rect SafeArea();

// Sets the screen's size, and resets the safe area to the whole screen.
void SetSize(glm::ivec2 size);
void SetSafeArea(const Rect& area);

}  // namespace Screen
