// Shows the bag's used slots in the HUD, and warns in the main menu when the bag is nearly full.
#pragma once

#include "game/hud/CDHudValue.h"
#include "generated/enums/Type_EnoughInventory.h"

class CDHudInventoryGageInfo final : public CDHudValue {
    CLASS_TYPE(CDHudInventoryGageInfo)

public:
    void SettingBegin() override;
    // Shows or hides the main menu's warning that the bag is nearly full. Checks the bag itself, not DisplayValue.
    void SetInventoryTooltipSubState();
    std::string ToString() const override;

    OBSERVABLE(int32_t, CurrentInventorySlotCount, 0)
    OBSERVABLE(int32_t, CurrentInventorySlotPercent, 0)  // 0 for a bag without slots
    OBSERVABLE(Type_EnoughInventory, EnoughtInventoryType, Type_EnoughInventory::EnoughInventory)
    OBSERVABLE(Text, InventoryToolTipText, "")
    int32_t RemainInventorySlotCount = 0;

private:
    void SettingInfo() override;

    bool IsActionSubState = true;  // if true, the next SettingInfo also updates the main menu's warning
};
