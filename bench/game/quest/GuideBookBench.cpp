// Compares how long the guide book takes to open with 500 pages and with 50.
#include <benchmark/benchmark.h>

#include "bench/game/Compare.h"
#include "bench/game/DrawnGame.h"
#include "engine/scene/Engine.h"
#include "game/player/CDUser.h"
#include "game/quest/guide/VtUILayoutGuideBookSlots.h"
#include "game/quest/guide/VtUIWindowGuideBookMain.h"
#include "generated/enums/eVtUIMode.h"
#include "ui/layout/ListRows.h"
#include "ui/window/VtUIMode.h"

// Opens the guide book in a running game and measures how long its NPC list takes to fill and to
// get through one frame. The pages come from the logged-in user, repeated until the wanted number
// is reached. The window stays open throughout; only its list is emptied and filled again.
static void GuideBook(benchmark::State& state) {
    DrawnGame game;
    game.LogIn(Account::Rich);
    game.Launch();
    game.RunToFirstInput();
    VtUIMode::Begin(eVtUIMode::Book);
    game.Settle();
    VtUIWindowGuideBookMain& book = *VtUIMode::WindowGuideBookMain();
    const GuideBookPages few = ListNpcPages(*CDUser::Mine());
    const auto open = [&](size_t count) {
        // Page n is a copy of page n % few.size(), so `few` needs at least one page.
        GuideBookPages pages;
        while (pages.size() < count) pages.push_back(few[pages.size() % few.size()]);
        // Empties the list before the timer starts, so that removing the previous run's rows isn't
        // counted.
        book.NpcScrollView->ClearLayout();
        return Seconds([&] {
            FillList<GuideBookPageData>(book.NpcScrollView.Get(), false, pages);
            Engine::Frame(ScriptedGame::FrameSeconds);
        });
    };
    for (auto _ : state) Compare("opening 500 pages", "50", 3, [&] { return open(500); }, [&] { return open(50); });
    game.Close();
}
BENCHMARK(GuideBook)->Iterations(1)->Unit(benchmark::kMillisecond);
