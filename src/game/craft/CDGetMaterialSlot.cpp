/*
 * Describes one source of a material, with a constructor for recipes and one for mini-games. Both
 * use IsOpen for the open state, and a null row leaves the default values.
 */
#include "game/craft/CDGetMaterialSlot.h"

#include "game/craft/CDCraftEntry.h"
#include "generated/data/DBC_CraftingData.h"
#include "generated/data/DBC_MinigameData.h"
#include "generated/data/DBC_WorldData.h"

DESCRIBE(CDGetMaterialSlot, Context, OBSERVED(IsOpenGetPlace), OBSERVED(GetPlaceName), OBSERVED(GetPlaceLevel),
         OBSERVED(GetPlaceIconName), OBSERVED(IconAtlasType))

static bool IsOpen(const auto& place) {
    // A place without conditions counts as closed, so the empty list is handled before
    // MeetsConditions is asked.
    return !place.OpenDataIdArray.empty() && CDCraftEntry::MeetsConditions(place.OpenDataIdArray, place.OpenValueArray);
}

CDGetMaterialSlot::CDGetMaterialSlot(Row<DBC_CraftingData> recipe) : dbcCraftingData(recipe) {
    if (!recipe) return;
    SetIsOpenGetPlace(IsOpen(*recipe));
    SetIconAtlasType(recipe->AtlasType);
    SetGetPlaceName(recipe->GetName());
    // The level of a recipe is fixed at 1; only mini-games bring their own.
    SetGetPlaceLevel(1);
    SetGetPlaceIconName(recipe->IconId);
}

CDGetMaterialSlot::CDGetMaterialSlot(Row<DBC_MinigameData> minigame) : dbcMinigameData(minigame) {
    if (!minigame) return;
    SetIsOpenGetPlace(IsOpen(*minigame));
    // The icon belongs to the world, while name and level come from the mini-game. If the world is
    // unknown, only the open state is set.
    const Row<DBC_WorldData> world = DBC_WorldData::GetData(minigame->WorldId, true);
    if (!world) return;
    SetIconAtlasType(world->AtlasType);
    SetGetPlaceName(minigame->GetName());
    SetGetPlaceLevel(minigame->MinigameLevel);
    SetGetPlaceIconName(world->IconId);
}
