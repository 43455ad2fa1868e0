// The base of windows in which the player selects an item from a list with tabs. T is an item's data. DESCRIBE names
// the base without T:
//
//     class VtUIWindowExchangeItemSelect final : public VtUIWindowItemSelect<std::shared_ptr<VtExchangeData>> { ... };
//     DESCRIBE(VtUIWindowExchangeItemSelect, VtUIWindowItemSelectBase, ...)
#pragma once

#include "ui/layout/VtUILayoutScrollView.h"
#include "ui/window/VtUIHandlers.h"
#include "ui/window/VtUIWindow.h"

class Label;

class VtUIWindowItemSelectBase : public VtUIWindow {
    CLASS_TYPE(VtUIWindowItemSelectBase)

public:
    List<Ref<VtUISelectTabHandler>> tabHandlers;
    Ref<VtUILayoutScrollView> itemLayout;
    Ref<Node> EmptyNote, NothingFoundNote, NarrowedNote;
    Ref<Label> NarrowedWord;
    Ref_ItemType currentTabItemType = Ref_ItemType::Max;  // Max: none yet

    virtual void ShowItemSelect() { ShowWindow(); }
    // Refills the list, optionally keeping the scroll position.
    virtual void UpdateLayoutScroll(bool isSaveScrollPos) = 0;
    virtual void OnSelectItem() = 0;
    virtual void UpdateSelectTabByType(Ref_ItemType tabItemType);
    virtual void ResetItemLayout();
    void OnButton_ShowAll() { UpdateLayoutScroll(false); }

    void OnAwakeUI() override;
    void OnShowAfter() override;
    void OnHideAfter() override;

protected:
    // If the list is empty, shows a note. If the list is searched or filtered, shows the word in `narrowedTo`.
    void ShowNotes(bool isEmpty);

    std::vector<VtUILayout::Item> layoutItemList;
    std::string narrowedTo;  // the word of the search or filter; empty for the whole list
};

template <class T>
class VtUIWindowItemSelect : public VtUIWindowItemSelectBase {
public:
    virtual void UpdateLayoutScrollDataList(const std::vector<T>& list, bool isSaveScrollPos) = 0;
};
