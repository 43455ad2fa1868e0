// The window in which the player upgrades a workbench. It shows the price and the recipes of the next grade
// (CDItemUpgrade). During the upgrade, VtUIUpgradeProgressFieldBalloon shows the remaining time.
#pragma once

#include "ui/window/VtUIWindow.h"

class CDFieldObject;
class VtUICommonItemInfo;
class VtUIItemMaterialSlot;
class VtUILayoutScrollView;

class VtUIWindowItemUpgrade final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowItemUpgrade)

public:
    // Shows an object's next grade. Does nothing for null, or for an object that can't be upgraded.
    void OpenItemUpgradeUI(std::shared_ptr<CDFieldObject> object, bool IsOnlyUpdate);
    void UpdateUIByItemChange();
    // How many pieces of a material are needed for the upgrade.
    int32_t CurrentUpgradeOpenRequireCount(int32_t itemId) const;

    void OnAwakeUI() override;
    void OnShowBefore() override;
    void OnShowAfter() override;
    void OnHideAfter() override;

    void OnButton_Start_Upgrade();
    // Tells the player why the upgrade is impossible. Called by the button that is then shown instead of the start
    // button.
    void OnButton_Impossible_Upgrade();

    // Set by the layout.
    Ref<VtUICommonItemInfo> m_TopDataInfo;
    List<Ref<VtUIItemMaterialSlot>> m_ItemMaterialSlots;
    List<Ref<Node>> OddPosition, EvenPosition;
    Ref<VtUILayoutScrollView> OpenCraftingLayout;

private:
    std::weak_ptr<CDFieldObject> currentObject;
};
