#pragma once

#include <thread>

#include "engine/scene/Engine.h"

// Steps frames while real time passes for sockets and workers, until something holds. The game's clocks stand still, or
// pass so many seconds a frame. False when it takes too long.
template <class Done>
bool Until(Done done, float seconds = 0) {
    for (int i = 0; i < 3000 && !done(); ++i) {
        Engine::Frame(seconds);
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return done();
}
