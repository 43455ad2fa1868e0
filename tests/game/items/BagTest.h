// The running game with a bag that the test has filled.
#pragma once

#include "game/GameTest.h"
#include "game/items/CDInventory.h"
#include "game/items/slots/VtUILayoutInventorySlot.h"
#include "game/items/VtUIWindowInventory.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "generated/data/DBC_ItemData.h"
#include "ui/layout/VtUILayoutScrollView.h"
#include "ui/window/VtUIMode.h"

class BagTest : public GameTest {
protected:
    static constexpr int32_t Carrot = 1001, Potato = 1005, AppleTree = 2101, Table = 4002, Chair = 4003, Rug = 4006,
                             StarLamp = 4010, Bread = 4401, Perfume = 6011, HairDye = 6021, ShinyShelf = 100'004'007;

    // Starts the game with only these stacks in the bag.
    void StartWith(const std::map<int32_t, int32_t>& counts) {
        LogIn(Account::Rich);
        auto& stacks = Player().info->stackItemInventory;
        stacks.clear();
        for (const auto& [itemId, count] : counts) {
            stacks[itemId].itemId = itemId;
            stacks[itemId].count = count;
        }
        Start();
    }
    void OpenBag() { Play("tap Room_Hud_Menu/Bag"); }

    static CDUser& Me() { return *CDUser::Mine(); }
    static Row<DBC_ItemData> Item(int32_t itemId) { return DBC_ItemData::GetData(itemId, true); }
    static VtUIWindowInventory& Bag() { return *VtUIMode::WindowInventory(); }
    // The item ids in the bag's slots, with 0 for an empty slot.
    static std::vector<int32_t> Slots() {
        std::vector<int32_t> ids;
        for (const VtUILayout::Item& item : Bag().InventoryLayout->GetLayoutItems())
            if (const auto* data = item->GetDrawData<VtUILayoutInventorySlot::ItemSlotData>())
                ids.push_back(data->ItemId());
        return ids;
    }
    static std::vector<int32_t> Listed() {
        std::vector<int32_t> ids = Slots();
        std::erase(ids, 0);
        return ids;
    }
    // Opens the information of an item's first stack.
    void TapItem(int32_t itemId) {
        const std::vector<int32_t> ids = Slots();
        Play("tap Inventory_main/Slot/Frame[" + std::to_string(std::ranges::find(ids, itemId) - ids.begin() + 1) + "]");
    }
};
