/*
 * Connects a cell with its item and its list. A cell learns its owner item and index when it is
 * lent out, and forgets them when it goes back to the pool. Clicks, presses, drags and scrolls go
 * on to the layout, but a drag in a list that can't scroll may pull the cell out instead. The drag
 * component then passes each stage of the drag to the cell, which switches the list off at the
 * start, reports when it crosses certain borders, and switches the list on again at the release.
 */
#include "ui/layout/VtUILayoutDrawItem.h"

#include "engine/asset/Fields.h"
#include "engine/base/Flags.h"
#include "engine/ui/UIWidget.h"
#include "engine/ui/WidgetSpace.h"
#include "ui/layout/VtUILayoutScrollView.h"
#include "ui/widgets/VtTutorialState.h"
#include "ui/widgets/VtUtilUI.h"

// The values are separate bits and can be combined: 2 + 4 = 6 turns on both kinds of border
// events.
ENUM_VALUES(VtUILayoutDrawItem_eOption, {"None", 0}, {"Dragging_SimpleClone", 1}, {"Dragging_EventClipRect", 2},
            {"Dragging_EventOriginalRect", 4})
DESCRIBE(VtUILayoutDrawItem, ContextHolder, FIELD(DrawItemOption), FIELD(eventUpdateInfo))
DESCRIBE_EMPTY(VtUILayoutDrawGroup, VtUILayoutDrawItem)
DESCRIBE(VtUIDragDropItem, DragItem, FIELD(LayoutDrawItem))
DESCRIBE(VtUILayoutDrag, Component, FIELD(LayoutSystem))

Ref<VtUILayoutDrawItem> VtUILayoutDrawItem::mCurrent;

// The owner is set first, because OwnerDrawData reads through it. Without data, m_RealIndex keeps
// its value. The result None tells UseItem to leave the item's size alone; a cell that sets its
// own size must return UpdateRect.
eVtLayoutSpawnResult VtUILayoutDrawItem::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    SetOwnerItem(&ownerItem);
    if (const VtUILayoutItem::DrawData* data = OwnerDrawData()) m_RealIndex = data->RealIndex();
    VtUtil::InvalidateUI(GetNode(), true);
    return eVtLayoutSpawnResult::None;
}

void VtUILayoutDrawItem::OnDespawnedDrawItem() {
    m_OwnerRef.reset();
    m_RealIndex = -1;
    VtUtil::InvalidateUI(GetNode(), true);
}

void VtUILayoutDrawItem::SetOwnerItem(VtUILayoutItem* item) {
    // The item must already be held by a shared_ptr, or shared_from_this fails.
    m_OwnerRef = item ? std::static_pointer_cast<VtUILayoutItem>(item->shared_from_this()) : nullptr;
}

// Null if the cell has no owner or the owner has no data, so callers must check.
VtUILayoutItem::DrawData* VtUILayoutDrawItem::OwnerDrawData() const {
    const VtUILayoutItem* item = OwnerItem();
    return item ? item->mDrawData().get() : nullptr;
}

// Makes this cell mCurrent while the event runs. The destructor puts the earlier value back, even
// after an exception, so calls can be nested: if cell A updates cell B, mCurrent goes from A to B
// and back to A.
void VtUILayoutDrawItem::EventExecuteUpdateInfo() {
    struct Running {
        Ref<VtUILayoutDrawItem> before;
        ~Running() { mCurrent = before; }
    } running{std::exchange(mCurrent, this)};
    eventUpdateInfo();
}

UIWidget* VtUILayoutDrawItem::mWidget() const {
    // Searched only when there is no remembered widget, or when that widget is gone.
    if (!m_Widget) m_Widget = GetNode().GetBelow<UIWidget>(true);
    return m_Widget.Get();
}

// UseItem takes these sizes for the item's rect when the spawn hook returns UpdateRect. Without a
// widget they are 0.
float VtUILayoutDrawItem::drawWidth() const { return mWidget() ? float(mWidget()->GetWidth()) : 0; }
float VtUILayoutDrawItem::drawHeight() const { return mWidget() ? float(mWidget()->GetHeight()) : 0; }

void VtUILayoutDrawItem::Tell(eVtLayoutEvent layoutEvent) {
    if (mLayoutSystem) mLayoutSystem->OnLayoutEvent(layoutEvent, OwnerItem(), this);
}

void VtUILayoutDrawItem::OnClick() {
    if (IsRunning()) Tell(eVtLayoutEvent::ClickDrawItem);
}
void VtUILayoutDrawItem::OnPress(bool pressed) {
    if (IsRunning() && mLayoutSystem) mLayoutSystem->OnPressLayoutItem(pressed);
}

// Whether the list can't scroll, because everything fits or a tutorial is running.
static bool IsStill(VtUILayout* list) {
    // During a tutorial this is true even without a list. Otherwise only a scroll view with no
    // distance to scroll counts as still.
    if (VtTutorialState::IsRunning()) return true;
    return list && list->GetType().Is(VtUILayoutScrollView::type) &&
           static_cast<VtUILayoutScrollView*>(list)->mMaxPosition() == glm::vec2(0);
}

// Begins to drag the cell out of its list. Returns false if the cell can't be dragged, or can be dragged only after a
// long press.
static bool DragOut(const Node& cell, glm::vec2 delta) {
    VtUIDragDropItem* item = cell.Get<VtUIDragDropItem>();
    if (!item || item->startsBy == DragStart::Hold) return false;
    item->StartDragging();
    const Node* dragged = Touch::Current().dragged.Get();
    // Later movements of the finger go directly to `dragged`. Only this first movement must be passed on.
    if (dragged && dragged != &cell) dragged->Get<DragItem>()->OnDrag(delta);
    return true;
}

void VtUILayoutDrawItem::OnDrag(glm::vec2 delta) {
    // Pulling the cell out is tried first. If it works, the list must not get the same movement.
    if (IsStill(mLayoutSystem.Get()) && DragOut(GetNode(), delta)) return;
    if (IsRunning() && mLayoutSystem) mLayoutSystem->OnDragLayoutItem(delta);
}
void VtUILayoutDrawItem::OnScroll(float amount) {
    if (IsRunning() && mLayoutSystem) mLayoutSystem->OnScrollLayoutItem(amount);
}

void VtUILayoutDrag::OnEnabled() {
    // A layout that was set beforehand is kept. The search above this node is only the fallback.
    if (!LayoutSystem) LayoutSystem = GetAbove<VtUILayout>();
}
void VtUILayoutDrag::OnPress(bool pressed) {
    if (IsRunning() && LayoutSystem) LayoutSystem->OnPressLayoutItem(pressed);
}
void VtUILayoutDrag::OnDrag(glm::vec2 delta) {
    if (IsRunning() && LayoutSystem) LayoutSystem->OnDragLayoutItem(delta);
}
void VtUILayoutDrag::OnScroll(float amount) {
    if (IsRunning() && LayoutSystem) LayoutSystem->OnScrollLayoutItem(amount);
}

// The rect starts at the lowest corner of the bounds. A node without bounds gives an empty rect.
static Rect WorldRectOf(const Node& node) {
    const Bounds bounds = WidgetSpace::BoundsBelow(node, nullptr);
    return bounds.IsEmpty() ? Rect() : Rect{bounds.min.x, bounds.min.y, bounds.Size().x, bounds.Size().y};
}

// Makes a bare node that stands for the cell and shares its options, layout and owner item.
// Without the SimpleClone flag the result is null, and MakeDraggingClone falls back to the one in
// DragItem.
Node* VtUILayoutDrawItem::MakeDraggingCloneObject(Node* parent, Node&) {
    if (!HasFlag(DrawItemOption, eOption::Dragging_SimpleClone)) return nullptr;
    Node& made = Node::Create("Dragged", parent);
    VtUILayoutDrawItem& item = made.Add<VtUILayoutDrawItem>();
    item.DrawItemOption = DrawItemOption;
    item.mLayoutSystem = mLayoutSystem;
    item.SetOwnerItem(OwnerItem());
    // This link lets the clone's drag stages reach the new cell.
    made.Add<VtUIDragDropItem>().LayoutDrawItem = item;
    return &made;
}

void VtUILayoutDrawItem::OnDragDropClone(Node& source) {
    const VtUILayoutDrawItem* original = source.Get<VtUILayoutDrawItem>();
    // A clone made by MakeDraggingCloneObject already has the layout if the original had one.
    // Other clones take it, and the owner, from the original here.
    if (!mLayoutSystem && original) {
        mLayoutSystem = original->mLayoutSystem;
        SetOwnerItem(original->OwnerItem());
    }
    isClone = true;
    // Measured on the source, which marks where the drag began. Because `isClone` is set,
    // OnDragDropStart doesn't replace this rect.
    DraggingOriginalRect = WorldRectOf(source);
}

void VtUILayoutDrawItem::OnDragDropStart() {
    if (!isClone) DraggingOriginalRect = WorldRectOf(GetNode());
    if (!mLayoutSystem) return;
    mLayoutSystem->SetEnabled(false);
    // The drag counts as starting inside both rects, so the first event for each can only be an
    // exit.
    DragModeInClipRect = DragModeInOriginalRect = true;
    Tell(eVtLayoutEvent::DraggingStart);
}

// Tests the position of the node, not its whole area, against the two rects. An event is sent only
// when the state changes: inside, inside, outside, outside, inside gives one exit and one entry.
void VtUILayoutDrawItem::OnDragDropMove(glm::vec2) {
    const glm::vec3 place = GetNode().GetPosition();
    if (HasFlag(DrawItemOption, eOption::Dragging_EventClipRect)) {
        VtUILayout* layout = mLayoutSystem.Get();
        // In a layout that isn't a scroll view the old state is kept, so no clip event is sent.
        const bool inside = layout && layout->GetType().Is(VtUILayoutScrollView::type)
                                ? static_cast<VtUILayoutScrollView*>(layout)->IsInClippingRect(place.x, place.y)
                                : DragModeInClipRect;
        if (std::exchange(DragModeInClipRect, inside) != inside) {
            OnDragDropEvent(inside ? eDragDropEvent::ClipRectIn : eDragDropEvent::ClipRectOut);
            Tell(inside ? eVtLayoutEvent::DraggingClipRectIn : eVtLayoutEvent::DraggingClipRectOut);
        }
    }
    if (HasFlag(DrawItemOption, eOption::Dragging_EventOriginalRect)) {
        const bool inside = DraggingOriginalRect.Contains(glm::vec2(place));
        if (std::exchange(DragModeInOriginalRect, inside) != inside) {
            OnDragDropEvent(inside ? eDragDropEvent::OriginalRectIn : eDragDropEvent::OriginalRectOut);
            Tell(inside ? eVtLayoutEvent::DraggingOriginalRectIn : eVtLayoutEvent::DraggingOriginalRectOut);
        }
    }
}

// Lets the list scroll again at the end of the frame, when the dragged cell is back in its place. No component owns
// this routine, so it continues even if the cell or the window is deactivated.
static Routine EnableLayoutScrollView(Ref<VtUILayout> layout) {
    co_await EndOfFrame();
    // The layout may have been destroyed while the routine waited.
    if (layout) layout->SetEnabled(true);
}

void VtUILayoutDrawItem::OnDragDropRelease(Node*, bool cloneOnDrag) {
    if (!mLayoutSystem) return;
    // With a clone, the cell itself never left the list, so the list can be switched on at once.
    if (cloneOnDrag)
        mLayoutSystem->SetEnabled(true);
    else
        Routines::Free().Start(EnableLayoutScrollView(mLayoutSystem));
}

void VtUILayoutDrawItem::OnDragDropEnd() { Tell(eVtLayoutEvent::DraggingEnd); }

// Does nothing without a linked cell, or if the cell refuses the drag.
void VtUIDragDropItem::StartDragging() {
    if (LayoutDrawItem && LayoutDrawItem->IsCanDragDrop()) DragItem::StartDragging();
}

// Lets the cell make its own clone first, and uses the one from DragItem if it makes none.
Node* VtUIDragDropItem::MakeDraggingClone(Node* parent, Node& source) {
    Node* clone = LayoutDrawItem ? LayoutDrawItem->MakeDraggingCloneObject(parent, source) : nullptr;
    if (!clone) return DragItem::MakeDraggingClone(parent, source);
    clone->GetOrAdd<VtUIDragDropItem>();
    // Puts the clone where the source is, so that the drag starts from there.
    clone->SetPosition(source.GetPosition());
    return clone;
}

// In this method and the drag stages below, DragItem does its part first. The link is checked only
// afterwards, since the cell may be gone by then.
void VtUIDragDropItem::OnClone(Node& source) {
    DragItem::OnClone(source);
    if (LayoutDrawItem) LayoutDrawItem->OnDragDropClone(source);
}
void VtUIDragDropItem::OnDragDropStart() {
    DragItem::OnDragDropStart();
    if (LayoutDrawItem) LayoutDrawItem->OnDragDropStart();
}
void VtUIDragDropItem::OnDragDropMove(glm::vec2 delta) {
    DragItem::OnDragDropMove(delta);
    if (LayoutDrawItem) LayoutDrawItem->OnDragDropMove(delta);
}
void VtUIDragDropItem::OnDragDropRelease(Node* surface) {
    DragItem::OnDragDropRelease(surface);
    // Passes `cloneOnDrag` on, because the cell needs it to decide when the list may scroll again.
    if (LayoutDrawItem) LayoutDrawItem->OnDragDropRelease(surface, cloneOnDrag);
}
void VtUIDragDropItem::OnDragDropEnd() {
    DragItem::OnDragDropEnd();
    if (LayoutDrawItem) LayoutDrawItem->OnDragDropEnd();
}
