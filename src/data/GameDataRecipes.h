// Recipes by what they need, by kind and by what they yield. Only those count that are shown and whose time has come
// when the index is made. They stand by SortIndex, then by CraftId.
#pragma once

#include "data/KeyIndex.h"
#include "data/RowList.h"

struct DBC_CraftingData;
enum class Ref_CraftType : int32_t;

class GameDataRecipes {
public:
    // The recipes that need an item, of those that item panels show; or none.
    RowList<DBC_CraftingData> GetCraftItemIDList(int32_t Item_ID) const;
    // What a crafting object offers whose time hasn't passed: a public one the recipes that name it, any other the
    // usual ones of the kind. None only for a kind that doesn't exist.
    RowList<DBC_CraftingData> GetCraftList(Ref_CraftType CraftType, int32_t CraftObjItemId);
    // The recipe through which an item can be had, or none. Some yield an item that teaches a recipe; these are
    // followed. With a group, only the crafting objects of that group count.
    Row<DBC_CraftingData> InContainItemInCraftingReward(int32_t ItemId, int32_t ItemGroupId) const;
    // The first thing that a recipe yields and that teaches how to make the item; or 0.
    static int32_t IsCraftingResultItem(Row<DBC_CraftingData> recipe, int32_t ItemId);

protected:
    void SetCraftingData();

private:
    using Recipes = std::vector<Row<DBC_CraftingData>>;
    using Kinds = std::map<Ref_CraftType, RowList<DBC_CraftingData>>;
    struct Current {
        Row<DBC_CraftingData> row;
        Ref_CraftType kind;
        bool isUsual;
        size_t firstMaterial, materialCount;  // in the list of all
    };
    void SetMaterials(const std::vector<const Current*>& recipes, std::span<const int32_t> materials);

    // Thousands of short lists, made while the player waits: all lie in one piece.
    KeyIndex<int32_t> byMaterial;
    std::vector<const void*> materialRows;
    Kinds usual, ofObjects;  // offered by every crafting object of the kind; only by the public one that they name
};
