// Shows a dyed item with its new colour, lets the player wear and share it, and leads back to the dye screen.
#pragma once

#include "ui/window/VtUIWindow.h"

class CDInventoryUniqItem;
class Toggle;
class VtObjectHandler;
class VtUIBaseItemSlotInfo;
class VtUICustomColorInfo;

class VtUIWindowDyeResult final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowDyeResult)

public:
    // Opens the window. `Item` is the inventory's record, which already has the new colour.
    void OpenDyeResultUI(std::shared_ptr<CDInventoryUniqItem> Item, int32_t colorid);
    // Whether the player can put an item on. False if the item doesn't fit the body, or if an avatar is already wearing
    // it.
    static bool CheckEquipItem(const CDInventoryUniqItem& UniqItem);
    // Goes back to the dye screen, with the dyed item chosen. If the player has no more dyes, ends the dye mode
    // instead.
    void OpenDyeMain();

    void OnAwakeUI() override;

    void OnClickOk();
    void OnClickItemInfo();
    void OnButton_Share();

    // Set by the layout; each may be missing.
    Ref<VtUIBaseItemSlotInfo> ResultItem;
    Ref<VtUICustomColorInfo> CustomColor;
    Ref<VtObjectHandler> ObjectHandler;
    Ref<Toggle> ToggleEquip;

private:
    std::shared_ptr<CDInventoryUniqItem> mUniqItem;
    int32_t ColorId = 0;
};
