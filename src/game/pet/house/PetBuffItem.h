// An item that a pet hands out to its owner, with the details that windows show.
#pragma once

#include <cstdint>
#include <vector>

struct PetBuffItem {
    int32_t ItemId = 0, ItemCnt = 0;
    int32_t ItemAddCnt = 0;  // how many more than at the previous evolution step
    bool IsNew = false;      // the pet didn't hand it out at the previous evolution step
};
