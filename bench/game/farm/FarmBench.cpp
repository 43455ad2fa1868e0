// Measures frames at home in three cases: empty plots, growing crops, and crops with balloons above them.
#include <benchmark/benchmark.h>

#include "bench/game/field/HomeBench.h"
#include "engine/scene/Engine.h"

namespace {

constexpr int32_t PlotCount = 200, Plot = 2100, Pumpkins = 818, Potion = 6001;

enum class Plots { Empty, Growing, WithBalloons };

// Returns how many seconds the fastest frame takes in a home of 500 objects, 200 of them plots.
double FrameSeconds(Plots plots) {
    DrawnGame game;
    StartAtHome(game, [plots](RequestContext& context) {
        Furnish(context, 500);
        for (UserFieldObject& plot : std::span(context.player.fields->velmoraFieldObjects.begin(), PlotCount)) {
            plot.itemId = Plot;
            if (plots == Plots::Empty) continue;
            plot.farmingDataId = Pumpkins;
            plot.seedTime = context.now.ToUnixMilliseconds();
            plot.harvestTime = plot.seedTime + 3'600'000;
            // Of the growing crops, only those with a potion have a balloon above them.
            plot.ampouleItemId = plots == Plots::WithBalloons ? Potion : 0;
        }
    });
    game.Wait(2);
    double best = std::numeric_limits<double>::max();
    for (int run = 0; run < 101; ++run)
        best = std::min(best, Seconds([] { Engine::Frame(ScriptedGame::FrameSeconds); }));
    return best;
}

void CompareFarmFrames(benchmark::State& state) {
    for (auto _ : state) {
        const double empty = FrameSeconds(Plots::Empty), growing = FrameSeconds(Plots::Growing);
        const double frame = FrameSeconds(Plots::WithBalloons);
        std::printf(
            "a frame with 200 growing plots and their balloons (%.0f us) is %.2f times one without the balloons, "
            "and %.2f times one with empty plots; the aim is under 1.5\n",
            frame * 1e6, frame / growing, frame / empty);
    }
}
BENCHMARK(CompareFarmFrames)->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace
