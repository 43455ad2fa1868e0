// Finds recipes by material, kind or product. Hidden, expired and future recipes are left out.
#pragma once

#include "data/store/KeyIndex.h"
#include "data/store/RowList.h"

struct DBC_CraftingData;
enum class Ref_CraftType : int32_t;

class GameDataRecipes {
public:
    // Returns the recipes that need the given item, or null. Leaves out recipes that only one crafting object offers.
    RowList<DBC_CraftingData> GetCraftItemIDList(int32_t Item_ID) const;
    // Returns the recipes that the crafting object CraftObjItemId offers, or null if CraftType is unknown. Most objects
    // of a CraftType offer the same recipes. An object with the flag PublicCraftObj has its own recipes instead.
    RowList<DBC_CraftingData> GetCraftList(Ref_CraftType CraftType, int32_t CraftObjItemId);
    // Returns a recipe that produces the item, or null. Searches one group of crafting objects, or all groups if
    // ItemGroupId is 0. This can also be a recipe that players
    // learn from a crafted item.
    Row<DBC_CraftingData> InContainItemInCraftingReward(int32_t ItemId, int32_t ItemGroupId) const;
    // Searches the recipe's products for one that teaches players to make ItemId. Returns the product's id, or 0.
    static int32_t IsCraftingResultItem(Row<DBC_CraftingData> recipe, int32_t ItemId);

protected:
    void SetCraftingData();

private:
    using Recipes = std::vector<Row<DBC_CraftingData>>;
    using Kinds = std::map<Ref_CraftType, RowList<DBC_CraftingData>>;
    struct Current {  // a recipe that is neither hidden, expired nor in the future
        Row<DBC_CraftingData> row;
        Ref_CraftType kind;
        bool isUsual;                         // every crafting object of this `kind` offers the recipe
        size_t firstMaterial, materialCount;  // a range in the list of all recipes' materials
    };
    void SetMaterials(const std::vector<const Current*>& recipes, std::span<const int32_t> materials);

    // For each material, the recipes that need it. They are a range in materialRows.
    KeyIndex<int32_t> byMaterial;
    std::vector<const void*> materialRows;
    Kinds usual, ofObjects;  // `ofObjects` has the recipes that only one crafting object offers
};
