// One entry of a treasure box's contents, as shown in the box windows.
#pragma once

#include <cstdint>
#include <vector>

struct DBC_BoxData;

struct TreasureItemData {
    enum class ItemGroup : int32_t { GROUP1 = 1, GROUP2, GROUP3, GROUP4, GROUP5, GROUP6, GROUP7 };

    // All entries of a box, in the table's order. The rates are 0 if the player chooses from the box.
    static std::vector<TreasureItemData> ListOf(const DBC_BoxData& box);

    int32_t ItemId = 0, ItemCount = 0;
    int32_t ItemRate = 0;    // the treasure box window sorts by this
    float ItemRealRate = 0;  // the chance within its group, in percent
    ItemGroup itemGroup = ItemGroup::GROUP1;
};
