/*
 * Turns a box's table row into one flat list, treating a choice box as a single group 1.
 */
#include "game/items/boxes/TreasureItemData.h"

#include "data/rules/BoxGroups.h"

std::vector<TreasureItemData> TreasureItemData::ListOf(const DBC_BoxData& box) {
    std::vector<TreasureItemData> list;
    for (const BoxGroup& group : IsSelectBox(box) ? std::vector{BoxGroup{1, GetChoices(box)}} : GetRandomGroups(box)) {
        int64_t sum = 0;
        for (const BoxEntry& entry : group.entries) sum += entry.rate;
        for (const BoxEntry& entry : group.entries) {
            // Rates of 1 and 3 in a group give 25 and 75 percent. A sum of 0 gives 0 instead of a
            // division by zero.
            const float percent = sum >= 1 ? float(entry.rate) / float(sum) * 100 : 0;
            list.push_back({entry.itemId, entry.count, entry.countRate, percent, ItemGroup(group.number)});
        }
    }
    return list;
}
