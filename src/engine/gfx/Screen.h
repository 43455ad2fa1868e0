// The surface that the player looks at, in pixels from its lower left corner. The window keeps it up to date;
// cameras, touches and layouts read it. A test without a window sets it by hand.
#pragma once

#include "engine/base/Geometry.h"

namespace Screen {

glm::ivec2 Size();
// The part without cut-outs and rounded corners.
Rect SafeArea();
// How much of the height the on-screen keyboard leaves free.
int VisibleHeight();

// Also resets the safe area and the visible height to the whole screen.
void SetSize(glm::ivec2 size);
void SetSafeArea(const Rect& area);
void SetVisibleHeight(int height);

}  // namespace Screen
