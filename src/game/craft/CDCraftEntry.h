// An entry of the crafting list: a recipe (CDCraftingDetailSlot), or furniture that a reform can upgrade
// (CDReformDetailSlot).
#pragma once

#include "data/store/Row.h"
#include "engine/bind/Context.h"

struct DBC_CraftingData;
struct DBC_ItemData;

class CDCraftEntry : public Context {
    CLASS_TYPE(CDCraftEntry)

public:
    static bool IsFavoriteRecipe(const DBC_CraftingData& recipe);
    // Whether the player meets all these conditions.
    static bool MeetsConditions(const List<int32_t>& openDataIds, const List<int32_t>& openValues);

    // The recipe's id, or the id of the item to reform. The crafting list finds its entries by this id.
    virtual int32_t GetListId() const = 0;
    // The item that the entry's slot shows, or null.
    virtual Row<DBC_ItemData> GetItem() const = 0;
    virtual bool IsOpen() const = 0;

    // Updates whether the recipe is unlocked, how many times it can be made, and whether it is a favourite.
    void UpdateCraftingDetailSlotInfo();
    void UpdateMakePossibleCount();

    OBSERVABLE(bool, IsShowCraftingSlot, false)
    OBSERVABLE(int32_t, CraftingMakePossibleCount, 0)
    OBSERVABLE(bool, IsCraftingMakePossible, false)
    OBSERVABLE(bool, IsShowCount, false)
    OBSERVABLE(std::string, CraftingIconName, "")
    OBSERVABLE(bool, IsToggle, false)  // whether the entry is selected
    OBSERVABLE(bool, IsFavorite, false)

    Row<DBC_CraftingData> dbcCraftingData = nullptr;

protected:
    // UpdateIsOpen and CountPossible are called only if dbcCraftingData is set.
    virtual void UpdateIsOpen() = 0;
    virtual int32_t CountPossible() const = 0;
};
