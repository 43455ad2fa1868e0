// Shows a recipe item from the player's bag. To use such a recipe, the player needs no workbench.
#pragma once

#include "data/store/Row.h"
#include "game/player/SharedContext.h"
#include "ui/window/VtUIWindow.h"

class CDInventoryStackItem;
class CDOutGameItemSlot;
class VtUIItemIcon;
struct DBC_CraftingData;
struct DBC_ItemData;

class CDRecipeInfo final : public Context, public SharedContext<CDRecipeInfo> {
    CLASS_TYPE(CDRecipeInfo)

public:
    CDRecipeInfo();
    void SetRecipeInfo(const DBC_ItemData& recipeItem, const DBC_CraftingData& recipe, const DBC_ItemData& product);

    OBSERVABLE(bool, IsShowUseButton, false)  // the player meets the recipe's conditions
    OBSERVABLE(std::string, RecipeName, "")
    OBSERVABLE(std::string, RecipeDsc, "")
    OBSERVABLE(std::string, GetItemName, "")
    std::shared_ptr<CDOutGameItemSlot> GetItemInfo;
};

class VtUIWindowRecipeInfo final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowRecipeInfo)

public:
    // Opens the window for a recipe in the bag, unless the recipe or its product is unknown.
    void ShowRecipeInfo(std::shared_ptr<CDInventoryStackItem> StackItem);

    void OnButton_UseRecipe();
    void OnButton_OpenContents();
    void OnButton_ItemSell();
    void OnButton_ShowItemInfo();
    void OnButton_CloseWindow() { CloseWindow(); }

    // Set by the layout; either may be missing.
    Ref<VtUIItemIcon> m_RecipeIcon, m_GetItemIcon;

private:
    std::shared_ptr<CDInventoryStackItem> m_InventoryItem;
    Row<DBC_CraftingData> dbcCraftingData = nullptr;
};
