// Indexes of recipes by material, by kind and by result. They include only recipes that are shown and on offer when the
// indexes are built, sorted by SortIndex, then by CraftId.
#pragma once

#include "data/store/KeyIndex.h"
#include "data/store/RowList.h"

struct DBC_CraftingData;
enum class Ref_CraftType : int32_t;

class GameDataRecipes {
public:
    // The recipes that need an item, or null. Recipes that only one public crafting object offers are left out.
    RowList<DBC_CraftingData> GetCraftItemIDList(int32_t Item_ID) const;
    // The unexpired recipes of a CraftType, or null if the type is unknown. If the crafting object's item has
    // PublicCraftObj, returns that object's own recipes instead.
    RowList<DBC_CraftingData> GetCraftList(Ref_CraftType CraftType, int32_t CraftObjItemId);
    // The recipe that produces an item, or null. If a result teaches another recipe, that recipe's results count, too.
    // With an ItemGroupId, only the recipes for that group's crafting objects are searched.
    Row<DBC_CraftingData> InContainItemInCraftingReward(int32_t ItemId, int32_t ItemGroupId) const;
    // Among a recipe's results, the first that teaches how to make the item; 0 if none does.
    static int32_t IsCraftingResultItem(Row<DBC_CraftingData> recipe, int32_t ItemId);

protected:
    void SetCraftingData();

private:
    using Recipes = std::vector<Row<DBC_CraftingData>>;
    using Kinds = std::map<Ref_CraftType, RowList<DBC_CraftingData>>;
    struct Current {  // a recipe on offer at the time when the indexes are built
        Row<DBC_CraftingData> row;
        Ref_CraftType kind;
        bool isUsual;                         // offered by every crafting object of its kind
        size_t firstMaterial, materialCount;  // a range in the list of all recipes' materials
    };
    void SetMaterials(const std::vector<const Current*>& recipes, std::span<const int32_t> materials);

    // The recipes that need each material: thousands of short lists, which share one array.
    KeyIndex<int32_t> byMaterial;
    std::vector<const void*> materialRows;
    Kinds usual, ofObjects;  // recipes that all objects of a kind offer, and those that a single object offers
};
