#include "ui/window/VtUIWindowFilterPopup.h"

#include "ui/widgets/VtUISmallWidgets.h"

DESCRIBE(VtUIWindowFilterPopupBase, VtUIWindow, FIELD(isResetOnShow))
HANDLERS(VtUIWindowFilterPopupBase, HANDLER(OnButtonCommit), HANDLER(OnButtonReset), HANDLER(OnButtonClose))

void VtUIWindowFilterPopupBase::OnAwakeUI() {
    VtUIWindow::OnAwakeUI();
    const std::vector<VtUIFilterHandler*> found = GetNode().GetAllBelow<VtUIFilterHandler>();
    _filterHandlers.assign(found.begin(), found.end());
}

void VtUIWindowFilterPopupBase::OnShowBefore() {
    VtUIWindow::OnShowBefore();
    if (isResetOnShow) ResetFilter();
}
