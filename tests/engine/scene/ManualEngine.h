#pragma once

#include <gtest/gtest.h>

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

// A ManualEngine at whose end nothing may be left of what the test has made.
struct CleanEngine : ManualEngine {
    ~CleanEngine() {
        Engine::Reset();
        EXPECT_EQ(Object::CountAlive(), alive);
    }
    const size_t alive = Object::CountAlive();
};
