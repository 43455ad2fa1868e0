/*
 * Fills a recipe slot and gives the recipe's answers to the virtual methods of CDCraftEntry: list
 * id, product, open state and possible count. SetCraftingDetailSlot stores the recipe before
 * anything else, since the other methods read it from dbcCraftingData.
 */
#include "game/craft/CDCraftingDetailSlot.h"

#include "game/items/VtUtilItem.h"
#include "game/player/CDUser.h"
#include "generated/data/DBC_CraftingData.h"

DESCRIBE(CDCraftingDetailSlot, CDCraftEntry, OBSERVED(IsOpenCrafting))

void CDCraftingDetailSlot::SetCraftingDetailSlot(Row<DBC_CraftingData> recipe) {
    dbcCraftingData = recipe;
    // A null recipe hides the slot and leaves its other values unchanged.
    SetIsShowCraftingSlot(bool(recipe));
    if (!recipe) return;
    SetCraftingIconName(recipe->IconId);
    UpdateCraftingDetailSlotInfo();
    SetIsToggle(false);
}

int32_t CDCraftingDetailSlot::GetListId() const { return dbcCraftingData ? dbcCraftingData->CraftId : 0; }

Row<DBC_ItemData> CDCraftingDetailSlot::GetItem() const { return VtUtil::GetCraftingGetItemData(dbcCraftingData); }

// Needs a recipe; a null one is only accepted by the methods that check for it.
void CDCraftingDetailSlot::UpdateIsOpen() {
    SetIsOpenCrafting(MeetsConditions(dbcCraftingData->OpenDataIdArray, dbcCraftingData->OpenValueArray));
}

int32_t CDCraftingDetailSlot::CountPossible() const {
    const DBC_CraftingData& recipe = *dbcCraftingData;
    const CDUser* me = CDUser::Mine();
    return me ? me->GetMakePossibleCount(recipe.GetItemIdArray, recipe.GetItemValueArray, recipe.ReqItemIdArray,
                                         recipe.ReqItemValueArray)
              : 0;
}
