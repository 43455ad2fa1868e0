/*
 * Works out the values that an entry's slot shows. UpdateCraftingDetailSlotInfo calls the derived
 * class's UpdateIsOpen and CountPossible, and puts the count and the flags that follow from it
 * into observed fields.
 */
#include "game/craft/CDCraftEntry.h"

#include "game/player/CDUser.h"
#include "generated/data/DBC_CraftingData.h"
#include "net/VtNetworkEtcData.h"

DESCRIBE(CDCraftEntry, Context, OBSERVED(IsShowCraftingSlot), OBSERVED(CraftingMakePossibleCount),
         OBSERVED(IsCraftingMakePossible), OBSERVED(IsShowCount), OBSERVED(CraftingIconName), OBSERVED(IsToggle),
         OBSERVED(IsFavorite))

bool CDCraftEntry::IsFavoriteRecipe(const DBC_CraftingData& recipe) {
    return VtNetworkEtcData::HasLoadedValue(eEtcDataType::FavoriteCraft, std::to_string(recipe.CraftId));
}

bool CDCraftEntry::MeetsConditions(const List<int32_t>& openDataIds, const List<int32_t>& openValues) {
    const CDUser* me = CDUser::Mine();
    // The shorter list sets the limit. Empty lists count as met, even without a user.
    for (size_t i = 0; i < std::min(openDataIds.size(), openValues.size()); ++i)
        if (!me || !me->IsOpenCondition(openDataIds[i], openValues[i])) return false;
    return true;
}

void CDCraftEntry::UpdateCraftingDetailSlotInfo() {
    if (!dbcCraftingData) return;
    UpdateIsOpen();
    UpdateMakePossibleCount();
    // Reads the flag that UpdateMakePossibleCount has just set, so the order matters.
    SetIsShowCount(IsCraftingMakePossible());
    SetIsFavorite(IsFavoriteRecipe(*dbcCraftingData));
}

void CDCraftEntry::UpdateMakePossibleCount() {
    SetCraftingMakePossibleCount(dbcCraftingData ? CountPossible() : 0);
    SetIsCraftingMakePossible(CraftingMakePossibleCount() > 0);
}
