#pragma once

#include <gtest/gtest.h>

#include "engine/scene/Clock.h"
#include "engine/scene/Engine.h"

// A member for fixtures: resets the engine, and lets its clock move only with the frames.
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

// A ManualEngine that also fails the test if any engine object is left at the end.
struct CleanEngine : ManualEngine {
    ~CleanEngine() {
        Engine::Reset();
        EXPECT_EQ(Object::CountAlive(), alive);
    }
    const size_t alive = Object::CountAlive();
};
