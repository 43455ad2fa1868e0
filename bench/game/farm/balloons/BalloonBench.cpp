// The whole frame, without drawing, of a home with 200 plots: empty, growing under potion balloons, and ripe.
#include <benchmark/benchmark.h>

#include "bench/game/Allocations.h"
#include "bench/game/field/HomeBench.h"
#include "engine/gfx/Drawing.h"
#include "engine/scene/Engine.h"
#include "game/characters/VtNPCManager.h"
#include "game/farm/balloons/VtUIPanelFieldBalloon.h"
#include "game/field/camera/CameraCtrl.h"
#include "game/field/grid/VtFieldTileMgr.h"
#include "game/field/grid/VtFieldZone.h"

namespace {

// Measures the same home in four states, each in a new game: without extra plots, with empty ones,
// with growing crops and with ripe ones. AddPlots prepares the player's data before the home
// opens, and Measure then collects balloons, allocations, frame times and draw calls.
// CompareFrames uses the first two states as baselines for the last two.
constexpr int32_t PlotCount = 200, Plot = 2100, Carrots = 811, Potion = 6001, Meadow = 5;

// NoPlots adds nothing to the home, whereas None adds the 200 plots but plants nothing on them.
// The difference between them is the cost of the plots themselves.
enum class Crop { NoPlots, None, Growing, Ripe };

struct Cost {
    double still = 0, panning = 0;  // seconds
    size_t allocations = SIZE_MAX;  // in a frame in which no plot starts an animation
    size_t balloons = 0, drawCalls = 0;
};

// Beside the rich player's own things.
void AddPlots(Visit& visit, Crop crop) {
    for (int32_t i = 0; i < PlotCount && crop != Crop::NoPlots; ++i) {
        UserFieldObject& plot = visit.player.fields->velmoraFieldObjects.emplace_back();
        plot.id = VtKeyGenerator::Instance().NewKey();
        plot.zoneSeq = 1;
        plot.itemId = Plot;
        // Lays out ten rows of twenty: plot 0 is at (12, 5), plot 20 at (12, 6) and plot 199 at
        // (31, 14).
        plot.posX = 12 + i % 20;
        plot.posY = 5 + i / 20;
        if (crop == Crop::None) continue;
        plot.farmingDataId = Carrots;
        plot.ampouleItemId = Potion;
        plot.seedTime = visit.now.ToUnixMilliseconds() - 10'000;
        // The seeds date from 10 seconds ago. Ripe crops were thus due 9 seconds ago, while
        // growing ones need another 3,590 seconds, far longer than the game time that is measured.
        plot.harvestTime = plot.seedTime + (crop == Crop::Ripe ? 1000 : 3'600'000);
    }
}

// The cheapest of many short runs.
double FrameSeconds(const std::function<void(int)>& before) {
    constexpr int frames = 20;
    // Other work on the machine can only lengthen a run, so the fastest of the 40 is the closest
    // to the true cost.
    double best = std::numeric_limits<double>::max();
    for (int run = 0; run < 40; ++run) {
        const auto play = [&] {
            // The comma makes `before` run ahead of each frame, within the timed part.
            for (int i = 0; i < frames; ++i) before(i), Engine::Frame(ScriptedGame::FrameSeconds);
        };
        best = std::min(best, Seconds(play) / frames);
    }
    return best;
}

Cost Measure(Crop crop) {
    ScriptedGame game;
    StartAtHome(game, [crop](Visit& visit) { AddPlots(visit, crop); });
    VtNPCManager::Get()->StopAutoSpwan = true;
    CameraCtrl::instance->FocusTargetInstant(VtFieldTileMgr::Get()->GetFieldZone(Meadow)->GetNode(), 0);
    game.Wait(2);

    Cost cost;
    // Ripe plots are counted by their result icon, all others by the potion icon. CompareFrames
    // checks the count just for growing and ripe crops.
    const auto kind = crop == Crop::Ripe ? Ref_BalloonIconType::FARMINGRESULT : Ref_BalloonIconType::AMPOULE;
    cost.balloons = VtUIPanelFieldBalloon::instance->GetKeys(kind).size();
    // Takes the lowest difference in the allocation counter over 90 frames, so frames that start
    // an animation don't raise it.
    for (int i = 0; i < 90; ++i) {
        const size_t before = allocations;
        Engine::Frame(ScriptedGame::FrameSeconds);
        cost.allocations = std::min(cost.allocations, allocations - before);
    }
    cost.still = FrameSeconds([](int) {});
    Node& view = CameraCtrl::instance->GetNode();
    cost.panning =
        FrameSeconds([&](int i) { view.SetPosition(view.GetPosition() + glm::vec3(i % 2 ? 0.1f : -0.1f, 0, 0)); });
    // Builds the draw lists only to count their calls, after the timing is done, and adds up those
    // of all cameras.
    for (const Camera* camera : Camera::GetAll()) {
        DrawList list;
        list.Build(*camera);
        cost.drawCalls += list.GetCalls().size();
    }
    return cost;
}

void CompareFrames(benchmark::State& state) {
    for (auto _ : state) {
        const Cost bare = Measure(Crop::NoPlots), empty = Measure(Crop::None);
        std::printf("a frame without plots: %.1f us; with 200 empty ones: %.1f us\n", bare.still * 1e6,
                    empty.still * 1e6);
        for (const auto& [name, crop] : {std::pair("growing", Crop::Growing), std::pair("ripe", Crop::Ripe)}) {
            const Cost cost = Measure(crop);
            // SkipWithError marks the benchmark as failed but doesn't leave the loop, so the
            // figures are still printed.
            if (cost.balloons < PlotCount) state.SkipWithError("some plots have no balloon");
            std::printf(
                "%s under balloons: %.2f times the empty plots (%.2f while panning), %.2f times no plots; the aim is "
                "under 1.5\n",
                name, cost.still / empty.still, cost.panning / empty.panning, cost.still / bare.still);
            std::printf("  %zu allocations in a steady frame (none), %zu draw calls (at most 120)\n", cost.allocations,
                        cost.drawCalls);
        }
    }
}
BENCHMARK(CompareFrames)->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace
