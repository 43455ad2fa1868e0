// An item that a pet hands out, as its windows show it.
#pragma once

#include <cstdint>
#include <vector>

struct PetBuffItem {
    int32_t ItemId = 0, ItemCnt = 0;
    int32_t ItemAddCnt = 0;  // more than one evolution step before
    bool IsNew = false;      // not handed out at that step
};
