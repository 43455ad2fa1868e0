// Dispatches touch, mouse and key input. A touch goes to the topmost node with a collider that a UICamera sees, or else
// to the fall-through node (the game world's camera). Every TouchReceiver component on that node receives it.
//
// If the player taps twice quickly, and the first tap makes another node appear there, the second tap is ignored.
//
// Events come from the window or, in tests, from a TouchPlayer. They are processed at the start of the next frame.
#pragma once

#include <span>

#include "engine/gfx/Window.h"
#include "engine/scene/Node.h"

class UICamera;

// The interface of components that receive their node's touches. During a call, Touch::Current() describes the touch.
class TouchReceiver {
public:
    virtual ~TouchReceiver() = default;

    virtual void OnPress(bool pressed) {}
    virtual void OnClick() {}                // pressed and released here
    virtual void OnDoubleClick() {}          // after the second click
    virtual void OnLongPress() {}            // held for a while without moving
    virtual void OnHover(bool over) {}       // the mouse or a touching finger enters or leaves
    virtual void OnDragStart() {}            // a press that began here starts to move
    virtual void OnDrag(glm::vec2 delta) {}  // in pixels of the screen
    virtual void OnDragEnd() {}
    virtual void OnDragOver() {}                    // a drag enters this node
    virtual void OnDragOut() {}                     // a drag leaves this node, or ends over it
    virtual void OnDrop() {}                        // a drag ends over this node
    virtual void OnScroll(float amount) {}          // the wheel, up is positive
    virtual void OnSelect(bool selected) {}         // a press on this node selects it, a press elsewhere deselects it
    virtual void OnKey(const InputEvent& event) {}  // keys and typed text, while this node is selected
};

// A finger or mouse button that is down, or the moving mouse.
// Receivers may change `pressed`, `dragged` and `click`.
struct TouchPoint {
    enum class Phase : uint8_t { Began, Moved, Still, Ended, Cancelled };  // in this frame
    enum class Click : uint8_t { None, Always, BasedOnDelta };             // BasedOnDelta: no click after a move

    int id = 0;               // 0 or more for a finger; -1, -2 or -3 for the left, right or middle mouse button
    glm::vec2 position{0};    // in screen pixels, from the screen's lower left corner
    glm::vec2 delta{0};       // movement since the previous event (in callbacks) or previous frame (elsewhere)
    glm::vec2 totalDelta{0};  // since the press began
    Phase phase = Phase::Began;
    double pressedAt = 0;         // Clock::RealTime
    Click click = Click::Always;  // whether a release over the pressed object is a click
    Ref<UICamera> camera;         // the camera that shows the object under the finger or mouse
    Ref<Node> over;               // the object under the finger or mouse now
    Ref<Node> pressed;            // the object that was under the finger or mouse when the press began
    Ref<Node> dragged;            // the node that receives the drag events

    bool isSecond = false;  // the touch began shortly after a click on the same node, as in a double tap
    bool dragging = false;  // the finger or mouse has moved beyond the drag threshold
    bool longPressed = false;
    glm::vec2 frameStart{0};
};

namespace Touch {

// Queues events for the next frame.
void Feed(std::span<const InputEvent> events);
void Feed(const InputEvent& event);

// During a callback, the touch that caused the callback. Otherwise, the touch that was handled last.
TouchPoint& Current();
// The last touch's screen position, and the world position of the last hit.
glm::vec2 LastPosition();
glm::vec3 LastHitPoint();

// The touches that are down, and those that ended in this frame, in the order in which they began.
const std::vector<std::shared_ptr<TouchPoint>>& GetAll();
int Count();  // the number of touches that are down
// Ends all touches without causing any clicks.
void ClearTouches();

// The node that receives key events. Touching a node selects it.
Node* GetSelected();
void SetSelected(Node* object);
// The node that receives touches that hit nothing.
Node* GetFallThrough();
void SetFallThrough(Node* object);

// The topmost touchable node at a screen point, or null. Optionally returns the camera and the hit point.
Node* HitTest(glm::vec2 screenPoint, Ref<UICamera>* camera = nullptr, glm::vec3* worldPoint = nullptr);

// Global touch events. OnNewPress fires before the pressed node's OnSelect and OnPress.
Event<>& OnNewPress();
Event<Node&, bool>& OnAnyPress();
Event<Node&>& OnAnyClick();
Event<Node&>& OnAnyDragStart();
Event<Node&, glm::vec2>& OnAnyDrag();
Event<Node&, float>& OnAnyScroll();

// Whether a key went down in this frame (repeats don't count), and whether a key is down now.
bool WentDown(Key key);
bool IsHeld(Key key);
// Makes WentDown return false for a key. A text field does this with the Back key, so that the key closes no window.
void TakeKey(Key key);

// Calls a method on each of a node's receivers: Touch::Tell(node, &TouchReceiver::OnClick).
template <class... Args, class... Given>
void Tell(Node& node, void (TouchReceiver::*operation)(Args...), Given&&... args);
std::vector<std::pair<Ref<Component>, TouchReceiver*>> FindReceivers(Node& node);
// Runs a call and reports any exception.
void Guard(const std::function<void()>& call);

// Processes the queued events. Runs every frame.
void Run();
void Reset();

}  // namespace Touch

// Passes its node's touches to listeners: node.GetOrAdd<TouchListener>().onPress.Add(...).
class TouchListener final : public Component, public TouchReceiver {
    CLASS_TYPE(TouchListener)

public:
    Event<bool> onPress, onHover, onSelect;
    Event<> onClick, onDoubleClick, onLongPress, onDragStart, onDragEnd, onDragOver, onDragOut, onDrop;
    Event<glm::vec2> onDrag;
    Event<float> onScroll;

    void OnPress(bool pressed) override { onPress(pressed); }
    void OnClick() override { onClick(); }
    void OnDoubleClick() override { onDoubleClick(); }
    void OnLongPress() override { onLongPress(); }
    void OnHover(bool over) override { onHover(over); }
    void OnDragStart() override { onDragStart(); }
    void OnDrag(glm::vec2 delta) override { onDrag(delta); }
    void OnDragEnd() override { onDragEnd(); }
    void OnDragOver() override { onDragOver(); }
    void OnDragOut() override { onDragOut(); }
    void OnDrop() override { onDrop(); }
    void OnScroll(float amount) override { onScroll(amount); }
    void OnSelect(bool selected) override { onSelect(selected); }
};

template <class... Args, class... Given>
void Touch::Tell(Node& node, void (TouchReceiver::*operation)(Args...), Given&&... args) {
    for (auto& found : FindReceivers(node))
        if (found.first && node.IsActiveInScene()) Guard([&] { (found.second->*operation)(args...); });
}
