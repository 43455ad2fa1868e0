/*
 * Opens and closes a drop-down list and turns touches on its entries into selections in the bound
 * collection. An entry passes its click or hover to the list above it, which selects the matching
 * index; OnCollectionSelectionChange then brings the look of the entries in line. The animation
 * state decides which calls take effect, so touches on entries count only while the list is fully
 * open. The selection is noted at opening and compared at closing, which gives the second event
 * its net change.
 */
#include "ui/widgets/VtUIPopupList.h"

#include "data/text/CDUIPopupList.h"
#include "engine/asset/Fields.h"
#include "ui/tween/VtUITweenAnimPlayer.h"
#include "ui/tween/VtUtilTween.h"
#include "ui/widgets/VtUtilUI.h"

DESCRIBE(VtUIPopupListItem, ContextHolder, FIELD(SelectGroup), FIELD(UnSelectGroup))
ENUM_VALUES(VtUIPopupList_OpenOn, {"ClickOrTap", 0}, {"RightClick", 1}, {"DoubleClick", 2}, {"Manual", 3})
DESCRIBE(VtUIPopupList, ItemsBinding, FIELD(openOn), FIELD(ShowHideGroup))
DESCRIBE_EMPTY(VtUIPopupList_ItemType, VtUIPopupList)
HANDLERS(VtUIPopupList, HANDLER(Toggle), HANDLER(Show))

VtUIPopupList* VtUIPopupListItem::GetParentList() const { return GetNode().GetAbove<VtUIPopupList>(); }

void VtUIPopupListItem::SetSelected(bool selected) {
    // The exchange stores the new value and yields the old one. The objects and the context are
    // set even without a change, but the event is raised only for a real one.
    const bool isOther = std::exchange(_selected, selected) != selected;
    VtUtil::SetActive(SelectGroup.Get(), selected);
    VtUtil::SetActive(UnSelectGroup.Get(), !selected);
    if (Context* context = GetContext().get(); context && context->GetType().Is(CDUIPopupListItem::type))
        static_cast<CDUIPopupListItem*>(context)->SetIsSelected(selected);
    if (isOther) OnSelectedChange();
}

void VtUIPopupListItem::OnClick() {
    if (VtUIPopupList* list = GetParentList()) list->OnSelectionChange(&GetNode(), true);
}
void VtUIPopupListItem::OnHover(bool) {
    if (VtUIPopupList* list = GetParentList()) list->OnSelectionChange(&GetNode(), false);
}

void VtUIPopupList::OnCreated() {
    if (!ShowHideGroup) ShowHideGroup = ItemAttachTarget;
    ItemsBinding::OnCreated();
    if (ShowHideGroup) {
        for (VtUITweenAnimPlayer* player : ShowHideGroup->GetAllBelow<VtUITweenAnimPlayer>(true))
            ShowHideTweenAnimPlayers.push_back(player);
        ShowHideGroup->SetActive(false);
    }
    // This choice lasts for the list's lifetime: without tween players it moves between InActive
    // and Active, otherwise through the four animated states. No later step crosses from one group
    // to the other.
    animState = ShowHideTweenAnimPlayers.empty() ? eAnimState::InActive : eAnimState::Hide;
}

VtUIPopupListItem* VtUIPopupList::GetItem(int index) const {
    if (index < 0 || index >= int(GetItemInstances().size())) return nullptr;
    ContextHolder* item = GetItemInstances()[size_t(index)].Get();
    // The type check makes the cast valid. An entry with another kind of holder gives null, and
    // the callers skip it.
    return item && item->GetType().Is(VtUIPopupListItem::type) ? static_cast<VtUIPopupListItem*>(item) : nullptr;
}

void VtUIPopupList::OnItemInsert(int position, Context& itemContext) {
    // The base class must insert the entry first, because GetItem looks it up at this position.
    ItemsBinding::OnItemInsert(position, itemContext);
    VtUIPopupListItem* item = GetItem(position);
    if (!item) return;
    item->SetIndex(position);
    item->SetSelected(position == GetCollection()->GetSelected());  // a reused entry may still look selected
}

void VtUIPopupList::OnCollectionSelectionChange() {
    // Without a collection, -1 matches no index, so the entries all become unselected.
    const int selected = GetCollection() ? GetCollection()->GetSelected() : -1;
    for (int i = 0; i < int(GetItemInstances().size()); ++i)
        if (VtUIPopupListItem* item = GetItem(i)) item->SetSelected(i == selected);
}

Context* VtUIPopupList::CurrentSelectedItem() const {
    const Watched<CollectionBase>& collection = GetCollection();
    return collection ? collection->GetContext(collection->GetSelected()) : nullptr;
}

void VtUIPopupList::OnSelectionChange(Node* selectedObject, bool close) {
    if (animState != eAnimState::Active && animState != eAnimState::Show) return;
    // Listeners called below may destroy this list. The reference then becomes null, and no member
    // may be touched any more.
    const Ref<VtUIPopupList> self(this);
    if (GetCollection() && !isSelecting) {
        // Blocks a nested selection if a listener leads back into this method. Such a nested call
        // can still close the list.
        isSelecting = true;
        const Context* before = CurrentSelectedItem();
        const auto& items = GetItemInstances();
        const auto picked = std::find_if(items.begin(), items.end(),
                                         [&](const auto& item) { return item && &item->GetNode() == selectedObject; });
        // The index is the entry's position among the instances, not its GetIndex(), which may be
        // out of date after later inserts. Picking the third entry calls Select(2).
        GetCollection()->Select(int(picked - items.begin()));
        // Comparing the contexts keeps the event silent when the entry that is already selected is
        // picked again.
        if (self && CurrentSelectedItem() != before) OnPopupItemSelectChanged(CurrentSelectedItem());
        if (!self) return;
        isSelecting = false;
    }
    if (close) Close(false);
}

void VtUIPopupList::OnClick() {
    // ClickOrTap accepts a click whatever its button, while RightClick also checks the id of the
    // current touch.
    if (openOn == OpenOn::ClickOrTap ||
        (openOn == OpenOn::RightClick && Touch::Current().id == InputEvent::RightButton))
        Toggle();
}
void VtUIPopupList::OnDoubleClick() {
    if (openOn == OpenOn::DoubleClick) Show();
}

void VtUIPopupList::Toggle() {
    if (!ShowHideGroup) return;
    if (animState == eAnimState::Show || animState == eAnimState::Active)
        Close(false);
    else
        Show();
}

void VtUIPopupList::Show() {
    if (animState == eAnimState::Hide) {
        action.Stop();
        action = Start(ShowAction());
    } else if (animState == eAnimState::InActive) {
        animState = eAnimState::Active;
        VtUtil::SetActive(ShowHideGroup.Get(), true);
        Opened();
    }
}

void VtUIPopupList::Opened() {
    Rebind();
    // Close compares against this entry. If A is selected at opening and the pointer moves over B
    // and back to A, closing reports no change.
    _openSelectedItem = CurrentSelectedItem();
    ReAlign();
}

float VtUIPopupList::LongestDuration(float (VtUITweenAnimPlayer::*duration)() const) const {
    float longest = 0;
    for (const Ref<VtUITweenAnimPlayer>& player : ShowHideTweenAnimPlayers)
        if (player) longest = std::max(longest, ((*player).*duration)());
    return longest;
}

Routine VtUIPopupList::ShowAction() {
    animState = eAnimState::ShowAction;
    VtUtil::SetActive(ShowHideGroup.Get(), true);
    // Opened() must lay out the fully open list, so the animation begins afterwards.
    VtUtil::SetActiveWithTweenPlayerInChildren(ShowHideGroup.Get(), true, true);
    Opened();
    // Goes back to the closed look at once, so that the next call can play the opening from its
    // start.
    VtUtil::SetActiveWithTweenPlayerInChildren(ShowHideGroup.Get(), false, true);
    VtUtil::SetActiveWithTweenPlayerInChildren(ShowHideGroup.Get(), true, false);
    co_await Seconds(LongestDuration(&VtUITweenAnimPlayer::SelfEnableTotalDuration));
    // Until this point Toggle, Close(false) and touches on entries have no effect.
    animState = eAnimState::Show;
}

Routine VtUIPopupList::HideAction() {
    animState = eAnimState::HideAction;
    VtUtil::SetActiveWithTweenPlayerInChildren(ShowHideGroup.Get(), false, false);
    co_await Seconds(LongestDuration(&VtUITweenAnimPlayer::SelfDisableTotalDuration));
    // The group stays active during the wait, since deactivating it earlier would cut the
    // animation short.
    VtUtil::SetActive(ShowHideGroup.Get(), false);
    animState = eAnimState::Hide;
}

void VtUIPopupList::HideAtOnce() {
    // The routine must stop first. A waiting ShowAction would otherwise resume later and set the
    // state to Show on a hidden list.
    action.Stop();
    VtUtil::SetActiveWithTweenPlayerInChildren(ShowHideGroup.Get(), false, true);
    VtUtil::SetActive(ShowHideGroup.Get(), false);
    animState = eAnimState::Hide;
}

void VtUIPopupList::Close(bool instant) {
    if (animState == eAnimState::Show && instant) {
        HideAtOnce();
    } else if (animState == eAnimState::Show) {
        if (GetNode().IsActiveInScene()) {
            VtUtil::SetActive(ShowHideGroup.Get(), true);
            action.Stop();
            action = Start(HideAction());
        }
    } else if (animState == eAnimState::Active) {
        animState = eAnimState::InActive;
        VtUtil::SetActive(ShowHideGroup.Get(), false);
    } else {
        // The list is already closed or is still moving, so there is no selection to report.
        return;
    }
    // For an animated list this doesn't wait for the hiding animation, so listeners learn of the
    // new selection while the list is still disappearing.
    if (GetCollection() && !(_openSelectedItem == CurrentSelectedItem()))
        OnPopupItemSelectChangedAtClose(CurrentSelectedItem());
}

void VtUIPopupList::OnDisabled() {
    Close(true);
    // Close ignores a list that is still opening or closing. That case ends here, without the
    // closing event, so that the list is at Hide when it is enabled again.
    if (animState == eAnimState::ShowAction || animState == eAnimState::HideAction) HideAtOnce();
    ItemsBinding::OnDisabled();
}

void VtUIPopupList_ItemType::OnCreated() {
    // The context comes first, so that it is in place when the base class sets up its binding.
    GetNode().GetOrAdd<ContextHolder>().SetContext(std::make_shared<CDEnumItemType>());
    VtUIPopupList::OnCreated();
}
