#pragma once

#include "engine/scene/Clock.h"
#include "engine/scene/Engine.h"

// For a test's fixture: an engine at its beginning, whose clock only frames move.
struct ManualEngine {
    ManualEngine() {
        Clock::Manual::Begin();
        Engine::Reset();
    }
    ~ManualEngine() {
        Engine::Reset();
        Clock::Manual::End();
    }
};
