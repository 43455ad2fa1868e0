// An item for drag and drop. The player drags either the item itself or a clone of it.
#pragma once

#include "engine/ui/Touch.h"

enum class DragStart : uint8_t { AnyMove, Sideways, UpOrDown, Hold };
ENUM_TYPE(DragStart)

class DragItem : public Component, public TouchReceiver {
    CLASS_TYPE(DragItem)

public:
    // The gesture that starts a drag: any movement, a sideways movement, a vertical movement, or a long press.
    DragStart startsBy = DragStart::AnyMove;
    float holdSeconds = 1;
    bool cloneOnDrag = false;
    // The parent node of all dragged items. It is drawn in front. If it is null, the items keep their parents.
    static Ref<Node> dragLayer;

    // The items being dragged. An item stays listed until its last callback has returned.
    static const std::vector<Ref<DragItem>>& GetDragged();
    // Starts a drag with the touch that is pressing the item.
    virtual void StartDragging();
    // Drops the item on `surface`, by default on the node under the touch. If the item is a clone, destroys it.
    void StopDragging() { StopDragging(touch ? touch->over.Get() : nullptr); }
    void StopDragging(Node* surface);

    void OnPress(bool pressed) override;
    void OnDragStart() override;
    void OnDrag(glm::vec2 delta) override;
    void OnDragEnd() override;

protected:
    void OnDisabled() override;

    // Called in this order. An overriding function should call the base class first. If a clone is dragged, all except
    // MakeDraggingClone are called on the clone.
    virtual Node* MakeDraggingClone(Node* parent, Node& source);
    virtual void OnClone(Node& source) {}
    virtual void OnDragDropStart();
    virtual void OnDragDropMove(glm::vec2 delta);  // `delta` is in the parent's coordinates
    virtual void OnDragDropRelease(Node* surface);
    virtual void OnDragDropEnd();

    std::shared_ptr<TouchPoint> touch;

private:
    Routine WaitForHold();

    Ref<Node> home;  // the item's parent before the drag
    int homeIndex = 0;
    bool dragging = false;
    bool isClone = false;
};
