// Compares a large bag (1,000 stacks of items) with a small one (50 stacks): how long it takes to open the bag, and to
// scroll it.
#include <benchmark/benchmark.h>

#include "bench/game/Compare.h"
#include "bench/game/DrawnGame.h"
#include "engine/scene/Engine.h"
#include "game/items/CDInventory.h"
#include "game/items/VtUIWindowInventory.h"
#include "game/items/VtUtilItem.h"
#include "game/player/CDUser.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Ref_ItemType.h"
#include "ui/layout/VtUILayoutScrollView.h"
#include "ui/window/VtUIMode.h"

namespace {

// Fills the bag with full stacks of the first ten items of a type.
void FillBag(Ref_ItemType type, int32_t stacks) {
    // Replaces the stacked items in the bag. The number of stacks is split evenly among the ten
    // kinds, so it should be a multiple of ten: 50 stacks become 5 full stacks of each. A type
    // with fewer than ten items gives a smaller bag.
    CDInventory& inventory = *CDUser::Mine()->Inventory;
    inventory.StackItemList.Clear();
    int32_t kinds = 0;
    for (Row<DBC_ItemData> item : DBC_ItemData::GetAll())
        if (item->ItemType == type && kinds++ < 10)
            CDInventory::AddCDInventoryItem(item->ItemId, stacks / 10 * VtUtil::GetItemMaxStack(item), eItemState::None,
                                            inventory.StackItemList);
    inventory.SetSlotCountInfo(inventory.StackItemList, 0);
}

void CompareBags(benchmark::State& state, Ref_ItemType type) {
    DrawnGame game;
    game.LogIn(Account::Rich);
    game.Launch();
    game.RunToFirstInput();
    VtUIWindowInventory& bag = *VtUIMode::WindowInventory();
    // Closes the bag and lets the game settle before the items change, so each measurement opens a
    // closed bag and neither the closing nor the filling is timed.
    const auto open = [&](int32_t stacks) {
        VtUIMode::End(eVtUIMode::Inventory);
        game.Settle();
        FillBag(type, stacks);
        // Measures the time until the slots appear.
        return Seconds([&] {
            bag.OpenInventory();
            // At least one frame runs before the slots are checked, as the layout is filled over
            // the frames after the call.
            do Engine::Frame(ScriptedGame::FrameSeconds);
            while (bag.InventoryLayout->GetLayoutItems().empty());
        });
    };
    const auto scroll = [&](int32_t stacks) {
        open(stacks);
        game.Settle();
        // Skipping two rows to reach index 12 means six slots in a row. The item is looked up
        // before the clock starts, so only the scroll and the one frame after it are timed.
        const VtUILayoutItem* thirdRow = bag.InventoryLayout->GetLayoutItems()[12].get();
        return Seconds([&] {
            bag.InventoryLayout->FocusLayoutRect(thirdRow, eVtLayoutAlign::Top, 0);
            Engine::Frame(ScriptedGame::FrameSeconds);
        });
    };
    for (auto _ : state) {
        // The large bag has twenty times the stacks. Work done for each stack would push the ratio
        // towards 20, while work done only for visible slots keeps it near 1.
        Compare("opening 1000 stacks", "50", 3, [&] { return open(1000); }, [&] { return open(50); });
        Compare(
            "scrolling two rows of 1000 stacks", "50", 1.1, [&] { return scroll(1000); }, [&] { return scroll(50); });
    }
    game.Close();
}
BENCHMARK_CAPTURE(CompareBags, Materials, Ref_ItemType::MATERIALITEM)->Iterations(1)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(CompareBags, Furniture, Ref_ItemType::PLACEITEM)->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace
