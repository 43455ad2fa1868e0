// Offers to open a closed zone. The window shows the conditions, the materials, and a button for each way of paying.
// The data comes from CDUIZoneOpen.
#pragma once

#include "ui/window/VtUIWindow.h"

class VtUIChildWidgetAlign;
class VtUILayoutScrollView;
enum class Ref_PriceType : int32_t;

class VtUIWindowZoneOpenReady final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowZoneOpenReady)

public:
    // Shows the window for a zone. Does nothing for an unknown zone, or if the window's UI mode can't begin now.
    void ShowZoneOpenReady(int32_t zoneID);
    // How many of this item are needed to open the window's zone; 0 if the item isn't needed.
    int32_t CurrentZoneOpenRequireCount(int32_t itemId) const;

    void OnShowBefore() override;
    void OnShowAfter() override;
    void OnHideAfter() override;
    void ClearLayoutScrollView(bool withDrawData) override;

    void OnButton_OpenWithGold();
    void OnButton_OpenWithCash();
    void OnButton_OpenWithHeart();
    // Players never have action points, so this button only shows a message.
    void OnButton_OpenWithActionPoint();

    // Set by the layout.
    Ref<VtUILayoutScrollView> LayoutScroll;
    Ref<Node> NoMaterials;
    Ref<VtUIChildWidgetAlign> TopAlign;  // lines up the buttons that are offered

private:
    void OpenWith(Ref_PriceType priceType, int32_t priceValue) const;

    int32_t mCurrentZoneID = 0;
};
