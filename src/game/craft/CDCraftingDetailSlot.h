// One recipe in a list.
#pragma once

#include "data/Row.h"
#include "engine/bind/Context.h"

struct DBC_CraftingData;

class CDCraftingDetailSlot final : public Context {
    CLASS_TYPE(CDCraftingDetailSlot)

public:
    explicit CDCraftingDetailSlot(Row<DBC_CraftingData> recipe = nullptr) : dbcCraftingData(recipe) {}

    Row<DBC_CraftingData> dbcCraftingData;
};
