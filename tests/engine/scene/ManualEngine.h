#pragma once

#include <gtest/gtest.h>

#include "engine/scene/Clock.h"
#include "engine/scene/Engine.h"

// A member for test fixtures. It resets the engine, and makes time advance only in Engine::Frame.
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
