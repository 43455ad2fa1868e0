// Something that the player takes with a finger, carries over the screen and lets go of over something else: itself, or
// a copy while it stays where it is.
#pragma once

#include "engine/ui/Touch.h"

enum class DragStart : uint8_t { AnyMove, Sideways, UpOrDown, Hold };
ENUM_TYPE(DragStart)

class DragItem : public Component, public TouchReceiver {
    CLASS_TYPE(DragItem)

public:
    // What starts it: a movement of any kind, or of one kind so that a list can take the others; or a held finger.
    DragStart startsBy = DragStart::AnyMove;
    float holdSeconds = 1;
    bool cloneOnDrag = false;
    // Where what is dragged hangs meanwhile, to be in front of everything. None: where it was.
    static inline Ref<Node> dragLayer;

    // Those that are being dragged. One stays here until its last operation has ended.
    static const std::vector<Ref<DragItem>>& GetDragged();
    bool IsDragging() const { return dragging; }
    // Begins with the touch that holds it.
    virtual void StartDragging();
    // Lets go over an object, or over what the touch is over, within this call. A copy is destroyed.
    void StopDragging() { StopDragging(touch ? touch->over.Get() : nullptr); }
    void StopDragging(Node* surface);

    void OnPress(bool pressed) override;
    void OnDragStart() override;
    void OnDrag(glm::vec2 delta) override;
    void OnDragEnd() override;

protected:
    void OnDisabled() override;

    // In this order. Overrides call the base's first. Those after MakeDraggingClone are called on what is dragged.
    virtual Node* MakeDraggingClone(Node* parent, Node& source);
    virtual void OnClone(Node& source) {}
    virtual void OnDragDropStart();
    virtual void OnDragDropMove(glm::vec2 delta);  // in units of its parent
    virtual void OnDragDropRelease(Node* surface);
    virtual void OnDragDropEnd();

    std::shared_ptr<TouchPoint> touch;

private:
    Routine WaitForHold();

    Ref<Node> home;  // its parent before it was dragged
    int homeIndex = 0;
    bool dragging = false;
    bool isClone = false;
};
