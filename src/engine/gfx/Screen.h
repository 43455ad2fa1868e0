// The size and the safe area of the screen, in pixels from the lower left corner. The window sets the size. If a
// program has no window, it sets the size itself. Only tests set a safe area smaller than the screen.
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
