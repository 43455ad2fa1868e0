// Compares how long a shop tab takes to open with 2,000 goods and with 50.
#include <benchmark/benchmark.h>

#include "bench/game/Compare.h"
#include "bench/game/DrawnGame.h"
#include "engine/scene/Engine.h"
#include "game/shop/CDShop.h"
#include "game/shop/VtUIWindowShop.h"
#include "generated/data/DBC_ShopGoods.h"
#include "generated/enums/eVtUIMode.h"
#include "ui/window/VtUIMode.h"

namespace {

// Measures a click on a shop tab together with the frame that follows it. The tab's list inside
// CDShop is replaced with pointers to copied goods, so the shop reads its usual data, only in the
// wanted number. Before each measurement the shop is moved to another tab and its scroll view is
// cleared.
void CompareTabs(benchmark::State& state, Type_ShopTapType tab) {
    DrawnGame game;
    game.LogIn(Account::Rich);
    game.Launch();
    game.RunToFirstInput();
    VtUIMode::Begin(eVtUIMode::Shop_Main);
    game.Settle();
    VtUIWindowShop& shop = *VtUIMode::WindowShop();

    // Copies of the tab's own goods, each under a new id.
    CDShop::Goods& listed = CDShop::Get()->m_ShopItemDict[int32_t(tab)];
    // `listed` will point into this vector, so it must be complete before the first address is
    // taken, as growing could move the rows. The copies get the ids 100,000 to 101,999.
    std::vector<DBC_ShopGoods> rows;
    for (int32_t i = 0; i < 2000; ++i) rows.emplace_back(*listed[i % listed.size()]).ShopID = 100'000 + i;
    const auto open = [&](size_t count) {
        shop.OnItemShopTabSlotClick(Type_ShopTapType::POTION);
        shop.ClearLayoutScrollView(true);
        Engine::Frame(ScriptedGame::FrameSeconds);
        // `listed` is a reference to the shop's own list, so this changes what the tab will offer.
        listed.clear();
        for (size_t i = 0; i < count; ++i) listed.push_back(&rows[i]);
        return Seconds([&] {
            shop.OnItemShopTabSlotClick(tab);
            Engine::Frame(ScriptedGame::FrameSeconds);
        });
    };
    for (auto _ : state) Compare("opening 2000 goods", "50", 3, [&] { return open(2000); }, [&] { return open(50); });
    game.Close();
}
BENCHMARK_CAPTURE(CompareTabs, Furniture, Type_ShopTapType::CRAFT)->Iterations(1)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(CompareTabs, Blocks, Type_ShopTapType::TREE)->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace
