// The chain of crafts that leads to a product. Step 0 makes the product. Each further step makes a material for the
// previous step.
#pragma once

#include "game/craft/CDCraftingMake.h"

class CDCraftingDetailSlot;
class CDFieldObject;

struct VtCraftingStepInfo {
    std::shared_ptr<CDCraftingDetailSlot> CraftingTarget;
    std::weak_ptr<CDFieldObject> CraftingObject;
    bool IsRecipeCrafting = false;
    int32_t ItemId = 0;        // the product
    int32_t RequireCount = 0;  // the step is done when CurrentCount reaches this number
};

class VtCraftingStepMgr : public SharedContext<VtCraftingStepMgr> {
public:
    // Call SettingStep when a recipe has been opened. If the current step needs the recipe's product, the recipe
    // becomes the next step. Otherwise, the recipe begins a new chain.
    void SettingStep(std::shared_ptr<CDCraftingDetailSlot> slot, const std::shared_ptr<CDFieldObject>& workbench,
                     bool IsCheckSettingTarget, bool IsRecipeCrafting);
    void MoveStep(bool IsForward);
    // Goes back to the nearest unfinished step. If all steps are done, closes the crafting windows.
    void CheckStepAfterCrafting();
    void ClearStep();

    bool IsSettingTarget() const { return target != CraftingTarget::None; }
    bool IsQuestStep() const { return target == CraftingTarget::Quest; }

private:
    // Replaces all steps with this one.
    void SetMainStep(VtCraftingStepInfo step, bool IsCheckSettingTarget);
    void AddStep(VtCraftingStepInfo step);
    // Drops the steps after the current one.
    void RemoveStep() { steps.resize(m_CurrentStepIdx + 1); }
    // Whether the current step uses up this item.
    bool IsContainRequireItem(int32_t itemId) const;
    // How many of an item are used up each time the step's recipe is crafted.
    static int32_t GetCraftingCountPerUnit(const VtCraftingStepInfo& step, int32_t itemId);
    // How many of an item the player must own to finish the current step.
    int32_t GetRequireCount(int32_t itemId) const;
    int32_t CurrentCount(size_t index) const;
    bool IsDone(size_t index) const { return CurrentCount(index) >= steps[index].RequireCount; }
    void ShowStep(size_t index);
    void SetContextByCurrentStepIdx() const;

    std::vector<VtCraftingStepInfo> steps;
    size_t m_CurrentStepIdx = 0;
    CraftingTarget target = CraftingTarget::None;
};
