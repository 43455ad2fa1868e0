// The list of the workbench in use: its recipes or, at the reform bench, what can be reformed. Also whether the bench
// can be upgraded. Every rebuild makes new entries.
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

    // Switches to a workbench. An unknown item leaves the lists as they are.
    void UpdateCraftingDetailList(Ref_CraftType craftType, int32_t craftingItemId);
    // Rebuilds the lists, favourites first. If there is nothing to reform, a message box says so and closes the list.
    void UpdateCraftingDetailList();
    // Removes the entries whose furniture the player no longer owns. False if there were none.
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
