// A picker: touched, it opens a group with an entry for each item of a collection (see CDUIPopupList), the player picks
// one, and it closes. The group may have animations. Its entries follow the collection also while it is closed.
#pragma once

#include "engine/ui/Touch.h"
#include "ui/widgets/WidgetBindings.h"

class VtUIPopupList;
class VtUITweenAnimPlayer;

// On the topmost object of an entry.
class VtUIPopupListItem final : public ContextHolder, public TouchReceiver {
    CLASS_TYPE(VtUIPopupListItem)

public:
    Ref<Node> SelectGroup, UnSelectGroup;  // shown while it is selected, and while it isn't
    Event<> OnSelectedChange;

    VtUIPopupList* GetParentList() const;
    bool GetSelected() const { return _selected; }
    void SetSelected(bool selected);
    // Where it came into the list. The others' changes don't alter it.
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
    // The last two are those of a list whose group has no animations.
    enum class eAnimState : int32_t { ShowAction = 0, Show = 1, HideAction = 2, Hide = 3, Active = 4, InActive = 5 };
    enum class OpenOn : int32_t { ClickOrTap = 0, RightClick = 1, DoubleClick = 2, Manual = 3 };

    OpenOn openOn = OpenOn::ClickOrTap;
    Ref<Node> ShowHideGroup;  // seen while it is open; none: ItemAttachTarget

    // The player picked another item; and the list closed with another item than it opened with.
    Event<Context*> OnPopupItemSelectChanged, OnPopupItemSelectChangedAtClose;

    // Nothing happens while it is on its way.
    void Toggle();
    void Show();
    void Close(bool instant);
    eAnimState GetAnimState() const { return animState; }
    Context* CurrentSelectedItem() const;
    // An entry by its place in the list, or null.
    VtUIPopupListItem* GetItem(int index) const;
    // An entry was touched.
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
    bool isSelecting = false;  // the change comes from here
    RoutineHandle action;
};
using VtUIPopupList_OpenOn = VtUIPopupList::OpenOn;
ENUM_TYPE(VtUIPopupList_OpenOn)

// A picker for kinds of items that needs no context from outside: its own is on the same object.
class VtUIPopupList_ItemType final : public VtUIPopupList {
    CLASS_TYPE(VtUIPopupList_ItemType)

protected:
    void OnCreated() override;
};
