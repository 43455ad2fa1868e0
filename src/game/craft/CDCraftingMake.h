// The data of the window in which the player crafts a recipe.
#pragma once

#include "game/craft/CDMakeBase.h"
#include "game/player/SharedContext.h"

// The purpose for which the player crafts an item.
enum class CraftingTarget { None, Request, ZoneOpen, Quest, Upgrade };

namespace VtNetFunction {

// The price of crafting `makeCount` times, without any discount from buffs. 0 if the recipe is null.
int32_t GetCraftingPrice(Row<DBC_CraftingData> recipe, int32_t makeCount);

}  // namespace VtNetFunction

class CDCraftingMake final : public CDMakeBase, public SharedContext<CDCraftingMake> {
    CLASS_TYPE(CDCraftingMake)

public:
    // Shows the purpose of the craft, such as a quest, and how many of the item the player has and needs.
    void SetMainStepContext(int32_t itemId, CraftingTarget target);

private:
    void SetProduct(VtUIWindowMakeBase& window, const CDCraftEntry& entry) override;
    void SetValues(int32_t makeCount) override;
};
