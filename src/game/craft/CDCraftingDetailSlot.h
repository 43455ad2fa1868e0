// One recipe, and what the player can do with it.
#pragma once

#include "game/craft/CDCraftEntry.h"

// The open state is cached in an observable value, so reading it through IsOpen doesn't check the
// conditions again.
class CDCraftingDetailSlot final : public CDCraftEntry {
    CLASS_TYPE(CDCraftingDetailSlot)

public:
    // The base class is complete when this body runs, so virtual calls made during filling reach
    // the overrides below.
    explicit CDCraftingDetailSlot(Row<DBC_CraftingData> recipe = nullptr) { SetCraftingDetailSlot(recipe); }
    void SetCraftingDetailSlot(Row<DBC_CraftingData> recipe);

    int32_t GetListId() const override;
    Row<DBC_ItemData> GetItem() const override;
    bool IsOpen() const override { return IsOpenCrafting(); }

    OBSERVABLE(bool, IsOpenCrafting, false)

private:
    void UpdateIsOpen() override;
    int32_t CountPossible() const override;
};
