// The whole frame, without drawing, of a home with 200 plots: empty, growing under potion balloons, and ripe.
#include <benchmark/benchmark.h>

#include "bench/game/Allocations.h"
#include "bench/game/field/HomeBench.h"
#include "engine/gfx/Drawing.h"
#include "engine/scene/Engine.h"
#include "game/characters/VtNPCManager.h"
#include "game/farm/balloons/VtUIPanelFieldBalloon.h"
#include "game/field/camera/CameraCtrl.h"
#include "game/field/objects/VtPlacementObject.h"

namespace {

constexpr int32_t PlotCount = 200, Plot = 2100, Carrots = 811, Potion = 6001;

enum class Crop { None, Growing, Ripe };

struct Cost {
    double still = 0, panning = 0;  // seconds
    double allocations = 0;
    size_t balloons = 0, drawCalls = 0;
};

// Beside the rich player's own things.
void AddPlots(Visit& visit, Crop crop) {
    for (int32_t i = 0; i < PlotCount; ++i) {
        UserFieldObject& plot = visit.player.fields->velmoraFieldObjects.emplace_back();
        plot.id = VtKeyGenerator::Instance().NewKey();
        plot.zoneSeq = 1;
        plot.itemId = Plot;
        plot.posX = 12 + i % 20;
        plot.posY = 5 + i / 20;
        if (crop == Crop::None) continue;
        plot.farmingDataId = Carrots;
        plot.ampouleItemId = Potion;
        plot.seedTime = visit.now.ToUnixMilliseconds() - 10'000;
        plot.harvestTime = plot.seedTime + (crop == Crop::Ripe ? 1000 : 3'600'000);
    }
}

// The cheapest of many short runs.
double FrameSeconds(const std::function<void(int)>& before) {
    constexpr int frames = 20;
    double best = std::numeric_limits<double>::max();
    for (int run = 0; run < 40; ++run) {
        const auto play = [&] {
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
    CameraCtrl::instance->FocusTargetInstant(ObjectManager::instance->GetFurnituresByItemId(Plot).end()[-90]->GetNode(),
                                             0);
    game.Wait(2);

    Cost cost;
    const auto kind = crop == Crop::Ripe ? Ref_BalloonIconType::FARMINGRESULT : Ref_BalloonIconType::AMPOULE;
    cost.balloons = VtUIPanelFieldBalloon::instance->GetKeys(kind).size();
    const size_t allocated = allocations;
    for (int i = 0; i < 90; ++i) Engine::Frame(ScriptedGame::FrameSeconds);
    cost.allocations = double(allocations - allocated) / 90;
    cost.still = FrameSeconds([](int) {});
    Node& view = CameraCtrl::instance->GetNode();
    cost.panning =
        FrameSeconds([&](int i) { view.SetPosition(view.GetPosition() + glm::vec3(i % 2 ? 0.1f : -0.1f, 0, 0)); });
    for (const Camera* camera : Camera::GetAll()) {
        DrawList list;
        list.Build(*camera);
        cost.drawCalls += list.GetCalls().size();
    }
    return cost;
}

void CompareFrames(benchmark::State& state) {
    for (auto _ : state) {
        const Cost empty = Measure(Crop::None);
        std::printf("200 empty plots: %.1f us a frame, %.2f allocations, %zu draw calls\n", empty.still * 1e6,
                    empty.allocations, empty.drawCalls);
        for (const auto& [name, crop] : {std::pair("growing", Crop::Growing), std::pair("ripe", Crop::Ripe)}) {
            const Cost cost = Measure(crop);
            if (cost.balloons < PlotCount) state.SkipWithError("some plots have no balloon");
            std::printf(
                "%s under balloons: %.2f times as long, %.2f while panning (the aim is under 1.5); "
                "%.2f allocations (none); %zu draw calls (at most 120)\n",
                name, cost.still / empty.still, cost.panning / empty.panning, cost.allocations, cost.drawCalls);
        }
    }
}
BENCHMARK(CompareFrames)->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace
