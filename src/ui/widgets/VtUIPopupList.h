// A drop-down list with an entry for each item of a collection (see CDUIPopupList). A touch opens the list, and picking
// an entry closes it. The entries follow the collection even while the list is closed.
#pragma once

#include "engine/ui/Touch.h"
#include "ui/widgets/WidgetBindings.h"

class VtUIPopupList;
class VtUITweenAnimPlayer;

// The root component of an entry in a drop-down list.
class VtUIPopupListItem final : public ContextHolder, public TouchReceiver {
    CLASS_TYPE(VtUIPopupListItem)

public:
    Ref<Node> SelectGroup, UnSelectGroup;  // SelectGroup is shown if the entry is selected, else UnSelectGroup
    Event<> OnSelectedChange;

    VtUIPopupList* GetParentList() const;
    bool GetSelected() const { return _selected; }
    void SetSelected(bool selected);
    // The entry's index when it was inserted. Later changes to the list don't update it.
    int GetIndex() const { return Index; }
    void SetIndex(int index) { Index = index; }

    void OnClick() override;
    void OnHover(bool over) override;

private:
    bool _selected = false;
    int Index = 0;
};

class VtUIPopupList : public ItemsBinding, public TouchReceiver {
    CLASS_TYPE(VtUIPopupList)

public:
    // Animated lists use the first four states. For other lists, Active means open, and InActive means closed.
    enum class eAnimState : int32_t { ShowAction = 0, Show = 1, HideAction = 2, Hide = 3, Active = 4, InActive = 5 };
    enum class OpenOn : int32_t { ClickOrTap = 0, RightClick = 1, DoubleClick = 2, Manual = 3 };

    OpenOn openOn = OpenOn::ClickOrTap;
    Ref<Node> ShowHideGroup;  // shown while the list is open; defaults to ItemAttachTarget

    Event<Context*> OnPopupItemSelectChanged, OnPopupItemSelectChangedAtClose;

    // Opens or closes the list. Does nothing while the list is still opening or closing.
    void Toggle();
    void Show();
    void Close(bool instant);
    eAnimState GetAnimState() const { return animState; }
    Context* CurrentSelectedItem() const;
    // The entry at an index, or null.
    VtUIPopupListItem* GetItem(int index) const;
    // Selects an entry that was clicked or that the pointer is over. A click also closes the list.
    void OnSelectionChange(Node* selectedObject, bool close);

    void OnClick() override;
    void OnDoubleClick() override;

protected:
    void OnCreated() override;
    void OnDisabled() override;
    void OnItemInsert(int position, Context& itemContext) override;
    void OnCollectionSelectionChange() override;

private:
    Routine ShowAction();
    Routine HideAction();
    void Opened();
    void HideAtOnce();
    float LongestDuration(float (VtUITweenAnimPlayer::*duration)() const) const;

    std::vector<Ref<VtUITweenAnimPlayer>> ShowHideTweenAnimPlayers;
    eAnimState animState = eAnimState::Hide;
    Ref<Context> _openSelectedItem;
    bool isSelecting = false;  // set while this list itself changes the selection
    RoutineHandle action;
};
using VtUIPopupList_OpenOn = VtUIPopupList::OpenOn;
ENUM_TYPE(VtUIPopupList_OpenOn)

// A drop-down that fills itself with all item types.
class VtUIPopupList_ItemType final : public VtUIPopupList {
    CLASS_TYPE(VtUIPopupList_ItemType)

protected:
    void OnCreated() override;
};
