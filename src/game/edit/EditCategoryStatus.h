// How the player has filtered and sorted one category of the edit window's list.
#pragma once

#include <cstdint>
#include <string>

enum class EditSearchType : int32_t { NONE = 0, TOTAL = 1, FURNITURE = 2, FOOD = 3, FARMCRAFT = 4 };
enum class EditSortType : int32_t {
    NONE = 0,
    FREE = 1,
    DECO = 2,
    SIZE = 3,
    INOUT = 4,
    FLOORWALL = 5,
    PRICE = 6,
    EATABLECNT = 7,
    TOTALCOUNT = 8,
    SORTINDEX = 9  // keeps the inventory's order
};
// The bits of a location filter. An item passes if it matches any of them.
struct EditSelectType {
    enum : int32_t { NONE = 1, INDOOR = 2, OUTDOOR = 4, WALL = 8, FLOOR = 16, ALL = INDOOR | OUTDOOR | WALL | FLOOR };
};

struct EditCategoryStatus {
    // Sets the category's initial filter and order.
    explicit EditCategoryStatus(EditSearchType searchType);

    int32_t SelectType() const;
    // Whether sorting by a key is reversed, so that the items with the lowest values come first.
    bool GetRevert(EditSortType key) const;
    bool GetRevert() const { return GetRevert(SortType); }
    // Sorts by a key, or reverses the order if the list is already sorted by it.
    void ChooseSortType(EditSortType key);
    std::string ToString() const;

    EditSearchType SearchType;
    EditSortType SortType = EditSortType::NONE;
    bool Toggle_INDOOR = true, Toggle_OUTDOOR = true, Toggle_FLOOR = true, Toggle_WALL = true;
    bool Sort_AMOUNT_Des = false, Sort_SIZE_Des = false, Sort_DECO_Des = false;
};
