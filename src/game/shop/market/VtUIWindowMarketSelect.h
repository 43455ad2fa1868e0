// Lists what the player can put up for sale. Each tab has one kind of item.
#pragma once

#include "generated/enums/Ref_ItemType.h"
#include "ui/window/VtUIWindow.h"

class VtUILayoutScrollView;

class VtUIWindowMarketSelect final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowMarketSelect)

public:
    // Starts with the first tab, unless the player comes back from comparing prices.
    void ShowMarketSelectWindow(bool keepsTab = false);

    void OnAwakeUI() override;
    void OnShowAfter() override;
    void OnHideAfter() override;

    void UpdateMarketSelectTabByType(Ref_ItemType ItemType);
    // OnButton_Close leaves the market altogether, and OnButton_Back returns to the stall.
    void OnButton_Close();
    void OnButton_Back();

    // Set by the layout.
    Ref<VtUILayoutScrollView> MarketSelectLayoutScrollView;
    Ref<Node> m_EmptyWidget;
    Ref_ItemType StartTabType = Ref_ItemType::MATERIALITEM;

private:
    void ShowTab(Ref_ItemType ItemType);

    Ref_ItemType m_CurrentTabType = Ref_ItemType::MATERIALITEM;
};
