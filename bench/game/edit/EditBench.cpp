// Measures the home's edit mode: how long it takes to move an object, and to find the changes that must be saved.
#include <benchmark/benchmark.h>

#include "bench/game/field/HomeBench.h"
#include "game/edit/CDEditMode.h"
#include "game/edit/CDEditModeField.h"
#include "game/edit/VtUIRoomEditHandler.h"
#include "game/field/grid/VtFieldTileMgr.h"
#include "game/field/model/CDFieldObject.h"
#include "game/field/objects/VtPlacementObject.h"
#include "generated/enums/eVtUIMode.h"
#include "ui/window/VtUIMode.h"

namespace {

// Lifts, moves and puts down an object, and sorts the depths after each of these steps. The function isn't inlined, so
// that profiles show it.
[[gnu::noinline]] void Step(VtPlacementObject& object, TileCoord tile) {
    object.EditModeOn();
    VtFieldDepthChecker::UpdateSettingDepth();
    object.GetNode().SetPosition(VtFieldTileMgr::Get()->GetWorldPosByTileCoord(tile, eVtFieldZValue::Object));
    object.SetMyCoordByPosition();
    VtFieldDepthChecker::UpdateSettingDepth();
    VtUIRoomEditHandler::Confirm();
    VtFieldDepthChecker::UpdateSettingDepth();
}

// Returns the seconds it takes to move an object to another tile, in the fastest of some runs.
double StepSeconds(benchmark::State& state, int32_t count) {
    ScriptedGame game;
    StartAtHome(game, [count](RequestContext& context) { Furnish(context, count); });
    VtUIMode::Begin(eVtUIMode::RoomEdit, VtUIMode::useWindowTask);
    game.Settle();
    VtPlacementObject& object = *ObjectManager::instance->furnitures().front();
    double best = std::numeric_limits<double>::max();
    for (int run = 0; run < 21; ++run) {
        const TileCoord tile{20 + run % 2, 22};  // directly behind the last row of furniture
        best = std::min(best, Seconds([&] { Step(object, tile); }));
        if (object.contextData->GetBaseTileCoord() != tile) state.SkipWithError("the object was not put down");
        game.Wait(0.2);
    }
    double sort = std::numeric_limits<double>::max();
    for (int run = 0; run < 21; ++run)
        sort = std::min(sort, Seconds([] { VtFieldDepthChecker::SettingDepth(VtFieldDepthChecker::Field, {}, true); }));
    std::printf("one depth sort of %d objects, which putting down needs, takes %.2f ms\n", count, sort * 1e3);
    return best;
}

void CompareEditStep(benchmark::State& state) {
    for (auto _ : state) {
        const double setUp = SetUpSeconds(500), step = StepSeconds(state, 500);
        std::printf(
            "an edit step among 500 objects (%.2f ms) is 1/%.1f of their set-up (%.1f ms); the aim is under 1/40\n",
            step * 1e3, setUp / step, setUp * 1e3);
    }
}
BENCHMARK(CompareEditStep)->Iterations(1)->Unit(benchmark::kMillisecond);

// Returns how many seconds it takes to find the unsaved changes. Of every sixteen objects, four have been flipped, four
// put away, and four replaced by new objects of the same kind.
double DiffSeconds(int32_t count) {
    ScriptedGame game;
    StartAtHome(game, [count](RequestContext& context) { Furnish(context, count); });
    CDEditMode::Get()->Init(*CDUser::Mine(), CDEditMode::eKind::FieldEdit);
    CDEditModeField& field = *CDEditMode::Get()->EditField;
    for (int32_t i = 0; const CDField::FieldObject& object : field.FieldObjectList()) {
        const int32_t fate = i++ / 4 % 4;
        if (fate == 0) object->isFlip = !object->isFlip;
        if (fate == 1 || fate == 2) field.RemoveFieldObject(object.get());
        if (fate == 2) field.AddFieldObject(object->Item_ID(), 0, false, 20, 20);
    }
    double best = std::numeric_limits<double>::max();
    for (int run = 0; run < 21; ++run)
        best = std::min(best, Seconds([&] { benchmark::DoNotOptimize(field.GetEditMode_ModifiedInfo()); }));
    return best;
}

void CompareDiff(benchmark::State& state) {
    for (auto _ : state) {
        const double small = DiffSeconds(500), large = DiffSeconds(2000);
        std::printf("the diff of 2,000 objects (%.2f ms) is %.2f times that of 500 (%.2f ms); the aim is under 5\n",
                    large * 1e3, large / small, small * 1e3);
    }
}
BENCHMARK(CompareDiff)->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace
