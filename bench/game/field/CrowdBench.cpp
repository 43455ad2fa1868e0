// Measures how long a frame takes in a home with twenty other players, and in a square with fifty. All these players
// walk.
#include <benchmark/benchmark.h>

#include "bench/game/field/FrameCost.h"
#include "bench/game/field/HomeBench.h"
#include "engine/base/Random.h"
#include "game/channel/VtSquareMgr.h"
#include "game/dress/CDChar.h"
#include "game/field/grid/VtFieldTileMgr.h"

namespace {

// Spawns a crowd, sends it walking between random tiles, and measures frames with and without
// drawing, then the posing of the same characters alone. CompareCrowds does this at home with 20
// players and then, in the same game, in the square with 50. Dividing the undrawn frame by the
// posing shows how much the rest of the frame adds.
constexpr int Runs = 7;

std::vector<VtObjectHandler*> SpawnPlayers(int count) {
    std::vector<VtObjectHandler*> players;
    for (int i = 0; i < count; ++i) {
        VtObjectHandler* player = players.emplace_back(ObjectPoolManager::instance->SpawnFriendHandler());
        player->SetDisplayType(VtObjectHandler::eDisplay::SquareChar);
        // Every player is set up from the own player's character, so they don't differ in looks
        // from run to run.
        player->InitCustomObject(CDUser::Mine()->Char);
    }
    return players;
}

// Draws random tiles until one is walkable. It would never return on a field without walkable
// tiles.
TileCoord PickTile() {
    const VtFieldTileMgr& tiles = *VtFieldTileMgr::Get();
    for (;;) {
        const TileCoord tile{Random::Range(tiles.RealStartCoord.x, tiles.RealEndCoord.x),
                             Random::Range(tiles.RealStartCoord.y, tiles.RealEndCoord.y)};
        if (tiles.IsWalkableTile(tile)) return tile;
    }
}

void CompareCrowd(const char* place, int count) {
    const std::vector<VtObjectHandler*> players = SpawnPlayers(count);
    FrameCost drawn, undrawn;
    // Starts at the full number and can only fall, so the printed number is that of the worst run.
    int walkers = count;
    const auto measure = [&](FrameCost& cost, void (*frame)()) {
        for (VtObjectHandler* player : players) {
            // Each measurement places the players anew and gives them new goals, because those
            // from the run before may have arrived.
            player->mCharObject->SetPositionByTileCoord(PickTile(), false);
            player->Move(PickTile());
        }
        // These ten frames run before the clock starts, so the cost of setting off isn't counted.
        for (int i = 0; i < 10; ++i) RunFrame();
        cost.Measure(frame);
        const auto isWalking = [](VtObjectHandler* player) { return player->mCharObject->IsMoveRoutine; };
        walkers = std::min(walkers, int(std::ranges::count_if(players, isWalking)));
    };
    for (int run = 0; run < Runs; ++run) {
        // Drawn and undrawn runs alternate, so that a slow spell of the machine doesn't hit just
        // one of them.
        measure(drawn, RunFrame);
        measure(undrawn, RunUndrawnFrame);
    }
    const FrameCost posing = MeasurePosing(players, Runs);
    std::printf("a frame %s with %d players (%d still walking): %.0f us, %zu allocations\n", place, count, walkers,
                drawn.seconds * 1e6, drawn.allocations);
    std::printf("  with drawing left out: %.0f us, %.2f times their posing\n", undrawn.seconds * 1e6,
                undrawn.seconds / posing.seconds);
}

void CompareCrowds(benchmark::State& state) {
    for (auto _ : state) {
        DrawnGame game;
        StartAtHome(game, [](RequestContext&) {});
        game.Wait(2);
        CompareCrowd("at home", 20);
        VtSquareMgr::Get()->_ChannelJoin(0, false);
        // The square must be the current field before the next crowd is spawned, since PickTile
        // takes its bounds and walkable tiles from the tile manager at each call.
        game.WaitUntil([] { return ObjectManager::GetCurFieldType() == FieldType::Square; }, 60);
        game.Settle();
        CompareCrowd("in the square", 50);
    }
}
BENCHMARK(CompareCrowds)->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace
