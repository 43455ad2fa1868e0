#include "ui/common/VtUIWindowCommonNotify.h"

#include "engine/asset/Fields.h"

DESCRIBE(CDUICommonNotify, Context, OBSERVED(Message))
DESCRIBE_EMPTY(VtUIWindowCommonNotify, VtUIWindow)

void VtUIWindowCommonNotify::OnAwakeUI() {
    VtUIWindow::OnAwakeUI();
    SetContext(NotifyContext);
}

void VtUIWindowCommonNotify::ShowNotify(const std::string& message) {
    ForceCloseWindow();
    NotifyContext->SetMessage(message);
    ShowWindow();
}
