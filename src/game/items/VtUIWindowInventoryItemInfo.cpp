/*
 * Stores the text in the shared CDTooltipString before the window is shown, because OnShowAfter
 * binds the tooltip to that object and then keeps it inside the camera's view.
 */
#include "game/items/VtUIWindowInventoryItemInfo.h"

#include "engine/ui/UIWidget.h"

DESCRIBE_EMPTY(VtUIWindowInventoryItemInfo, VtUIWindowToolTip)

void VtUIWindowInventoryItemInfo::ShowInvenItemInfo(const std::string& text, Node& target, eVtUITooltipOption option,
                                                    Pivot pivot) {
    SetFollowTrans(target, option, pivot);
    CDTooltipString::Get()->InitString(text);
    ShowWindow();
}

void VtUIWindowInventoryItemInfo::OnShowAfter() {
    VtUIWindowToolTip::OnShowAfter();
    SetContext(CDTooltipString::Get());
    SetRestrictInCamera();
}
