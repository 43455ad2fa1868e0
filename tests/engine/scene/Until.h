#pragma once

#include <thread>

#include "engine/scene/Engine.h"

// Steps frames until done() is true, and lets real time pass for sockets and workers. Each frame moves the game's
// clocks by `seconds`, but never more than ten times as fast as real time: on a busy machine, answers would otherwise
// come after the game's time limits. False when it takes too long, even on a busy machine.
template <class Done>
[[nodiscard]] bool Until(Done done, float seconds = 0) {
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(30);
    const std::chrono::duration<float> rest(std::max(seconds / 10, 0.001f));
    while (!done()) {
        if (std::chrono::steady_clock::now() > end) return false;
        Engine::Frame(seconds);
        std::this_thread::sleep_for(rest);
    }
    return true;
}
