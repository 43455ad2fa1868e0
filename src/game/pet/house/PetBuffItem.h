// An item that a pet hands out to its owner, with the details that windows show.
#pragma once

#include <cstdint>
#include <vector>

struct PetBuffItem {
    int32_t ItemId = 0, ItemCnt = 0;
    int32_t ItemAddCnt = 0;  // by how much the pet's next evolution raises the count; 0 if IsNew
    bool IsNew = false;      // the pet's next evolution adds this item
};
