// Offers a room's next level. Shows the materials, the price, and the old and new limit of the decoration points.
#pragma once

#include "ui/window/VtUIWindow.h"

class CDRoomInfo;
class Label;
class Sprite;
class VtUIItemIcon;

class VtUIWindowRoomUpgrade final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowRoomUpgrade)

public:
    using VtUIWindow::ShowWindow;
    void ShowWindow(std::shared_ptr<CDRoomInfo> roominfo);
    void OnShowAfter() override;
    void OnHideAfter() override;

    // Closes the window and queues the request, or tells the player what is missing.
    void OnClick_Upgrade();
    void OnClick_MaterialA() { ShowMaterialTooltip(0, m_IconA.Get()); }
    void OnClick_MaterialB() { ShowMaterialTooltip(1, m_IconB.Get()); }

    // Set by the layout.
    Ref<Node> UpgradeBtnRoot, UpgradeDisableBtnRoot, MaterialA_Root, MaterialB_Root;
    Ref<VtUIItemIcon> m_IconA, m_IconB;
    Ref<Label> m_AmountLabelA, m_AmountLabelB, m_PrevMaxDecoLabel, m_NextMaxDecoLabel, m_PriceLabel;
    Ref<Sprite> m_PriceIcon;
    Color EnoughColor{1}, LackColor{1};  // text colours for a sufficient and an insufficient amount of a material

private:
    void UpdateUpgradeInfo();
    void ShowMaterialTooltip(size_t index, VtUIItemIcon* icon);

    std::shared_ptr<CDRoomInfo> m_roominfo;
};
