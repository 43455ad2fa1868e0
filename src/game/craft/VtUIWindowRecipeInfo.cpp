/*
 * Shows a recipe item from the bag together with its product, and leads on to crafting, selling or
 * the product's details. ShowRecipeInfo looks up the rows, keeps the stack and the recipe for the
 * buttons, and fills the shared CDRecipeInfo context before the window opens. The buttons work
 * from what was kept there, so they act on the recipe shown last.
 */
#include "game/craft/VtUIWindowRecipeInfo.h"

#include "data/rules/CraftMath.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "game/craft/CDCraftingDetailSlot.h"
#include "game/craft/VtUILayoutCraftEntrySlot.h"
#include "game/craft/VtUIWindowCraftingMake.h"
#include "game/field/objects/ObjectManager.h"
#include "game/hud/VtUIWindowOpenCondition.h"
#include "game/items/CDInventoryItem.h"
#include "game/items/slots/CDOutGameItemSlot.h"
#include "game/items/slots/ItemTexts.h"
#include "game/items/slots/VtUIItemIcon.h"
#include "game/items/VtUIWindowItemInfo.h"
#include "game/items/VtUIWindowPopupItemSell.h"
#include "game/items/VtUtilItem.h"
#include "generated/data/DBC_CraftingData.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Ref_OpenTooltipType.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(CDRecipeInfo, Context, OBSERVED(IsShowUseButton), OBSERVED(RecipeName), OBSERVED(RecipeDsc),
         OBSERVED(GetItemName), FIELD(GetItemInfo))
DESCRIBE(VtUIWindowRecipeInfo, VtUIWindow, FIELD(m_RecipeIcon), FIELD(m_GetItemIcon))
HANDLERS(VtUIWindowRecipeInfo, HANDLER(OnButton_UseRecipe), HANDLER(OnButton_OpenContents), HANDLER(OnButton_ItemSell),
         HANDLER(OnButton_ShowItemInfo), HANDLER(OnButton_CloseWindow))

CDRecipeInfo::CDRecipeInfo() : GetItemInfo(std::make_shared<CDOutGameItemSlot>()) {}

// The use button's state is worked out here only, so conditions met while the window is open don't
// count until ShowRecipeInfo runs again.
void CDRecipeInfo::SetRecipeInfo(const DBC_ItemData& recipeItem, const DBC_CraftingData& recipe,
                                 const DBC_ItemData& product) {
    GetItemInfo->InitItemSlot(&product, 1);
    SetIsShowUseButton(CDCraftEntry::MeetsConditions(recipe.OpenDataIdArray, recipe.OpenValueArray));
    SetRecipeName(recipeItem.GetName());
    SetRecipeDsc(ItemTexts::GetDescription(recipeItem));
    SetGetItemName(product.GetName());
}

// Follows the stack to its item, the item's UseAloneValue to the recipe, and the recipe to its
// product. Only the product is tested, so GetCraftingGetItemData must return null for a null
// recipe. The members change after that test, so a failed call leaves the previous recipe in
// place.
void VtUIWindowRecipeInfo::ShowRecipeInfo(std::shared_ptr<CDInventoryStackItem> StackItem) {
    const Row<DBC_ItemData> item = StackItem ? StackItem->ItemData() : nullptr;
    const Row<DBC_CraftingData> recipe = item ? DBC_CraftingData::GetData(item->UseAloneValue, true) : nullptr;
    const Row<DBC_ItemData> product = VtUtil::GetCraftingGetItemData(recipe);
    if (!product) return;
    m_InventoryItem = std::move(StackItem);
    dbcCraftingData = recipe;
    if (m_RecipeIcon) m_RecipeIcon->SetItem(item, 0, 0, nullptr);
    if (m_GetItemIcon) m_GetItemIcon->SetItem(product, 0, 0, nullptr);
    CDRecipeInfo::Get()->SetRecipeInfo(*item, *recipe, *product);
    SetContext(CDRecipeInfo::Get());
    ShowWindow();
}

// Refused with a message while the current field is a Room. The make window works with entries,
// not table rows, so the recipe is wrapped in a new slot.
void VtUIWindowRecipeInfo::OnButton_UseRecipe() {
    if (ObjectManager::GetCurFieldType() == FieldType::Room)
        VtString::MsgBox(Ref_MessageBox::BuyRoom_UseItem_Failed);
    else if (VtUIWindowCraftingMake* make = VtUIMode::WindowCraftingMake())
        make->SetRecipeCraftingMakeWindow(std::make_shared<CDCraftingDetailSlot>(dbcCraftingData));
}

// Lists the same conditions that SetRecipeInfo tested for the use button, so the player can see
// what the recipe asks for.
void VtUIWindowRecipeInfo::OnButton_OpenContents() {
    if (dbcCraftingData)
        ShowOpenConditions(GetNode(), dbcCraftingData->OpenDataIdArray, dbcCraftingData->OpenValueArray,
                           Ref_OpenTooltipType::OPENCONDITION, OpenConditionPosition::Center);
}

// The popup receives just an item ID and a count, so the stack itself is handed to the item info
// window first. If any of the three is missing, nothing opens and this window stays.
void VtUIWindowRecipeInfo::OnButton_ItemSell() {
    VtUIWindowItemInfo* info = VtUIMode::WindowItemInfo();
    VtUIWindowPopupItemSell* popup = VtUIMode::WindowItemSell();
    if (!m_InventoryItem || !info || !popup) return;
    info->SetCurrentStackItem(m_InventoryItem);
    popup->ShowItemSellWindow(m_InventoryItem->Item_ID, m_InventoryItem->Item_Count());
    CloseWindow();  // the sale may use up the stack
}

// Passes only the product's ID, because the player may not own one yet and there is no stack to
// show.
void VtUIWindowRecipeInfo::OnButton_ShowItemInfo() {
    if (VtUIWindowItemInfo* info = dbcCraftingData ? VtUIMode::WindowItemInfo().Get() : nullptr)
        info->SetShowItemInfo({.Item_ID = ProductOf(*dbcCraftingData)});
}
