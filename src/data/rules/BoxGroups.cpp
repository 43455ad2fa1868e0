/*
 * Turns the parallel columns of a box row into lists of entries. Random groups and choices both go
 * through Join, which matches the columns by index and fills gaps with defaults.
 */
#include "data/rules/BoxGroups.h"

#include <set>

#include "generated/data/DBC_BoxData.h"
#include "generated/enums/Type_BoxItemType.h"

namespace {

using Column = List<int32_t>;

// The ids decide the length. For example, ids {5, 6} with counts {3} give three of item 5 and one
// of item 6.
std::vector<BoxEntry> Join(const Column& ids, const Column& counts, const Column& rates, const Column& countRates) {
    std::vector<BoxEntry> entries;
    for (size_t i = 0; i < ids.size(); ++i) {
        const auto read = [i](const Column& column, int32_t missing) {
            return i < column.size() ? column[i] : missing;
        };
        entries.push_back({ids[i], read(counts, 1), read(rates, 0), read(countRates, 0)});
    }
    return entries;
}

}  // namespace

bool IsSelectBox(const DBC_BoxData& box) { return box.BoxType == int32_t(Type_BoxItemType::SELECT); }

std::vector<BoxGroup> GetRandomGroups(const DBC_BoxData& box) {
// Each group has its own columns, so the macro pastes the group's number into their names.
#define GROUP(N)                                                                                           \
    BoxGroup {                                                                                             \
        N, Join(box.RanRew##N##ItemIdListArray, box.RanRew##N##CntListArray, box.RanRew##N##RateListArray, \
                box.RanRew##N##CntRateListArray)                                                           \
    }
    std::vector groups{GROUP(1), GROUP(2), GROUP(3), GROUP(4), GROUP(5), GROUP(6), GROUP(7)};
#undef GROUP
    // The remaining groups keep their numbers. If only group 2 is empty, group 3 moves to index 1,
    // so use `number` and not the index to identify a group.
    std::erase_if(groups, [](const BoxGroup& group) { return group.entries.empty(); });
    return groups;
}

std::vector<BoxEntry> GetChoices(const DBC_BoxData& box) {
    // Choices have no rate columns, so both rates become 0.
    return Join(box.SelRewItemIdListArray, box.SelRewCntListArray, {}, {});
}

int32_t GetChoiceCount(const DBC_BoxData& box) {
    // The set drops repeated ids. With the items {7, 7, 8} and a SelRewItemCnt of 3, the player
    // may choose only 2.
    const std::set<int32_t> different(box.SelRewItemIdListArray.begin(), box.SelRewItemIdListArray.end());
    return std::min(box.SelRewItemCnt, int32_t(different.size()));
}
