// Compares how long it takes to try on a garment in a large wardrobe and in a small one.
#include <benchmark/benchmark.h>

#include "bench/game/Compare.h"
#include "bench/game/DrawnGame.h"
#include "core/collections/VtKeyGenerator.h"
#include "game/dress/room/VtUIWindowDressRoom.h"
#include "game/items/CDInventory.h"
#include "game/player/CDUser.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/net/items.h"
#include "standin/game/player/PlayerState.h"
#include "standin/game/Rules.h"
#include "ui/window/VtUIMode.h"

namespace {

// Starts a game whose wardrobe holds a chosen number of garments, opens the dressing room, and
// times single try-ons there. TryOn does this for 20 and for 500 garments and prints the ratio of
// the medians; a ratio near 1 means that the size of the wardrobe hardly matters. The wardrobe is
// stocked after the login but before the launch.
constexpr int32_t firstOutfit = 7001, outfits = 24;

void StockWardrobe(UserInfo& info, int32_t garments) {
    // Drops what the account owned except for the equipped items, so that the size depends on the
    // requested number and not on the account.
    info.dressroomItems = info.equipedDressroomItems;
    info.gameData->dressroomId = 1;
    for (int32_t i = 0; i < garments; ++i) {
        UserDressroomItem item;
        item.id = VtKeyGenerator::Instance().NewKey();
        // The ids repeat from 7001 to 7024, each entry under its own key. 500 garments thus hold
        // 20 or 21 of each id, while 20 garments hold one each of 7001 to 7020.
        item.itemId = firstOutfit + i % outfits;
        info.dressroomItems.Set(item.id, item);
    }
}

// Returns the median time that it takes to try a garment on, including the frame that shows it.
double TryOnSeconds(int32_t garments) {
    DrawnGame game;
    game.LogIn(Account::Known);
    game.World().Change(game.World().services.playerId,
                        [&](RequestContext& context) { StockWardrobe(*context.player.info, garments); });
    game.Launch();
    game.RunToFirstInput();
    VtUIMode::Begin(eVtUIMode::Room_Dress);
    game.Settle();
    std::vector<double> runs;
    for (int32_t i = 0; i < 201; ++i) {
        // Both wardrobes contain 7001 to 7004, so front() has an entry to return. Cycling through
        // four ids makes each run try on a different garment from the run before. The lookup stays
        // outside the timed part.
        const CDInventory::Unique item = CDUser::Mine()->Inventory->GetUniqItemByItemID(firstOutfit + i % 4).front();
        runs.push_back(Seconds([&] {
            VtUIMode::WindowDressRoom()->ItemEquip(item, VtDBChar_eEquip::Max, false);
            game.Wait(ScriptedGame::FrameSeconds);
        }));
    }
    // Index 100 of 201 sorted values is the median.
    std::ranges::nth_element(runs, runs.begin() + 100);
    return runs[100];
}

void TryOn(benchmark::State& state) {
    for (auto _ : state) {
        const double few = TryOnSeconds(20), many = TryOnSeconds(500);
        std::printf("One try-on with 500 garments: %.2f of one with 20 (at most 2.00); %.0f microseconds\n", many / few,
                    many * 1e6);
    }
}
BENCHMARK(TryOn)->Iterations(1);

}  // namespace
