// Measures how long it takes to change one stack of items while the request board is full, and while it is empty.
#include <benchmark/benchmark.h>

#include "bench/game/field/HomeBench.h"
#include "game/items/CDInventory.h"
#include "game/player/CDUser.h"
#include "game/quest/board/CDRequest.h"
#include "game/quest/board/VtUIWindowRequest.h"
#include "generated/net/items.h"
#include "net/ModifiedInfo.h"
#include "ui/window/VtUIMode.h"

namespace {

// Times how the game takes in a changed item stack, once with the request board as it was after
// the start and once with its two lists emptied. Each change goes through the user's inventory and
// then through LateUpdateInfo, so the result covers both. The board is shared by the two variants,
// and therefore each of them first puts it into the state that it needs, outside the timer.
void CompareReplies(benchmark::State& state) {
    constexpr int32_t Carrot = 1001;
    ScriptedGame game;
    StartAtHome(game, [](RequestContext&) {});
    VtUIMode::WindowRequestMain().Get();  // makes the window, without which LateUpdateInfo skips the board
    CDRequest& board = *CDRequest::Get();
    // These are copies, taken before a variant has emptied the board, so the full variant can
    // restore it however often it runs.
    const auto friends = board.NimboFriendRequests;
    const auto npcs = board.NimboNpcRequests;
    int32_t count = 0;
    const auto apply = [&] {
        return Seconds([&] {
            for (int i = 0; i < 100; ++i) {
                ModifiedInfo<int32_t, UserStackItem> changes;
                changes.updated[Carrot].itemId = Carrot;
                // The count goes 2, 3, up to 20, then 1, and starts over, so it differs from the
                // previous one at every change. `count` lives outside `apply`, which continues the
                // sequence from run to run.
                changes.updated[Carrot].count = 1 + ++count % 20;
                CDUser::Mine()->Inventory->SetByModifiedInfo(&changes);
                CDUser::Mine()->LateUpdateInfo();
            }
        });
    };
    for (auto _ : state)
        Compare(
            "a reply that changes one stack, with a full request board", "that with an empty one", 2,
            [&] {
                board.NimboFriendRequests = friends;
                board.NimboNpcRequests = npcs;
                return apply();
            },
            [&] {
                board.NimboFriendRequests.clear();
                board.NimboNpcRequests.clear();
                return apply();
            });
}
BENCHMARK(CompareReplies)->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace
