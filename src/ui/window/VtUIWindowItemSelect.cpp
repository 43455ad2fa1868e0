/*
 * Keeps the list of a selection window in step with its tabs and its visibility. A tab reports its
 * item type, and a new type makes the derived class refill the list through UpdateLayoutScroll.
 * Showing the window refills the list too, and hiding it clears the items and the layout.
 */
#include "ui/window/VtUIWindowItemSelect.h"

#include "engine/asset/Fields.h"
#include "engine/asset/Messages.h"
#include "engine/ui/Label.h"
#include "ui/widgets/VtUtilUI.h"

DESCRIBE(VtUIWindowItemSelectBase, VtUIWindow, FIELD(tabHandlers), FIELD(itemLayout), FIELD(EmptyNote),
         FIELD(NothingFoundNote), FIELD(NarrowedNote), FIELD(NarrowedWord))
HANDLERS(VtUIWindowItemSelectBase, HANDLER(OnButton_ShowAll))

void VtUIWindowItemSelectBase::OnAwakeUI() {
    VtUIWindow::OnAwakeUI();
    for (const Ref<VtUISelectTabHandler>& tab : tabHandlers)
        if (tab) tab->SetUpdateFunc({this, &VtUIWindowItemSelectBase::UpdateSelectTabByType});
}

void VtUIWindowItemSelectBase::UpdateSelectTabByType(Ref_ItemType tabItemType) {
    // Choosing the current tab again changes nothing, so the list isn't refilled.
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

void VtUIWindowItemSelectBase::ShowNotes(bool isEmpty) {
    // An empty list shows either EmptyNote or NothingFoundNote, never both. NarrowedNote depends
    // only on the word, so it also appears above a list with items.
    const bool isNarrowed = !narrowedTo.empty();
    VtUtil::SetActive(EmptyNote.Get(), isEmpty && !isNarrowed);
    VtUtil::SetActive(NothingFoundNote.Get(), isEmpty && isNarrowed);
    VtUtil::SetActive(NarrowedNote.Get(), isNarrowed);
    VtUtil::SetLabelText(NarrowedWord.Get(), narrowedTo);
}

void VtUIWindowItemSelectBase::ResetItemLayout() {
    layoutItemList.clear();
    if (itemLayout) itemLayout->ClearLayout(false);
    EventExecuteUpdateInfo();
}
