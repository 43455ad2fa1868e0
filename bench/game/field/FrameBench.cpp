// The whole frame of a full home, without drawing: with 20 villagers walking through it, and with nothing moving.
#include <benchmark/benchmark.h>

#include "bench/game/field/FrameCost.h"
#include "bench/game/field/HomeBench.h"
#include "engine/gfx/Drawing.h"
#include "game/field/camera/CameraCtrl.h"

namespace {

constexpr int WalkerCount = 20, Runs = 7;

struct HomeCosts {
    FrameCost walking, posing, still;
    int walkers = 0;  // the fewest that were still walking after a run
    size_t drawCalls = 0;
};

HomeCosts MeasureHome(int32_t objectCount) {
    ScriptedGame game;
    StartAtHome(game, [objectCount](Visit& visit) { Furnish(visit, objectCount); });
    game.Wait(2);
    HomeCosts costs{.walkers = WalkerCount};
    for (int run = 0; run < Runs; ++run) costs.still.Measure(RunFrame);

    const std::vector<VtObjectHandler*> walkers = SpawnWalkers(WalkerCount);
    for (int run = 0; run < Runs; ++run) {
        StartWalks(walkers);
        game.Wait(0.3);
        costs.walking.Measure(RunFrame);
        const auto isWalking = [](VtObjectHandler* walker) { return walker->mCharObject->IsMoveRoutine; };
        costs.walkers = std::min(costs.walkers, int(std::ranges::count_if(walkers, isWalking)));
    }

    CameraCtrl::instance->FocusTargetInstant(walkers[WalkerCount / 2]->GetNode(), 0);
    for (const Camera* camera : Camera::GetAll()) {
        DrawList list;
        list.Build(*camera);
        costs.drawCalls += list.GetCalls().size();
    }

    costs.posing = MeasurePosing(walkers, Runs);
    return costs;
}

void CompareFrames(benchmark::State& state) {
    for (auto _ : state) {
        const HomeCosts home = MeasureHome(500), large = MeasureHome(2000);
        if (std::min(home.walkers, large.walkers) < WalkerCount) state.SkipWithError("some villagers did not walk");
        const double frame = home.walking.seconds;
        std::printf("a frame of 500 objects and 20 walkers (%.0f us) is %.2f times their posing; the aim is under 3\n",
                    frame * 1e6, frame / home.posing.seconds);
        std::printf("a still frame (%.0f us) is %.3f of it; the aim is under 0.1\n", home.still.seconds * 1e6,
                    home.still.seconds / frame);
        std::printf("with 2,000 objects it is %.2f times as long; the aim is under 5\n", large.walking.seconds / frame);
        std::printf("allocations in a frame: %.2f walking, %.2f still; the aim is none\n", home.walking.allocations,
                    home.still.allocations);
        std::printf("draw calls: %zu; the aim is at most 120\n", home.drawCalls);
    }
}
BENCHMARK(CompareFrames)->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace
