// The window in which the player reforms furniture. It shows the price and the new decoration points. The player opens
// it from the crafting list or from VtUIWindowGuildReformSelect.
#pragma once

#include "game/craft/VtUIWindowMakeBase.h"

class CDReformDetailSlot;

class VtUIWindowReformMake final : public VtUIWindowMakeBase {
    CLASS_TYPE(VtUIWindowReformMake)

public:
    // The workbench may be null.
    void SetCraftingMakeWindow(std::shared_ptr<CDReformDetailSlot> detailInfo, std::shared_ptr<CDFieldObject> workbench,
                               MakeWindowOptions options = {});
    // Opens the window from a recipe in the bag, without a workbench.
    void SetRecipeCraftingMakeWindow(std::shared_ptr<CDReformDetailSlot> detailInfo);
    bool CheckLimitCount() const override;

    void OnShowBefore() override;

    void OnButton_MakeItem() override;
    void OnButton_BackToCraftingSelect() override;

private:
    eVtUIMode GetMode() const override;
    std::shared_ptr<CDMakeBase> GetData() const override;
    VtUIWindowCraftingDetail* GetList() const override;
    Row<DBC_ItemData> GetWorkbenchItem() const override;
};
