// Functions that measure what whole frames cost, and what posing the characters costs.
#pragma once

#include "bench/game/Compare.h"
#include "bench/game/DrawnGame.h"
#include "engine/scene/Engine.h"
#include "game/characters/VtObjectHandler.h"
#include "game/field/skeletons/SkeletonAnimation.h"

extern thread_local size_t allocations;

struct FrameCost {
    static constexpr int Frames = 45;  // per measurement; in a longer one, characters might stop walking

    double seconds = std::numeric_limits<double>::max();
    size_t allocations = SIZE_MAX;  // the lowest number in any frame

    // Measures one run, and keeps the lowest costs of all runs. A run in which a character speaks costs more.
    void Measure(const std::function<void()>& frame) {
        const auto frames = [&] {
            for (int i = 0; i < Frames; ++i) {
                const size_t before = ::allocations;
                frame();
                allocations = std::min(allocations, ::allocations - before);
            }
        };
        seconds = std::min(seconds, Seconds(frames) / Frames);
    }
};

inline void RunFrame() { Engine::Frame(ScriptedGame::FrameSeconds); }

// Runs a frame but draws nothing, to measure what the rest of the frame costs.
inline void RunUndrawnFrame() {
    Drawing::SetOnDemand(true);
    RunFrame();
    Drawing::SetOnDemand(false);
}

inline FrameCost MeasurePosing(const std::vector<VtObjectHandler*>& figures, int runs) {
    std::vector<SkeletonAnimation*> skeletons;
    for (const VtObjectHandler* figure : figures)
        for (SkeletonAnimation* skeleton : figure->GetNode().GetAllBelow<SkeletonAnimation>())
            if (skeleton->IsRunning()) skeletons.push_back(skeleton);
    FrameCost posing;
    for (int run = 0; run < runs; ++run)
        posing.Measure([&] {
            for (SkeletonAnimation* skeleton : skeletons) skeleton->UpdateAnimation(ScriptedGame::FrameSeconds);
            for (SkeletonAnimation* skeleton : skeletons) skeleton->BuildMesh();
        });
    return posing;
}
