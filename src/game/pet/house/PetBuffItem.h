// An item that a pet hands out to its owner, with the details that windows show.
#pragma once

#include <cstdint>
#include <vector>

struct PetBuffItem {
    int32_t ItemId = 0, ItemCnt = 0;
    int32_t ItemAddCnt = 0;  // how much of ItemCnt the pet's next evolution adds; 0 for a new item
    bool IsNew = false;      // whether the pet hands this item out only after its next evolution
};
