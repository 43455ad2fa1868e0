// Measures frames in a full home, first with nothing moving, and then with 20 walking villagers. Preparing draw calls
// takes most of the time, so frames without draw calls are measured, too.
#include <benchmark/benchmark.h>

#include "bench/game/field/FrameCost.h"
#include "bench/game/field/HomeBench.h"

namespace {

// Measures one home of 500 objects and one of 2,000, each in its own game. MeasureHome times still
// frames first, then spawns the villagers and times walking ones, each with and without drawing,
// and finally times the villagers' posing alone. CompareFrames prints how the costs grow with the
// number of objects and how much of a frame isn't posing.
constexpr int WalkerCount = 20, Runs = 7;

struct HomeCosts {
    FrameCost walking, still, undrawnWalking, undrawnStill, posing;
    int walkers = WalkerCount;  // the lowest number of villagers still walking at the end of a run
    int drawCalls = 0;
};

HomeCosts MeasureHome(int32_t objectCount) {
    DrawnGame game;
    StartAtHome(game, [objectCount](RequestContext& context) { Furnish(context, objectCount); });
    LookFromAfar(LaneMiddle);
    game.Wait(2);
    HomeCosts costs;
    // These runs must come before SpawnWalkers, as the villagers stay in the home from then on.
    for (int run = 0; run < Runs; ++run) {
        costs.undrawnStill.Measure(RunUndrawnFrame);
        costs.still.Measure(RunFrame);
    }
    const std::vector<VtObjectHandler*> walkers = SpawnWalkers(WalkerCount);
    // Sends all villagers off again before each run and lets 0.3 seconds of game time pass, so
    // that the walks are under way when the clock starts. Counting the walkers afterwards shows
    // whether any stopped during the run.
    const auto measureWalking = [&](FrameCost& cost, void (*frame)()) {
        StartWalks(walkers);
        game.Wait(0.3);
        cost.Measure(frame);
        const auto isWalking = [](VtObjectHandler* walker) { return walker->mCharObject->IsMoveRoutine; };
        costs.walkers = std::min(costs.walkers, int(std::ranges::count_if(walkers, isWalking)));
    };
    for (int run = 0; run < Runs; ++run) {
        measureWalking(costs.undrawnWalking, RunUndrawnFrame);
        measureWalking(costs.walking, RunFrame);
    }
    // The last run of the loop above is a drawn one with villagers, so these figures belong to
    // such a frame. MeasurePosing runs no frames.
    costs.drawCalls = Drawing::GetFigures().drawCalls;
    costs.posing = MeasurePosing(walkers, Runs);
    return costs;
}

void CompareFrames(benchmark::State& state) {
    for (auto _ : state) {
        const HomeCosts home = MeasureHome(500), large = MeasureHome(2000);
        // One villager that stopped in either home is enough to fail the benchmark, because a
        // frame with fewer walkers would look too cheap.
        if (std::min(home.walkers, large.walkers) < WalkerCount) state.SkipWithError("some villagers did not walk");
        std::printf("a frame of 500 objects: %.0f us with 20 walkers, %.0f us still\n", home.walking.seconds * 1e6,
                    home.still.seconds * 1e6);
        // With four times the objects, a ratio of 4 would mean that the cost grows in proportion;
        // the aim leaves a little room above that.
        std::printf("one of 2,000: %.0f and %.0f us, %.2f and %.2f times as long; the aim is under 5\n",
                    large.walking.seconds * 1e6, large.still.seconds * 1e6,
                    large.walking.seconds / home.walking.seconds, large.still.seconds / home.still.seconds);
        const double frame = home.undrawnWalking.seconds;
        std::printf(
            "500 objects with drawing left out: %.0f us with walkers, %.2f times their posing; the aim is under 3\n",
            frame * 1e6, frame / home.posing.seconds);
        // The second number is a share of the undrawn walking frame: 20 us still against 400 us
        // walking would print 0.050.
        std::printf("  %.0f us still, %.3f of that; the aim is under 0.1\n", home.undrawnStill.seconds * 1e6,
                    home.undrawnStill.seconds / frame);
        std::printf("allocations in a steady frame: %zu walking, %zu still; the aim is none\n",
                    home.walking.allocations, home.still.allocations);
        std::printf("draw calls: %d; the aim is at most 120\n", home.drawCalls);
    }
}
BENCHMARK(CompareFrames)->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace
