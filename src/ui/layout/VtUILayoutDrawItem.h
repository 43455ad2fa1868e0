// The root component of a list cell's template. Cells are pooled, so a draw item shows many items, one after another.
// Each kind of cell has a derived class, which fills the cell's widgets when the cell gets an item:
//
//     eVtLayoutSpawnResult VtUILayoutFriendSlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
//         VtUILayoutDrawItem::OnSpawnedDrawItem(ownerItem);
//         if (const SlotData* data = GetDrawData<SlotData>()) VtUtil::SetLabelText(m_Name.Get(), data->name);
//         return eVtLayoutSpawnResult::None;
//     }
//
// A draw item also holds the data context for its template's bindings. Dragging a cell scrolls the list; with a
// VtUIDragDropItem on the same node, the cell can be dragged out of the list.
#pragma once

#include "engine/asset/Messages.h"
#include "engine/ui/Binding.h"
#include "engine/ui/DragItem.h"
#include "ui/layout/VtUILayoutItem.h"

class UIWidget;
enum class eVtLayoutEvent : int32_t;

// Options for dragging a cell. SimpleClone drags a clone without widgets. EventClipRect sends events when the clone
// enters or leaves the list's view. EventOriginalRect does the same for the cell's original area.
enum class VtUILayoutDrawItem_eOption : int32_t {
    None = 0,
    Dragging_SimpleClone = 1,
    Dragging_EventClipRect = 2,
    Dragging_EventOriginalRect = 4
};
ENUM_TYPE(VtUILayoutDrawItem_eOption)
enum class eDragDropEvent : int32_t {
    None = 0,
    ClipRectIn = 1,
    ClipRectOut = 2,
    OriginalRectIn = 3,
    OriginalRectOut = 4
};
enum class eVtLayoutSpawnResult : int32_t { None = 0, UpdateRect = 1 };

class VtUILayoutDrawItem : public ContextHolder, public TouchReceiver {
    CLASS_TYPE(VtUILayoutDrawItem)

public:
    using eOption = VtUILayoutDrawItem_eOption;

    eOption DrawItemOption = eOption::None;
    EventList eventUpdateInfo;                // run whenever the item's data have been applied
    static Ref<VtUILayoutDrawItem> mCurrent;  // the item whose eventUpdateInfo is running, or null
    static inline int Debug_Count = 0;        // the number of existing draw items

    // Hooks, in call order. Every override calls the base class.
    virtual void OnCreateDrawItem() {}  // called once, when the cell is made
    // Called when the cell gets an item to show. Return UpdateRect if the new item changes the cell's size.
    virtual eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem);
    virtual void OnUpdateDrawItem(VtUILayoutItem& layoutItem) {}  // called after the cell has been positioned
    // Called when the cell comes into view, and when it leaves view without returning to the pool.
    virtual void OnClippingRectInDrawItem(VtUILayoutItem& ownerItem, bool rectIn) {}
    virtual void OnDespawnedDrawItem();
    virtual void OnRemoveDrawItem() { m_OwnerRef.reset(); }

    VtUILayoutItem* OwnerItem() const { return m_OwnerRef.lock().get(); }
    void SetOwnerItem(VtUILayoutItem* item);
    VtUILayoutItem::DrawData* OwnerDrawData() const;
    template <class T>
    T* GetDrawData() const {
        return dynamic_cast<T*>(OwnerDrawData());
    }
    int RealIndex() const { return m_RealIndex; }  // the index of the entry that the cell shows; -1 for none
    void EventExecuteUpdateInfo();

    // The first widget of the cell. Override drawWidth or drawHeight if the cell's size depends on its content.
    UIWidget* mWidget() const;
    virtual float drawWidth() const;
    virtual float drawHeight() const;

    Ref<VtUILayout> mLayoutSystem;
    int CreateIndex = 0;  // the number of cells of this kind that were made before this one

    // VtUIDragDropItem calls these functions.
    virtual bool IsCanDragDrop() { return true; }
    virtual Node* MakeDraggingCloneObject(Node* parent, Node& source);  // if it returns null, the whole cell is copied
    // If the player drags a copy of the cell, the functions below run on the copy.
    virtual void OnDragDropClone(Node& source);
    virtual void OnDragDropStart();  // keeps the list from scrolling during the drag
    virtual void OnDragDropMove(glm::vec2 delta);
    virtual void OnDragDropRelease(Node* surface, bool cloneOnDrag);
    virtual void OnDragDropEnd();
    virtual void OnDragDropEvent(eDragDropEvent evt) {}

    void OnClick() override;
    void OnPress(bool pressed) override;
    void OnDrag(glm::vec2 delta) override;
    void OnScroll(float amount) override;

protected:
    void OnCreated() override { ++Debug_Count; }
    void OnDestroyed() override { --Debug_Count; }
    void Tell(eVtLayoutEvent layoutEvent);

    bool DragModeInClipRect = false, DragModeInOriginalRect = false;
    Rect DraggingOriginalRect;  // the cell's world rectangle when the drag began

private:
    mutable Ref<UIWidget> m_Widget;
    int m_RealIndex = -1;
    std::weak_ptr<VtUILayoutItem> m_OwnerRef;
    bool isClone = false;
};
constexpr VtUILayoutDrawItem_eOption operator|(VtUILayoutDrawItem_eOption a, VtUILayoutDrawItem_eOption b) {
    return VtUILayoutDrawItem_eOption(int32_t(a) | int32_t(b));
}

// The frame or background of a group.
class VtUILayoutDrawGroup : public VtUILayoutDrawItem {
    CLASS_TYPE(VtUILayoutDrawGroup)
};

// Lets a cell be dragged out of its list.
class VtUIDragDropItem final : public DragItem {
    CLASS_TYPE(VtUIDragDropItem)

public:
    Ref<VtUILayoutDrawItem> LayoutDrawItem;  // the cell; if null, nothing can be dragged

    void StartDragging() override;

protected:
    Node* MakeDraggingClone(Node* parent, Node& source) override;
    void OnClone(Node& source) override;
    void OnDragDropStart() override;
    void OnDragDropMove(glm::vec2 delta) override;
    void OnDragDropRelease(Node* surface) override;
    void OnDragDropEnd() override;
};

// Lets the player scroll a list by dragging this component's node, such as a button in a cell or the background between
// the cells.
class VtUILayoutDrag final : public Component, public TouchReceiver {
    CLASS_TYPE(VtUILayoutDrag)

public:
    Ref<VtUILayout> LayoutSystem;  // the list to scroll; if null, set to the list that contains the node

    void OnPress(bool pressed) override;
    void OnDrag(glm::vec2 delta) override;
    void OnScroll(float amount) override;

protected:
    void OnEnabled() override;
};
