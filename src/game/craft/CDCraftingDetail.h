// The data of the crafting list: the recipes of the workbench in use or, at the reform bench, the furniture that can be
// reformed. CDCraftingDetail also tells whether the workbench can be upgraded.
#pragma once

#include "engine/bind/Context.h"
#include "game/player/SharedContext.h"
#include "generated/enums/Ref_CraftType.h"

class CDCraftingDetailSlot;
class CDReformDetailSlot;

class CDCraftingDetail final : public Context, public SharedContext<CDCraftingDetail> {
    CLASS_TYPE(CDCraftingDetail)

public:
    using Recipes = std::vector<std::shared_ptr<CDCraftingDetailSlot>>;
    using Reforms = std::vector<std::shared_ptr<CDReformDetailSlot>>;

    // Switches to a workbench. If the item id is unknown, the lists don't change.
    void UpdateCraftingDetailList(Ref_CraftType craftType, int32_t craftingItemId);
    // Fills the lists, favourites first. At the reform bench, a message appears if nothing can be reformed.
    void UpdateCraftingDetailList();
    // Updates the reform bench's list: removes furniture that is no longer in the player's bag. Returns whether any was
    // removed.
    bool RemoveLostPieces();
    void SetUpgradeInfo(int32_t itemId);
    // Shows all recipes, or only those that are open and can be made now.
    void UpdateCraftingDetailCollection(bool OpenCraftingOnly);

    OBSERVABLE(std::string, ItemName, "")
    OBSERVABLE(int32_t, ObjectUpgradeLevel, 0)
    OBSERVABLE(bool, IsShowMaxButton, false)
    OBSERVABLE(bool, IsShowUpgradeButton, false)
    OBSERVABLE(bool, IsShowUpgradeConditionButton, false)

    Ref_CraftType CraftingType = Ref_CraftType::Max;  // Max until a workbench is chosen
    int32_t CraftingItemId = 0;
    Recipes CraftingDetailSlotList;  // the recipes that pass the filter
    Reforms ReformDetailSlotList;

private:
    void BuildRecipes();
    void BuildReforms();

    Recipes m_OrignCraftList;
};
