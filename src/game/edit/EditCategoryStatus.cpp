/*
 * Keeps the filter and sort choices for one category. The constructor picks a starting state for
 * the category, SelectType packs the four toggles into bits, and ChooseSortType changes the order.
 * ReverseFlagOf links a sort key to its own flag, so each of the three reversible keys remembers
 * its direction separately.
 */
#include "game/edit/EditCategoryStatus.h"

#include "engine/base/Format.h"

static bool EditCategoryStatus::* ReverseFlagOf(EditSortType key) {
    switch (key) {
        case EditSortType::TOTALCOUNT:
            return &EditCategoryStatus::Sort_AMOUNT_Des;
        case EditSortType::SIZE:
            return &EditCategoryStatus::Sort_SIZE_Des;
        case EditSortType::DECO:
            return &EditCategoryStatus::Sort_DECO_Des;
        default:
            // Keys without a flag can't be reversed: GetRevert gives false for them.
            return nullptr;
    }
}

EditCategoryStatus::EditCategoryStatus(EditSearchType searchType) : SearchType(searchType) {
    switch (searchType) {
        case EditSearchType::TOTAL:
            SortType = EditSortType::SORTINDEX;
            break;
        case EditSearchType::FURNITURE:
            SortType = EditSortType::DECO;
            break;
        case EditSearchType::FOOD:
            SortType = EditSortType::TOTALCOUNT;
            // Leaves only the floor toggle on, so SelectType starts at 16.
            Toggle_INDOOR = Toggle_OUTDOOR = Toggle_WALL = false;
            break;
        case EditSearchType::FARMCRAFT:
            SortType = EditSortType::SIZE;
            // Leaves indoor and outdoor on, so SelectType starts at 2 | 4 = 6.
            Toggle_FLOOR = Toggle_WALL = false;
            break;
        case EditSearchType::NONE:
            break;
    }
}

int32_t EditCategoryStatus::SelectType() const {
    const int32_t bits = (Toggle_INDOOR ? EditSelectType::INDOOR : 0) | (Toggle_OUTDOOR ? EditSelectType::OUTDOOR : 0) |
                         (Toggle_WALL ? EditSelectType::WALL : 0) | (Toggle_FLOOR ? EditSelectType::FLOOR : 0);
    // NONE is 1, a bit outside ALL, so the result is never 0.
    return bits != 0 ? bits : EditSelectType::NONE;
}

bool EditCategoryStatus::GetRevert(EditSortType key) const {
    const auto flag = ReverseFlagOf(key);
    return flag && this->*flag;
}

void EditCategoryStatus::ChooseSortType(EditSortType key) {
    // Must compare before SortType is overwritten. Choosing DECO twice reverses it; going to SIZE
    // and back to DECO keeps it reversed.
    if (const auto flag = ReverseFlagOf(key); flag && key == SortType) this->*flag = !(this->*flag);
    SortType = key;
}

std::string EditCategoryStatus::ToString() const {
    return Format("Toggle_INDOOR:{0}, Toggle_OUTDOOR:{1}, Toggle_FLOOR :{2}, Toggle_WALL:{3}", Toggle_INDOOR,
                  Toggle_OUTDOOR, Toggle_FLOOR, Toggle_WALL);
}
