#pragma once

#include "engine/gfx/Screen.h"
#include "engine/scene/Engine.h"
#include "engine/ui/Touch.h"

// How every fixture with widgets begins: an empty scene on a phone's screen, and a clock that the test moves.
inline void BeginScreen() {
    Clock::Manual::Begin();
    Engine::Reset();
    Touch::Reset();
    Screen::SetSize({720, 1280});
}
