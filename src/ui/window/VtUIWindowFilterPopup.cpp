/*
 * Runs the steps that filter popups share, and leaves the choices themselves to the derived
 * classes. Waking collects the buttons and resets the filter, showing can reset it again, and both
 * commit and reset hand the result on through ApplyFilter.
 */
#include "ui/window/VtUIWindowFilterPopup.h"

#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/asset/Messages.h"
#include "generated/data/DBC_MessageBox.h"
#include "generated/enums/Ref_MessageBox.h"
#include "ui/widgets/VtUISmallWidgets.h"

DESCRIBE(VtUIWindowFilterPopupBase, VtUIWindow, FIELD(isResetOnShow))
HANDLERS(VtUIWindowFilterPopupBase, HANDLER(OnButtonCommit), HANDLER(OnButtonReset), HANDLER(OnButtonClose))

static void ShowResetMessage() {
    if (DBC_MessageBox::GetData(Ref_MessageBox::Filter_Reset, false))
        VtString::MsgBox(Ref_MessageBox::Filter_Reset);
    else
        VtString::Notice("필터 설정을 초기화했어요.");
}

void VtUIWindowFilterPopupBase::OnAwakeUI() {
    VtUIWindow::OnAwakeUI();
    // The handlers are collected before ResetFilter runs, so that a derived class can already
    // reach them there.
    const std::vector<VtUIFilterHandler*> found = GetNode().GetAllBelow<VtUIFilterHandler>();
    _filterHandlers.assign(found.begin(), found.end());
    ResetFilter();
}

void VtUIWindowFilterPopupBase::OnShowBefore() {
    VtUIWindow::OnShowBefore();
    if (isResetOnShow) ResetFilter();
    OnChangedFilter();
}

void VtUIWindowFilterPopupBase::OnButtonCommit() {
    ApplyFilter();
    CloseWindow();
}

void VtUIWindowFilterPopupBase::OnButtonReset() {
    ResetFilter();
    ShowResetMessage();
    ApplyFilter();
}
