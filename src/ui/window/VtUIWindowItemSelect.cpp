#include "ui/window/VtUIWindowItemSelect.h"

#include "engine/asset/Fields.h"

DESCRIBE(VtUIWindowItemSelectBase, VtUIWindow, FIELD(tabHandlers), FIELD(itemLayout))

void VtUIWindowItemSelectBase::OnAwakeUI() {
    VtUIWindow::OnAwakeUI();
    for (const Ref<VtUISelectTabHandler>& tab : tabHandlers)
        if (tab) tab->SetUpdateFunc({this, &VtUIWindowItemSelectBase::UpdateSelectTabByType});
}

void VtUIWindowItemSelectBase::UpdateSelectTabByType(Ref_ItemType tabItemType) {
    if (currentTabItemType == tabItemType) return;
    currentTabItemType = tabItemType;
    UpdateLayoutScroll(false);
}

void VtUIWindowItemSelectBase::OnShowAfter() {
    VtUIWindow::OnShowAfter();
    UpdateLayoutScroll(false);
}

void VtUIWindowItemSelectBase::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    ResetItemLayout();
}

void VtUIWindowItemSelectBase::ResetItemLayout() {
    layoutItemList.clear();
    if (itemLayout) itemLayout->ClearLayout(false);
    EventExecuteUpdateInfo();
}
