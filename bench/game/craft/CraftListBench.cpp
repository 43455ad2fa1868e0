// Measures how the opening time of the crafting list grows with the number of recipes.
#include <benchmark/benchmark.h>

#include "bench/game/field/HomeBench.h"
#include "data/indexes/VtNetGameData.h"
#include "engine/scene/Engine.h"
#include "game/craft/VtUIWindowCraftingDetail.h"
#include "game/craft/Workbench.h"
#include "generated/data/DBC_CraftingData.h"
#include "generated/enums/eVtUIMode.h"
#include "ui/window/VtUIMode.h"

namespace {

constexpr int32_t Bench = 4501, BenchGroup = 501;
constexpr Ref_CraftType Carpentry = Ref_CraftType::WOODENCRAFTING;

void CompareCraftLists(benchmark::State& state) {
    DrawnGame game;
    StartAtHome(game, [](RequestContext&) {});
    // The game's own list of recipes. `open` below changes its length.
    auto& listed =
        const_cast<std::vector<Row<DBC_CraftingData>>&>(*VtNetGameData::Get().GetCraftList(Carpentry, Bench));
    const std::vector<Row<DBC_CraftingData>> real = listed;
    std::vector<DBC_CraftingData> recipes;
    for (size_t i = 0; i < 3000; ++i) recipes.emplace_back(*real[i % real.size()]).CraftId = 100'000 + int32_t(i);

    // Returns the seconds from the call that opens the window to the end of the first frame that shows it.
    const auto open = [&](size_t count) {
        listed.clear();
        for (size_t i = 0; i < count; ++i) listed.push_back(&recipes[i]);
        const double seconds = Seconds([] {
            VtUIMode::WindowCraftingDetail()->SetCraftingDetail(Carpentry, Bench, Workbench::FindBest(BenchGroup));
            do Engine::Frame(ScriptedGame::FrameSeconds);
            while (!VtUIMode::WindowCraftingDetail()->GetNode().IsActiveInScene());
        });
        game.Settle();
        VtUIMode::End(eVtUIMode::Craft_Select);
        game.Settle();
        return seconds;
    };
    for (auto _ : state)
        Compare(
            "opening the list with 3,000 recipes", "that with 100", 5, [&] { return open(3000); },
            [&] { return open(100); });
    listed = real;
}
BENCHMARK(CompareCraftLists)->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace
