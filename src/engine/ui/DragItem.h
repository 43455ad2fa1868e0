// An item for drag and drop. The player drags either the item itself or a clone of it.
#pragma once

#include "engine/ui/Touch.h"

enum class DragStart : uint8_t { AnyMove, Sideways, UpOrDown, Hold };
ENUM_TYPE(DragStart)

class DragItem : public Component, public TouchReceiver {
    CLASS_TYPE(DragItem)

public:
    // What starts a drag: any movement, only sideways or only vertical movement, or a long press.
    DragStart startsBy = DragStart::AnyMove;
    float holdSeconds = 1;
    bool cloneOnDrag = false;
    // The parent of items while they are dragged, so that they draw in front. If null they keep their parent.
    static Ref<Node> dragLayer;

    // The items being dragged. An item stays listed until its last callback has returned.
    static const std::vector<Ref<DragItem>>& GetDragged();
    // Starts a drag with the touch that is pressing the item.
    virtual void StartDragging();
    // Drops the item now, on a given node or on the one under the touch. A clone is destroyed.
    void StopDragging() { StopDragging(touch ? touch->over.Get() : nullptr); }
    void StopDragging(Node* surface);

    void OnPress(bool pressed) override;
    void OnDragStart() override;
    void OnDrag(glm::vec2 delta) override;
    void OnDragEnd() override;

protected:
    void OnDisabled() override;

    // Called in this order; overrides call the base first. If a clone is dragged, OnClone and all
    // callbacks after it run on the clone.
    virtual Node* MakeDraggingClone(Node* parent, Node& source);
    virtual void OnClone(Node& source) {}
    virtual void OnDragDropStart();
    virtual void OnDragDropMove(glm::vec2 delta);  // in the space of the item's parent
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
