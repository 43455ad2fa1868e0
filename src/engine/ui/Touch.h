// What the player does with fingers, mouse and keys, told to the objects it is meant for. Under a finger that is the
// topmost object with a collider on it that a UICamera sees; where there is none, the fall-through object: the field.
// Every component there that is a TouchReceiver hears of it.
//
// The program feeds it with the window's events; a test with those of a TouchPlayer. Both are worked off at the start
// of the next frame.
#pragma once

#include <span>

#include "engine/gfx/Window.h"
#include "engine/scene/Node.h"

class UICamera;

// A component that wants to hear of touches on its object derives from this, too. Which finger it is, and all about
// it, tells Touch::Current() during the call.
class TouchReceiver {
public:
    virtual ~TouchReceiver() = default;

    virtual void OnPress(bool pressed) {}
    virtual void OnClick() {}                // pressed and released here
    virtual void OnDoubleClick() {}          // after the second click
    virtual void OnLongPress() {}            // held for a while without moving
    virtual void OnHover(bool over) {}       // the mouse comes over it and leaves it, or a finger that is down
    virtual void OnDragStart() {}            // pressed here, the pointer begins to move
    virtual void OnDrag(glm::vec2 delta) {}  // in pixels of the screen
    virtual void OnDragEnd() {}
    virtual void OnDragOver() {}  // a pointer that drags something comes over this object, or leaves it
    virtual void OnDragOut() {}
    virtual void OnDrop() {}                        // ... or lets go of it here
    virtual void OnScroll(float amount) {}          // the wheel, up is positive
    virtual void OnSelect(bool selected) {}         // pressed last, until something else is
    virtual void OnKey(const InputEvent& event) {}  // while it is selected: keys, and texts typed
};

// A finger or mouse button that is down, or the mouse as it moves. Those who hear of it may change what it presses and
// drags, and whether letting go will be a click.
struct TouchPoint {
    enum class Phase : uint8_t { Began, Moved, Still, Ended, Cancelled };  // in this frame
    enum class Click : uint8_t { None, Always, BasedOnDelta };             // the last: not after it has moved

    int id = 0;               // fingers from 0; mouse buttons -1 left, -2 right, -3 middle
    glm::vec2 position{0};    // pixels of the screen from its lower left corner
    glm::vec2 delta{0};       // since the event before; in GetAll since the frame before
    glm::vec2 totalDelta{0};  // since it went down
    Phase phase = Phase::Began;
    double pressedAt = 0;         // Clock::RealTime
    Click click = Click::Always;  // whether letting go where it went down is a click
    Ref<UICamera> camera;         // whose view it is over
    Ref<Node> over;               // the object under it now
    Ref<Node> pressed;            // ... when it went down
    Ref<Node> dragged;            // what hears of its movements

    bool dragging = false;  // it has moved far enough
    bool longPressed = false;
    glm::vec2 frameStart{0};
};

namespace Touch {

// Takes events that happened since the last frame.
void Feed(std::span<const InputEvent> events);
void Feed(const InputEvent& event);

// The touch that is being told of; outside such a call, the last one.
TouchPoint& Current();
// Where it was last, and where in the world the object lay that it met last.
glm::vec2 LastPosition();
glm::vec3 LastHitPoint();

// The touches that are down, in the order in which they went down, with those that ended in this frame.
const std::vector<std::shared_ptr<TouchPoint>>& GetAll();
int Count();  // without those that ended
// Lets go of everything at once, without clicks.
void ClearTouches();

// What was pressed last, also when it was the fall-through object. Null when it is gone.
Node* GetSelected();
void SetSelected(Node* object);
// What hears of touches that meet nothing.
Node* GetFallThrough();
void SetFallThrough(Node* object);

// The topmost object for touches at a point of the screen; null for none. Says by which camera and where.
Node* HitTest(glm::vec2 screenPoint, Ref<UICamera>* camera = nullptr, glm::vec3* worldPoint = nullptr);

// For those who listen to everything. A new press is announced before anyone hears of it.
Event<>& OnNewPress();
Event<Node&, bool>& OnAnyPress();
Event<Node&>& OnAnyClick();
Event<Node&>& OnAnyDoubleClick();
Event<Node&>& OnAnyDragStart();
Event<Node&, glm::vec2>& OnAnyDrag();
Event<Node&>& OnAnyDragEnd();
Event<Node&, float>& OnAnyScroll();

// Keys: whether one went down in this frame (repeats don't count), and whether it is held.
bool WentDown(Key key);
bool IsHeld(Key key);
// For who has used a key up, as a text field does with the one that closes it: nobody else sees it go down.
void TakeKey(Key key);

// Calls an operation of every receiver on an object: Touch::Tell(node, &TouchReceiver::OnClick).
template <class... Args, class... Given>
void Tell(Node& node, void (TouchReceiver::*operation)(Args...), Given&&... args);
std::vector<std::pair<Ref<Component>, TouchReceiver*>> FindReceivers(Node& node);
// Reports an error that leaves the call.
void Guard(const std::function<void()>& call);

// Works off what was fed. Part of every frame.
void Run();
void Reset();

}  // namespace Touch

// Passes the touches of its object on to listeners: node.GetOrAdd<TouchListener>().onPress.Add(...).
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
