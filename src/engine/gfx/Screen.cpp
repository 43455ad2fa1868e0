/*
 * Holds the size and safe area in globals. SetSafeArea must come after SetSize, which overwrites
 * the area.
 */
#include "engine/gfx/Screen.h"

namespace {
glm::ivec2 size{720, 1280};
Rect safeArea{0, 0, 720, 1280};
}  // namespace

glm::ivec2 Screen::Size() { return size; }
Rect Screen::SafeArea() { return safeArea; }

void Screen::SetSize(glm::ivec2 wanted) {
    // A size of 0 by 600 becomes 1 by 600.
    size = glm::max(wanted, glm::ivec2(1));
    safeArea = {0, 0, float(size.x), float(size.y)};
}

void Screen::SetSafeArea(const Rect& area) { safeArea = area; }
