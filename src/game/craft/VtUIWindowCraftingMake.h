// Shows a recipe, lets the player choose how many times to make it, and starts the craft. In a chain of crafts
// (VtCraftingStepMgr), it also shows the products of the previous and the next craft.
#pragma once

#include "game/craft/VtUIWindowMakeBase.h"

class CDCraftingDetailSlot;
class VtUIItemIcon;

class VtUIWindowCraftingMake final : public VtUIWindowMakeBase {
    CLASS_TYPE(VtUIWindowCraftingMake)

public:
    // The workbench may be null. For a recipe that is out of season, a message appears instead of the window.
    void SetCraftingMakeWindow(std::shared_ptr<CDCraftingDetailSlot> detailInfo,
                               std::shared_ptr<CDFieldObject> workbench, MakeWindowOptions options = {});
    void SetRecipeCraftingMakeWindow(std::shared_ptr<CDCraftingDetailSlot> detailInfo);
    bool CheckLimitCount() const override;

    void OnButton_MakeItem() override;
    void OnButton_MoveOrignCrafting();
    void OnButton_MoveCurrentCrafting();

    // Set by the layout; either may be missing. In a chain of crafts, they show the previous and the next product.
    Ref<VtUIItemIcon> m_OrignItemSlotInfo, m_CurrentTargetItemSlotInfo;

private:
    eVtUIMode GetMode() const override;
    std::shared_ptr<CDMakeBase> GetData() const override;
    int32_t GetAddCraftCount() const override;
    int32_t GetMakePossibleCount() const override;

    bool CheckSpace() const;
    void MakeItem() const;
    int64_t GetMaxGradeCraftingObjectUniqueKey() const;
};
