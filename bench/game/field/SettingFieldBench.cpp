// Measures how a home's set-up time grows with its objects, and how much memory stays in use after trips to a room.
#include <benchmark/benchmark.h>
#include <malloc.h>

#include "bench/game/field/HomeBench.h"
#include "core/tasks/VtTask.h"
#include "game/field/change/VtFieldChange.h"
#include "game/field/change/VtRequestField.h"
#include "generated/data/DBC_FieldList.h"
#include "generated/net/field.h"
#include "script/ScriptedGame.h"
#include "standin/game/homes/HomeFields.h"
#include "standin/game/player/PlayerState.h"
#include "standin/game/Rules.h"

namespace {

// Both sizes run in games of their own, one after the other. Four times the objects should take
// about four times as long if the set-up grows in proportion, so a ratio under 5 leaves a little
// room. The result is only printed, and a higher ratio does not fail the benchmark.
void CompareSetUp(benchmark::State& state) {
    for (auto _ : state) {
        const double small = SetUpSeconds(500), large = SetUpSeconds(2000);
        std::printf("the set-up of 2,000 objects (%.1f ms) is %.2f times that of 500 (%.1f ms); the aim is under 5\n",
                    large * 1e3, large / small, small * 1e3);
    }
}
BENCHMARK(CompareSetUp)->Iterations(1)->Unit(benchmark::kMillisecond);

void CompareMemoryAfterTrips(benchmark::State& state) {
    for (auto _ : state) {
        ScriptedGame game;
        int32_t attic = 0;
        StartAtHome(game, [&](RequestContext& context) {
            attic = AddField(*context.player.fields, *DBC_FieldList::GetData(11, true)).fieldSeq;
        });
        // Makes one trip and waits until the field change has ended and the game has settled, so
        // that the next request or the heap reading doesn't fall into the middle of it.
        const auto go = [&](Routine request) {
            VtTask::Request(std::move(request));
            game.WaitUntil([] { return !VtFieldChange::IsChanging(); }, 60);
            game.Settle();
        };
        const auto memoryAfter = [&](int trips) {
            while (trips-- > 0) {
                go(VtRequest::_Room_Visit(attic));
                if (!ObjectManager::instance->InRoom()) state.SkipWithError("the room was not entered");
                go(VtRequest::_Room_Leave(0));
            }
            // Large blocks are mapped separately by malloc and are missing from uordblks, so
            // hblkhd is added to get all bytes in use.
            const struct mallinfo2 heap = mallinfo2();
            return double(heap.uordblks + heap.hblkhd);
        };
        // The trips add up: the second call makes 18 more, which gives 20. Starting the comparison
        // after two trips keeps out what the first visits load once. A heap of 100 MB that grows
        // to 102 MB is printed as +2.00 %.
        const double second = memoryAfter(2), twentieth = memoryAfter(18);
        std::printf("after 20 trips to a room the heap (%.1f MB) is %+.2f %% of that after 2; the aim is within 3\n",
                    twentieth / 1e6, (twentieth / second - 1) * 100);
    }
}
BENCHMARK(CompareMemoryAfterTrips)->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace
