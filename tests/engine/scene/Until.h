#pragma once

#include <thread>

#include "engine/scene/Engine.h"

// Runs frames until done() is true. Returns false if this takes more than 30 seconds. Each frame moves the game's
// clocks by `seconds`.
template <class Done>
[[nodiscard]] bool Until(Done done, float seconds = 0) {
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(30);
    // Sleep after each frame, so that sockets and worker threads can answer before the game's requests time out.
    const std::chrono::duration<float> rest(std::max(seconds / 10, 0.001f));
    while (!done()) {
        if (std::chrono::steady_clock::now() > end) return false;
        Engine::Frame(seconds);
        std::this_thread::sleep_for(rest);
    }
    return true;
}
