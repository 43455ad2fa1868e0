/*
 * Turns queued input events into messages for the nodes under the mouse and the fingers. Feed
 * collects events. Run drops finished touches, passes the events to Handle, then looks for long
 * presses and for a new node under the resting mouse. A press goes through BeginTouch, MoveTouch
 * and EndTouch, which find nodes with HitTest and tell receivers and global listeners. They share
 * one State, whose current touch is set before receivers hear of a press, move, release or long
 * press.
 */
#include "engine/ui/Touch.h"

#include "engine/gfx/Screen.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Engine.h"
#include "engine/ui/HastyTaps.h"
#include "engine/ui/Panel.h"
#include "engine/ui/UIRoot.h"
#include "engine/ui/UIWidget.h"

DESCRIBE_EMPTY(TouchListener, Component)

namespace {

constexpr double DoubleClickSeconds = 0.35;

// A touch that remembers which point of the pressed node it has hit, in the node's local space.
struct HoldingTouch final : TouchPoint {
    Ref<Node> held;
    glm::vec3 heldPoint{0};
};

struct State {
    std::vector<InputEvent> events;
    std::vector<std::shared_ptr<TouchPoint>> touches;
    std::shared_ptr<TouchPoint> mouse = std::make_shared<TouchPoint>();  // the mouse while no button is pressed
    std::shared_ptr<TouchPoint> current = std::make_shared<TouchPoint>();
    glm::vec2 lastPosition{0};
    glm::vec3 lastHit{0};
    Ref<Node> selected, fallThrough;
    Ref<Node> clicked, firstClicked;  // firstClicked awaits the second click of a double click
    double clickedAt = -1;
    glm::vec2 clickedPosition{0};
    Ref<Node> uncovered;                      // the node under the last ignored tap; see IsSeenByNow
    double uncoveredAt = -1, ignoredAt = -1;  // times of the first and the last tap on `uncovered`
    std::set<Key> held, wentDown;

    Event<> newPress;
    Event<Node&, bool> press;
    Event<Node&> click, dragStart;
    Event<Node&, glm::vec2> drag;
    Event<Node&, float> scroll;
};
State& Here() {
    static auto& state = *new State;
    return state;
}

const bool joined = (Engine::On(Engine::Stage::Input, Touch::Run), true);

bool IsMouse(const TouchPoint& touch) { return touch.id < 0; }

const UICamera* CameraOf(const TouchPoint& touch) {
    if (touch.camera) return touch.camera.Get();
    return UICamera::GetAll().empty() ? nullptr : UICamera::GetAll().front();
}

// Without a camera, a finger on a screen of 1920 x 1080 must move 16 * 1080 / 720 = 24 pixels. The
// mouse's threshold isn't scaled.
float DragThreshold(const TouchPoint& touch) {
    const UICamera* camera = CameraOf(touch);
    if (IsMouse(touch)) return camera ? camera->mouseDragThreshold : 8;
    // The threshold depends on the screen's shorter side, so that wide screens don't need longer drags.
    const glm::ivec2 screen = Screen::Size();
    return (camera ? camera->fingerDragThreshold : 16) * float(std::min(screen.x, screen.y)) / 720;
}

// Returns the node's own widget. If the node has no widget, returns the foremost widget of its descendants.
const UIWidget* FindFace(const Node& node) {
    if (const UIWidget* own = node.Get<UIWidget>()) return own;
    const UIWidget* foremost = nullptr;
    for (const UIWidget* widget : node.GetAllBelow<UIWidget>())
        if (!foremost || widget->IsBefore(*foremost)) foremost = widget;
    return foremost;
}

// Whether a is in front of b. If both have the same face, as a parent without a widget and its
// child can, the lower node in the tree wins. A node with a face beats one without, and without
// faces the panels decide. On a tie, false makes HitTest keep its earlier hit.
bool Covers(const Node& a, const Node& b) {
    const UIWidget *faceA = FindFace(a), *faceB = FindFace(b);
    if (faceA && faceB) return faceA != faceB ? faceA->IsBefore(*faceB) : a.IsBelow(b);
    if (faceA || faceB) return faceA != nullptr;
    const Panel *panelA = a.GetAbove<Panel>(), *panelB = b.GetAbove<Panel>();
    return panelA && panelB && panelA != panelB ? panelA->IsBefore(*panelB) : false;
}

// Finds the object under a touch, and stores the point at which the touch hits it.
Node* FindUnder(TouchPoint& touch) {
    glm::vec3 point;
    Node* found = Touch::HitTest(touch.position, &touch.camera, &point);
    if (!found) return Here().fallThrough.Get();
    Here().lastHit = point;
    return found;
}

template <class... Args, class... Given>
void Tell(const Ref<Node>& node, void (TouchReceiver::*operation)(Args...), Given... args) {
    if (node) Touch::Tell(*node, operation, args...);
}

template <class... Args, class... Given>
void TellAll(const Event<Node&, Args...>& listeners, const Ref<Node>& node, Given... args) {
    if (node) Touch::Guard([&] { listeners(*node, args...); });
}

void ChangeOver(TouchPoint& touch, Node* now) {
    if (touch.over == now) return;
    // `over` changes before any receiver is told, and the old node hears of it before the new one.
    const Ref<Node> before = std::exchange(touch.over, now);
    if (touch.dragging) Tell(before, &TouchReceiver::OnDragOut);
    Tell(before, &TouchReceiver::OnHover, false);
    Tell(touch.over, &TouchReceiver::OnHover, true);
    if (touch.dragging) Tell(touch.over, &TouchReceiver::OnDragOver);
}

// Returns false if a quick second tap on the node `under` must be ignored, because the first tap has only just
// uncovered this node.
bool IsSeenByNow(Node* under, double time) {
    // Suppose a click at 10.0 s closes a window, and taps on the button behind it follow at 10.2,
    // 10.4 and 10.6. The first sets uncoveredAt and returns false. At 10.4 only 0.2 s have passed,
    // so that tap is ignored too. At 10.6 it is 0.4 s, and the tap counts. A newer click or
    // another node restarts the wait.
    State& here = Here();
    if (here.ignoredAt < here.clickedAt || here.uncovered != under) {
        here.uncovered = under;
        here.uncoveredAt = time;
    }
    here.ignoredAt = time;
    return time - here.uncoveredAt >= DoubleClickSeconds;
}

void BeginTouch(int id, glm::vec2 position) {
    State& here = Here();
    auto touch = std::make_shared<HoldingTouch>();
    touch->id = id;
    touch->position = touch->frameStart = here.lastPosition = position;
    touch->pressedAt = Clock::RealTime();
    Node* under = FindUnder(*touch);
    // The threshold needs the camera that FindUnder has just stored. Measuring from the last
    // ignored tap as well keeps a fast series of taps together.
    touch->isSecond = touch->pressedAt - std::max(here.clickedAt, here.ignoredAt) < DoubleClickSeconds &&
                      glm::distance(position, here.clickedPosition) < 2 * DragThreshold(*touch);
    if (touch->isSecond && here.clicked != under) {
        // On return the touch isn't in the list, so its release finds no touch and nobody is told.
        if (!IsSeenByNow(under, touch->pressedAt)) return;
        touch->isSecond = false;
    }
    // The touch takes over the node that the mouse hovers, so that ChangeOver sends no second
    // OnHover for the same node. EndTouch hands it back.
    if (id < 0) touch->over = std::exchange(here.mouse->over, nullptr);
    here.touches.push_back(touch);
    here.current = touch;
    ChangeOver(*touch, under);
    touch->pressed = touch->dragged = touch->held = touch->over;
    if (under) touch->heldPoint = under->ToLocal(here.lastHit);
    Touch::Guard([&] { here.newPress(); });
    // A press on empty space passes null and so clears the selection. Receivers of OnPress already
    // see the new selection.
    Touch::SetSelected(touch->pressed.Get());
    TellAll(here.press, touch->pressed, true);
    Tell(touch->pressed, &TouchReceiver::OnPress, true);
}

void MoveTouch(TouchPoint& touch, glm::vec2 position) {
    State& here = Here();
    touch.delta = position - touch.position;
    touch.totalDelta += touch.delta;
    touch.position = here.lastPosition = position;
    // Began lasts for the whole frame, and Run needs this to hold back a release that comes in the
    // same frame.
    touch.phase = touch.phase == TouchPoint::Phase::Began ? touch.phase : TouchPoint::Phase::Moved;
    const bool isDown = &touch != here.mouse.get();
    // totalDelta is the offset from the press, not the length of the path: 10 to the right and 10
    // back give 0. The drag starts before ChangeOver, so a node that the touch leaves with this
    // move gets OnDragOver first and then OnDragOut.
    if (isDown && !touch.dragging && glm::length(touch.totalDelta) >= DragThreshold(touch)) {
        touch.dragging = true;
        TellAll(here.dragStart, touch.dragged);
        Tell(touch.dragged, &TouchReceiver::OnDragStart);
        Tell(touch.over, &TouchReceiver::OnDragOver);
    }
    ChangeOver(touch, FindUnder(touch));
    if (!touch.dragging) return;
    TellAll(here.drag, touch.dragged, touch.delta);
    Tell(touch.dragged, &TouchReceiver::OnDrag, touch.delta);
}

void Click(TouchPoint& touch) {
    State& here = Here();
    const Ref<Node> node = touch.pressed;
    const bool isTap = !touch.dragging;  // a drag is never part of a double tap
    // Must be computed before clickedAt is overwritten below. A double click sets firstClicked to
    // null, so with clicks at 0, 0.2 and 0.4 s the second is a double click and the third starts a
    // new pair.
    const bool second = isTap && here.firstClicked == node && Clock::RealTime() - here.clickedAt < DoubleClickSeconds;
    // A tap on a node without receivers must not block a quick tap on another node.
    if (isTap && node && !Touch::FindReceivers(*node).empty()) {
        // Recorded before the listeners run, so that one of them can still call ForgetClickBelow.
        here.clicked = node;
        here.firstClicked = second ? nullptr : node;
        here.clickedAt = Clock::RealTime();
        here.clickedPosition = touch.position;
    }
    TellAll(here.click, node);
    Tell(node, &TouchReceiver::OnClick);
    if (!second) return;
    Tell(node, &TouchReceiver::OnDoubleClick);
}

bool MayClick(const TouchPoint& touch) {
    return touch.click == TouchPoint::Click::Always ||
           (touch.click == TouchPoint::Click::BasedOnDelta && !touch.dragging);
}

// Whether the pressed node has moved away from under the finger, as a button does in a window that slides in. The tap
// then still counts as a click.
bool HasSlippedAway(const TouchPoint& touch) {
    // The cast holds because EndTouch gets its touches from State::touches, which BeginTouch fills
    // with HoldingTouch objects. The resting mouse is a plain TouchPoint and must not be passed.
    const HoldingTouch& holding = static_cast<const HoldingTouch&>(touch);
    if (touch.dragging || !touch.pressed || touch.pressed != holding.held) return false;
    const UICamera* camera = UICamera::FindForLayer(touch.pressed->GetLayer());
    if (!camera || camera->inWorld) return false;
    // The stored point moves with the node. If the press began at (100, 100) and the node slid 40
    // pixels to the right, `now` is (140, 100).
    const glm::vec2 now(camera->GetCamera().WorldToScreen(touch.pressed->ToWorld(holding.heldPoint)));
    // touch.position - touch.totalDelta is the point where the press began.
    const bool hasMoved = glm::distance(now, touch.position - touch.totalDelta) >= 1;
    return hasMoved && Touch::HitTest(now) == touch.pressed;  // false if another node covers the pressed node
}

// A cancelled touch leads to no click or drop, but receivers still get the end of the drag, the
// release and the end of the hover, so that they can reset themselves.
void EndTouch(TouchPoint& touch, bool cancelled) {
    State& here = Here();
    touch.phase = cancelled ? TouchPoint::Phase::Cancelled : TouchPoint::Phase::Ended;
    touch.delta = glm::vec2(0);
    if (!cancelled) ChangeOver(touch, FindUnder(touch));
    if (touch.dragging) {
        Tell(touch.over, &TouchReceiver::OnDragOut);
        Tell(touch.dragged, &TouchReceiver::OnDragEnd);
    }
    TellAll(here.press, touch.pressed, false);
    Tell(touch.pressed, &TouchReceiver::OnPress, false);
    if (!cancelled && touch.pressed) {
        // With Click::Always, even a drag that ends on the pressed node is a click. Otherwise, a
        // drag that ends away from the dragged node is a drop.
        if (MayClick(touch) && (touch.pressed == touch.over || HasSlippedAway(touch)))
            Click(touch);
        else if (touch.dragging && touch.dragged != touch.over)
            Tell(touch.over, &TouchReceiver::OnDrop);
    }
    if (IsMouse(touch) && !cancelled) {  // after the release, the mouse is still over a node; a finger isn't
        here.mouse->position = touch.position;
        here.mouse->over = touch.over;
    } else {
        Tell(touch.over, &TouchReceiver::OnHover, false);
    }
    touch.over = nullptr;
}

std::shared_ptr<TouchPoint> FindTouch(int id) {
    // Finished touches stay in the list until the next Run, and a new touch may already use the
    // same number.
    for (const auto& touch : Here().touches)
        if (touch->id == id && touch->phase < TouchPoint::Phase::Ended) return touch;
    return nullptr;
}

void Handle(const InputEvent& event) {
    using Kind = InputEvent::Kind;
    State& here = Here();
    switch (event.kind) {
        case Kind::PointerDown:
            if (!FindTouch(event.pointer)) BeginTouch(event.pointer, event.position);
            break;
        case Kind::PointerMove:
            if (const auto touch = FindTouch(event.pointer)) {
                here.current = touch;
                MoveTouch(*touch, event.position);
            } else if (event.pointer < 0) {
                here.current = here.mouse;
                here.mouse->id = event.pointer;
                MoveTouch(*here.mouse, event.position);
            }
            break;
        case Kind::PointerUp:
        case Kind::PointerCancel:
            if (const auto touch = FindTouch(event.pointer)) {
                here.current = touch;
                // The release may come at a new position. Moving there first can still start a
                // drag or change the node underneath.
                if (event.kind == Kind::PointerUp && event.position != touch->position)
                    MoveTouch(*touch, event.position);
                EndTouch(*touch, event.kind == Kind::PointerCancel);
            }
            break;
        case Kind::Wheel: {
            here.current = here.mouse;
            here.mouse->position = here.lastPosition = event.position;
            const Ref<Node> under = FindUnder(*here.mouse);
            TellAll(here.scroll, under, event.amount);
            Tell(under, &TouchReceiver::OnScroll, event.amount);
            break;
        }
        case Kind::KeyDown:
            // After a pause has cleared `held`, a repeated event makes the key held again but
            // doesn't count as going down.
            if (here.held.insert(event.key).second && !event.repeated) here.wentDown.insert(event.key);
            Tell(here.selected, &TouchReceiver::OnKey, event);
            break;
        case Kind::KeyUp:
            here.held.erase(event.key);
            Tell(here.selected, &TouchReceiver::OnKey, event);
            break;
        case Kind::Text:
        case Kind::Compose:
            Tell(here.selected, &TouchReceiver::OnKey, event);
            break;
        case Kind::Pause:
            // Releases may be missed during a pause, so nothing may stay pressed.
            here.held.clear();
            Touch::ClearTouches();
            break;
        default:
            break;
    }
}

// Finds the node that is under the mouse now. The node can change while the mouse rests, for example by scrolling.
void LookUnderMouse() {
    TouchPoint& mouse = *Here().mouse;
    if (!mouse.over || !Here().touches.empty()) return;
    Node* under = Touch::HitTest(mouse.position);
    ChangeOver(mouse, under ? under : Here().fallThrough.Get());
}

void FindLongPresses() {
    for (const auto& touch : std::vector(Here().touches)) {
        if (touch->phase >= TouchPoint::Phase::Ended || touch->dragging || touch->longPressed) continue;
        const UICamera* camera = CameraOf(*touch);
        if (Clock::RealTime() - touch->pressedAt < (camera ? camera->longPressSeconds : 0.5f)) continue;
        // Set before the call, so that each press is reported once.
        touch->longPressed = true;
        Here().current = touch;
        Tell(touch->pressed, &TouchReceiver::OnLongPress);
    }
}

}  // namespace

void Touch::Feed(std::span<const InputEvent> events) {
    Here().events.insert(Here().events.end(), events.begin(), events.end());
}
void Touch::Feed(const InputEvent& event) { Here().events.push_back(event); }

TouchPoint& Touch::Current() { return *Here().current; }
glm::vec2 Touch::LastPosition() { return Here().lastPosition; }
glm::vec3 Touch::LastHitPoint() { return Here().lastHit; }
const std::vector<std::shared_ptr<TouchPoint>>& Touch::GetAll() { return Here().touches; }
int Touch::Count() {
    return int(std::count_if(Here().touches.begin(), Here().touches.end(),
                             [](auto& touch) { return touch->phase < TouchPoint::Phase::Ended; }));
}

// After this, the node no longer matches `clicked`, so a quick new tap on it is treated like a tap
// on a node that was just uncovered.
void Touch::ForgetClickBelow(const Node& object) {
    if (Here().clicked && Here().clicked->IsBelow(object)) Here().clicked = nullptr;
}

void Touch::ClearTouches() {
    for (const auto& touch : std::vector(Here().touches)) {
        if (touch->phase >= TouchPoint::Phase::Ended) continue;
        Here().current = touch;
        EndTouch(*touch, true);
    }
}

Node* Touch::GetSelected() { return Here().selected.Get(); }

void Touch::SetSelected(Node* object) {
    if (Here().selected == object) return;
    const Ref<Node> before = std::exchange(Here().selected, object), now = object;
    ::Tell(before, &TouchReceiver::OnSelect, false);
    // The receiver that loses the selection may select something else. Then `now` is outdated and
    // must not be told that it is selected.
    if (Here().selected == now) ::Tell(now, &TouchReceiver::OnSelect, true);
}

Node* Touch::GetFallThrough() { return Here().fallThrough.Get(); }
void Touch::SetFallThrough(Node* object) { Here().fallThrough = object; }

Node* Touch::HitTest(glm::vec2 screenPoint, Ref<UICamera>* seenBy, glm::vec3* worldPoint) {
    // The order of the cameras decides: the first one with a hit wins, and later ones are tried
    // only if the earlier ones hit nothing. The out parameters are written only on a hit.
    for (UICamera* from : UICamera::GetAll()) {
        const Camera& camera = from->GetCamera();
        if (!from->takesTouches || !camera.IsRunning() || !camera.GetPixelRect().Contains(screenPoint)) continue;
        const Ray ray = camera.ScreenRay(screenPoint);
        const uint32_t layers = camera.layerMask & from->touchLayers;
        std::vector<Physics::Hit> hits = Physics::CastAll(ray, camera.farClip - camera.nearClip, layers);
        for (Physics::Hit& flat : Physics::CastAllFlat(ray, camera.farClip - camera.nearClip, layers))
            hits.push_back(std::move(flat));
        // `best` points into `hits`, so all hits must be in the vector by now. A later push_back
        // could move them.
        const Physics::Hit* best = nullptr;
        for (const Physics::Hit& hit : hits) {
            const Node& node = hit.collider->GetNode();
            // In the world the nearest hit wins. In the UI, distance doesn't matter: Covers
            // decides which node is in front.
            if (from->inWorld) {
                if (!best || hit.distance < best->distance) best = &hit;
                continue;
            }
            const Panel* panel = node.GetAbove<Panel>();
            if (panel && !panel->Shows(hit.point)) continue;
            if (!best || Covers(node, best->collider->GetNode())) best = &hit;
        }
        if (!best) continue;
        Node& found = best->collider->GetNode();
        if (seenBy) *seenBy = from;
        if (worldPoint)
            *worldPoint = from->inWorld ? best->point : glm::vec3(best->point.x, best->point.y, found.GetPosition().z);
        return &found;
    }
    return nullptr;
}

Event<>& Touch::OnNewPress() { return Here().newPress; }
Event<Node&, bool>& Touch::OnAnyPress() { return Here().press; }
Event<Node&>& Touch::OnAnyClick() { return Here().click; }
Event<Node&>& Touch::OnAnyDragStart() { return Here().dragStart; }
Event<Node&, glm::vec2>& Touch::OnAnyDrag() { return Here().drag; }
Event<Node&, float>& Touch::OnAnyScroll() { return Here().scroll; }

bool Touch::WentDown(Key key) { return Here().wentDown.contains(key); }
bool Touch::IsHeld(Key key) { return Here().held.contains(key); }
// Hides the key press from later callers of WentDown in this frame. IsHeld doesn't change.
void Touch::TakeKey(Key key) { Here().wentDown.erase(key); }

// Each receiver comes with a Ref to its component, by which a caller can see whether the plain
// pointer may still be used.
std::vector<std::pair<Ref<Component>, TouchReceiver*>> Touch::FindReceivers(Node& node) {
    std::vector<std::pair<Ref<Component>, TouchReceiver*>> receivers;
    for (Component* component : node.GetComponents())
        if (TouchReceiver* receiver = dynamic_cast<TouchReceiver*>(component))
            receivers.emplace_back(component, receiver);
    return receivers;
}

void Touch::Guard(const std::function<void()>& call) { Engine::Guard("a touch", call); }

void Touch::Run() {
    State& here = Here();
    std::erase_if(here.touches, [](auto& touch) { return touch->phase >= TouchPoint::Phase::Ended; });
    for (const auto& touch : here.touches) {
        touch->phase = TouchPoint::Phase::Still;
        touch->frameStart = touch->position;
    }
    here.wentDown.clear();
    // Events that receivers feed during the loop go to the emptied queue and wait for the next
    // Run.
    const std::vector<InputEvent> events = std::exchange(here.events, {});
    for (size_t i = 0; i < events.size(); ++i) {
        // If the same finger or mouse moves several times in a row, only the last move is handled.
        const bool goesOn = events[i].kind == InputEvent::Kind::PointerMove && i + 1 < events.size() &&
                            events[i + 1].kind == InputEvent::Kind::PointerMove &&
                            events[i + 1].pointer == events[i].pointer;
        // A skipped move loses no distance, because MoveTouch measures from the last handled
        // position: of moves from 0 to 10, 15 and 30, the last one gives a delta of 30.
        if (goesOn) continue;
        // If a touch begins and ends in one frame, its end waits for the next frame, and so do all later events.
        // Otherwise, code that looks at the touches once per frame would miss this touch.
        const auto touch = events[i].kind == InputEvent::Kind::PointerUp ? FindTouch(events[i].pointer) : nullptr;
        if (touch && touch->phase == TouchPoint::Phase::Began) {
            // Goes in front of anything that receivers have fed meanwhile, to keep the order. In
            // the next Run the touch is Still, so its release isn't held back again.
            here.events.insert(here.events.begin(), events.begin() + ptrdiff_t(i), events.end());
            break;
        }
        Handle(events[i]);
    }
    FindLongPresses();
    LookUnderMouse();
    for (const auto& touch : here.touches) touch->delta = touch->position - touch->frameStart;
}

// Also drops the queued events and all listeners, without telling any receiver.
void Touch::Reset() { Here() = State(); }
