// Measures frames in a home where 200 plots have balloons above them. The crops are growing or ripe, and in view or out
// of view.
#include <benchmark/benchmark.h>

#include "bench/game/Allocations.h"
#include "bench/game/field/HomeBench.h"
#include "engine/gfx/Sight.h"
#include "engine/scene/Engine.h"
#include "game/characters/VtNPCManager.h"
#include "game/field/balloons/VtUIPanelFieldBalloon.h"
#include "game/field/model/CDFieldObject.h"
#include "game/field/objects/VtPlacementObject.h"
#include "game/field/skeletons/SkeletonAnimation.h"

namespace {

constexpr int32_t PlotCount = 200, Plot = 2100, Carrots = 811, Potion = 6001;

enum class Crop { NoPlots, Growing, Ripe };

struct Cost {
    // The figures value is the part of the in-view frame that the skeletons take. It is found by
    // subtraction, so it can be a little off when the two timings vary.
    double inView = 0, panning = 0, outOfView = 0, figures = 0;  // seconds
    // Starts at the largest value so that the first measured frame replaces it.
    size_t allocations = SIZE_MAX;                               // the fewest in one frame
    size_t balloons = 0, seen = 0;
    int drawCalls = 0;
};

// Adds plots with this crop to the player's home. The home keeps its other objects.
void AddPlots(RequestContext& context, Crop crop) {
    for (int32_t i = 0; i < PlotCount && crop != Crop::NoPlots; ++i) {
        UserFieldObject& plot = context.player.fields->velmoraFieldObjects.emplace_back();
        plot.id = VtKeyGenerator::Instance().NewKey();
        plot.zoneSeq = 1;
        plot.itemId = Plot;
        // Lays the plots out in 10 rows of 20, from (12, 5) to (31, 14). Plot 45, for example,
        // stands at (17, 7).
        plot.posX = 12 + i % 20;
        plot.posY = 5 + i / 20;
        plot.farmingDataId = Carrots;
        plot.ampouleItemId = Potion;
        plot.seedTime = context.now.ToUnixMilliseconds() - 10'000;
        // Seeds were sown ten seconds ago. Ripe crops were due one second after that, nine seconds
        // ago, while growing ones need almost another hour and so can't ripen during the
        // measurement.
        plot.harvestTime = plot.seedTime + (crop == Crop::Ripe ? 1000 : 3'600'000);
    }
}

// Returns the seconds per frame in the fastest of many short runs.
double RunSeconds(const std::function<void(int)>& run) {
    constexpr int frames = 20;
    double best = std::numeric_limits<double>::max();
    for (int i = 0; i < 40; ++i) {
        const auto play = [&] {
            for (int frame = 0; frame < frames; ++frame) run(frame);
        };
        best = std::min(best, Seconds(play) / frames);
    }
    return best;
}

void RunFrame(int) { Engine::Frame(ScriptedGame::FrameSeconds); }

std::vector<SkeletonAnimation*> SkeletonsOfPlots() {
    std::vector<SkeletonAnimation*> skeletons;
    // Takes only the skeletons that are running. Measure switches this same list off and on again,
    // so skeletons that were idle before are not switched on by it.
    for (VtPlacementObject* plot : ObjectManager::instance->GetFurnituresByItemId(Plot))
        for (SkeletonAnimation* skeleton : plot->GetNode().GetAllBelow<SkeletonAnimation>())
            if (skeleton->IsRunning()) skeletons.push_back(skeleton);
    return skeletons;
}

Cost Measure(Crop crop) {
    DrawnGame game;
    StartAtHome(game, [crop](RequestContext& context) { AddPlots(context, crop); });
    VtNPCManager::Get()->StopAutoSpwan = true;
    LookFromAfar({22, 10});
    game.Wait(2);

    Cost cost;
    // Ripe plots are counted by their harvest balloons, and growing ones by those for the ampoule.
    // Without plots the count is not used.
    const auto kind = crop == Crop::Ripe ? Ref_BalloonIconType::FARMINGRESULT : Ref_BalloonIconType::AMPOULE;
    cost.balloons = VtUIPanelFieldBalloon::instance->GetKeys(kind).size();
    for (int i = 0; i < 90; ++i) {
        const size_t before = allocations;
        RunFrame(0);
        // Keeps the lowest count of 90 frames, so that occasional work in single frames doesn't
        // hide a steady state: counts of 3, 0 and 5 give 0.
        cost.allocations = std::min(cost.allocations, allocations - before);
    }
    cost.inView = RunSeconds(RunFrame);
    // Read right after the in-view frames, while the skeletons are still drawn and the camera
    // hasn't moved.
    cost.drawCalls = Drawing::GetFigures().drawCalls;
    const std::vector<SkeletonAnimation*> skeletons = SkeletonsOfPlots();
    cost.seen = size_t(std::ranges::count_if(skeletons, [](SkeletonAnimation* skeleton) {
        return !Sight::IsFarFrom(skeleton->GetBounds(), skeleton->GetNode().GetLayer());
    }));
    // Measures how much faster a frame is without the skeletons.
    for (SkeletonAnimation* skeleton : skeletons) skeleton->SetEnabled(false);
    cost.figures = cost.inView - RunSeconds(RunFrame);
    for (SkeletonAnimation* skeleton : skeletons) skeleton->SetEnabled(true);
    Node& view = CameraCtrl::instance->GetNode();
    cost.panning = RunSeconds([&](int i) {
        // Even frames move the view left and odd ones right. A run has 20 frames, so it ends where
        // it began and the view doesn't drift away from the plots.
        view.SetPosition(view.GetPosition() + glm::vec3(i % 2 ? 0.1f : -0.1f, 0, 0));
        RunFrame(i);
    });
    // This tile is well away from the plots, which end at (31, 14). It comes last because the
    // earlier measurements need the plots in view.
    LookAt({40, 40}, CameraCtrl::instance->m_ConvertZoomFactor.y);
    game.Wait(1);
    cost.outOfView = RunSeconds(RunFrame);
    return cost;
}

void CompareFrames(benchmark::State& state) {
    for (auto _ : state) {
        // The home without plots is measured first, as its time somewhere else is subtracted from
        // that of both crops below.
        const Cost bare = Measure(Crop::NoPlots);
        std::printf("a frame without plots: %.1f us; somewhere else: %.1f us\n", bare.inView * 1e6,
                    bare.outOfView * 1e6);
        for (const auto& [name, crop] : {std::pair("growing", Crop::Growing), std::pair("ripe", Crop::Ripe)}) {
            const Cost cost = Measure(crop);
            if (cost.balloons < PlotCount) state.SkipWithError("some plots have no balloon");
            // Dividing by the skeletons' share makes the result less dependent on the machine. If
            // a frame takes 300 us and its skeletons 200 us, this prints 1.50. The aims here are
            // printed but not enforced, and only a missing balloon reports an error.
            std::printf(
                "200 %s plots under balloons, %zu in view: %.2f times posing and drawing their skeletons "
                "(%.2f while panning); the aim is under 1.5\n",
                name, cost.seen, cost.inView / cost.figures, cost.panning / cost.figures);
            std::printf("  none in view: %.1f us more than the frame without plots; the aim is under 20\n",
                        (cost.outOfView - bare.outOfView) * 1e6);
            std::printf("  %zu allocations in a steady frame (none), %d draw calls (at most 120)\n", cost.allocations,
                        cost.drawCalls);
        }
    }
}
BENCHMARK(CompareFrames)->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace
