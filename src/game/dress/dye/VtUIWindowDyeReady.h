// Asks whether to dye an item. Shows the item as it is, and a copy that takes on each of the dye's colours in turn.
#pragma once

#include "game/dress/dye/DyeColorCycle.h"
#include "game/dress/dye/VtRequestDye.h"
#include "ui/window/VtUIWindow.h"

class CDInventoryStackItem;
class CDInventoryUniqItem;
class VtUIBaseItemSlotInfo;
class VtUICustomColorInfo;

class VtUIWindowDyeReady final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowDyeReady)

public:
    // Opens the window. Does nothing without a dye, or if the inventory doesn't hold the target.
    void OpenDyeReadyUI(const std::shared_ptr<CDInventoryStackItem>& DyeItem,
                        const std::shared_ptr<CDInventoryUniqItem>& DyeTargetItem, bool isColorA);

    void OnAwakeUI() override;
    void OnUpdateUI() override;

    void OnClickDye();

    // Set by the layout.
    Ref<VtUIBaseItemSlotInfo> TargetItem;
    Ref<VtUIBaseItemSlotInfo> NewItem;  // the dyed copy, in the colours ReadyColorA and ReadyColorB of CDDye
    Ref<VtUICustomColorInfo> TargetCustomColor, NewCustomColor;
    float ChangeTime = 1;  // seconds from one colour to the next

private:
    void ShowColor(int32_t colorId);

    int32_t DrawColor(const DBC_ItemData& dye) const;

    VtRequest::Dyeing dyeing;
    int32_t presentColorId = 0;
    DyeColorCycle colors;
};
