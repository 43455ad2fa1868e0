// The size and the safe area of the screen, in pixels from the lower left corner. The window keeps them up to date.
// Tests without a window set them by hand.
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
