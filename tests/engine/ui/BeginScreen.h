#pragma once

#include "engine/gfx/Screen.h"
#include "engine/scene/Engine.h"
#include "engine/ui/Touch.h"

// Prepares a widget test: an empty scene, a phone's screen size, and time that advances only in Engine::Frame.
inline void BeginScreen() {
    Clock::Manual::Begin();
    Engine::Reset();
    Touch::Reset();
    Screen::SetSize({720, 1280});
}
