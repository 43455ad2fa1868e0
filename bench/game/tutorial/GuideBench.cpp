// Measures how much a tutorial's guides slow down the game in a furnished home.
#include <benchmark/benchmark.h>

#include "bench/game/field/HomeBench.h"
#include "engine/scene/Engine.h"
#include "game/tutorial/VtTutorialArrowCtrl.h"
#include "game/tutorial/VtTutorialManager.h"
#include "ui/layout/VtUIPanelIndicatorMgr.h"

namespace {

// Runs the same 45 frames in a furnished home with a tutorial's guides and without them. The
// guided variant puts up an arrow, a flat tile and a drag guide, calls `frames`, and takes all
// three down again. That cleaning up matters, because both variants share one game and the plain
// one must not find guides left over.
constexpr int32_t FieldObjects = 500, Carrot = 1001;
constexpr int Frames = 45;

void FrameWithGuide(benchmark::State& state) {
    DrawnGame game;
    StartAtHome(game, [](RequestContext& context) { Furnish(context, FieldObjects); });
    game.Wait(2);
    VtTutorialManager& tutorials = *VtTutorialManager::GET();
    const auto frames = [&] {
        // Some game time passes before the timer starts, so the first moments after the guides
        // appear aren't measured.
        game.Wait(0.3);
        return Seconds([] {
            for (int i = 0; i < Frames; ++i) Engine::Frame(ScriptedGame::FrameSeconds);
        });
    };
    const auto withGuide = [&] {
        Node* arrow = tutorials.ShowArrow({}, "here", TArrowType::TAP);
        // Without an arrow the comparison would mean little, so the benchmark is marked as failed;
        // the rest still runs, and the guides are removed as usual.
        if (!arrow) state.SkipWithError("there is no arrow");
        if (arrow) arrow->Add<VtTutorialArrowCtrl>().Attach({20, 20}, {});
        tutorials.SetFlatTile({20, 20}, 1, 1);
        tutorials.MoveDragGuide([] { return std::vector<glm::vec3>{{0, 0, 0}, {0.5f, 0.5f, 0}}; }, 0.5f,
                                TDragGuideUIType::WITH_ITEM_SPRITE, Carrot);
        const double seconds = frames();
        tutorials.ClearAllArrows();
        tutorials.ClearDragGuide();
        tutorials.HideFlatTile();
        return seconds;
    };
    for (auto _ : state) Compare("45 frames with guides", "those without", 1.2, withGuide, frames);
    game.Close();
}
BENCHMARK(FrameWithGuide)->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace
