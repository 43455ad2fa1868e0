// The visible part of a cell: the component on each template of a list. One draw item shows many items over its life. A
// feature derives its own class, and fills its widgets when it gets an item:
//
//     eVtLayoutSpawnResult VtUILayoutFriendSlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
//         VtUILayoutDrawItem::OnSpawnedDrawItem(ownerItem);
//         if (const SlotData* data = GetDrawData<SlotData>()) VtUtil::SetLabelText(m_Name.Get(), data->name);
//         return eVtLayoutSpawnResult::None;
//     }
//
// It carries a data context, for bindings in the template. Dragging a cell moves the list; with a VtUIDragDropItem
// beside it, the cell itself can be carried out of the list.
#pragma once

#include "engine/asset/Messages.h"
#include "engine/ui/Binding.h"
#include "engine/ui/DragItem.h"
#include "ui/layout/VtUILayoutItem.h"

class UIWidget;
enum class eVtLayoutEvent : int32_t;

// SimpleClone: what is carried shows nothing by itself. The others ask for events as it leaves the list's view, and the
// place where the cell was.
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
    EventList eventUpdateInfo;                       // run whenever the item's data have been applied
    static inline Ref<VtUILayoutDrawItem> mCurrent;  // whose list runs, else none
    static inline int Debug_Count = 0;               // how many exist

    // ---- Overrides call the base's. In this order:
    virtual void OnCreateDrawItem() {}  // once
    // It has got an item. UpdateRect: it is as large now as drawWidth and drawHeight tell. Buttons look normal: they do
    // so whenever they are switched on.
    virtual eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem);
    virtual void OnUpdateDrawItem(VtUILayoutItem& layoutItem) {}                      // it is in its place
    virtual void OnClippingRectInDrawItem(VtUILayoutItem& ownerItem, bool rectIn) {}  // comes into view, and leaves it
    virtual void OnDespawnedDrawItem();
    virtual void OnRemoveDrawItem() { m_OwnerRef.reset(); }

    // ---- What it shows
    VtUILayoutItem* OwnerItem() const { return m_OwnerRef.lock().get(); }
    void SetOwnerItem(VtUILayoutItem* item);
    VtUILayoutItem::DrawData* OwnerDrawData() const;
    template <class T>
    T* GetDrawData() const {
        return dynamic_cast<T*>(OwnerDrawData());
    }
    int RealIndex() const { return m_RealIndex; }  // of the data in the feature's list; -1 without an item
    void EventExecuteUpdateInfo();

    // The first widget on it or below it. Cells whose size depends on what they show override the sizes.
    UIWidget* mWidget() const;
    virtual float drawWidth() const;
    virtual float drawHeight() const;

    Ref<VtUILayout> mLayoutSystem;
    int CreateIndex = 0;  // among those of its kind

    // ---- Carrying it. VtUIDragDropItem calls these, all but the first two on what is carried.
    virtual bool IsCanDragDrop() { return true; }
    virtual Node* MakeDraggingCloneObject(Node* parent, Node& source);  // null: a full copy
    virtual void OnDragDropClone(Node& source);
    virtual void OnDragDropStart();  // the list stands still meanwhile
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
    Rect DraggingOriginalRect;  // where the cell was when it was taken, in the world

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

// Lets a cell be carried out of its list.
class VtUIDragDropItem final : public DragItem {
    CLASS_TYPE(VtUIDragDropItem)

public:
    Ref<VtUILayoutDrawItem> LayoutDrawItem;  // the cell; without one nothing can be dragged

    void StartDragging() override;

protected:
    Node* MakeDraggingClone(Node* parent, Node& source) override;
    void OnClone(Node& source) override;
    void OnDragDropStart() override;
    void OnDragDropMove(glm::vec2 delta) override;
    void OnDragDropRelease(Node* surface) override;
    void OnDragDropEnd() override;
};

// Passes touches of any other object in a list on to it.
class VtUILayoutDrag final : public Component, public TouchReceiver {
    CLASS_TYPE(VtUILayoutDrag)

public:
    Ref<VtUILayout> LayoutSystem;  // the nearest above when none

    void OnPress(bool pressed) override;
    void OnDrag(glm::vec2 delta) override;
    void OnScroll(float amount) override;

protected:
    void OnEnabled() override;
};
