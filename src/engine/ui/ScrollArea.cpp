/*
 * Scrolls content by moving the panel's node and its clip offset in opposite directions. Drags,
 * the wheel, the scroll bars and SetPosition all go through Shift, which also refreshes the bars.
 * In late frames, a released area glides on, is pulled back within its limits and rests once it
 * has stopped. ScrollHandle passes input on to an area further up the tree.
 */
#include "engine/ui/ScrollArea.h"

#include "engine/asset/Fields.h"
#include "engine/scene/Clock.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Spring.h"
#include "engine/ui/UIRoot.h"
#include "engine/ui/WidgetSpace.h"

DESCRIBE(ScrollArea, Component, FIELD(movesHorizontally), FIELD(movesVertically), FIELD(staysWhenFitting),
         FIELD(momentumAmount), FIELD(wheelStep), FIELD(horizontalBar), FIELD(verticalBar))
DESCRIBE_EMPTY(ScrollHandle, Component)

namespace {
constexpr float SpringStrength = 12, GlideStrength = 3, HoldStrength = 20, SlowestGlide = 20;
}

void ScrollArea::OnEnabled() {
    panel = Get<Panel>();
    velocity = glm::vec2(0);
    pressed = resting = false;
    for (const Ref<ScrollBar>& bar : {horizontalBar, verticalBar})
        if (bar) bar->onChange.AddOnce({this, &ScrollArea::FollowBars});
}

std::optional<ScrollArea::Extent> ScrollArea::Measure() const {
    if (!panel) return std::nullopt;
    const Bounds content = WidgetSpace::BoundsBelow(GetNode(), true);
    if (content.IsEmpty()) return std::nullopt;
    const Rect region = panel->GetLocalRect();
    // Relative to the region's lower left corner: low is 0 where the content touches the left or
    // bottom edge, and high equals view at the right or top edge.
    return Extent{glm::vec2(content.min) - region.Corner(), glm::vec2(content.max) - region.Corner(), region.Size()};
}

// Moves the panel with its content. The clip region moves back by as much, so that it stays in place on the screen.
void ScrollArea::Shift(glm::vec2 way) {
    if (way == glm::vec2(0) || !panel) return;
    GetNode().SetLocalPosition(GetNode().GetLocalPosition() + glm::vec3(way, 0));
    panel->SetClipOffset(panel->GetClipOffset() - way);
    UpdateScrollBars();
}

// 0 is the left or top end, 1 the right or bottom end. Content 500 high in a view of 200 has a
// range of 300, so a high.y of 350 gives 0.5.
glm::vec2 ScrollArea::GetPosition() const {
    const std::optional<Extent> extent = Measure();
    if (!extent) return {0, 0};
    const glm::vec2 range = extent->high - extent->low - extent->view;
    return {range.x > 0 ? std::clamp(-extent->low.x / range.x, 0.0f, 1.0f) : 0,
            range.y > 0 ? std::clamp((extent->high.y - extent->view.y) / range.y, 0.0f, 1.0f) : 0};
}

void ScrollArea::SetPosition(glm::vec2 part) {
    const std::optional<Extent> extent = Measure();
    if (!extent) return;
    const glm::vec2 range = glm::max(extent->high - extent->low - extent->view, glm::vec2(0));
    velocity = glm::vec2(0);
    Shift({movesHorizontally ? -range.x * part.x - extent->low.x : 0,
           movesVertically ? extent->view.y + range.y * part.y - extent->high.y : 0});
}

void ScrollArea::MoveBy(glm::vec2 way) {
    Shift({movesHorizontally ? way.x : 0, movesVertically ? way.y : 0});
    Restrict(true);
}

// Returns true if the content had to move, which tells OnLateFrame to brake and to stay awake.
bool ScrollArea::Restrict(bool instant) {
    const std::optional<Extent> extent = Measure();
    if (!extent) return false;
    glm::vec2 back(0);
    const glm::vec2 size = extent->high - extent->low;
    // Content that fits is aligned to the left and to the top.
    if (movesHorizontally)
        back.x = extent->low.x > 0 || size.x <= extent->view.x ? -extent->low.x
                                                               : std::max(extent->view.x - extent->high.x, 0.0f);
    if (movesVertically)
        back.y = extent->high.y < extent->view.y || size.y <= extent->view.y ? extent->view.y - extent->high.y
                                                                             : std::min(-extent->low.y, 0.0f);
    if (glm::length(back) < 0.01f) return false;
    // The last half unit is covered in one step instead of by the spring, so that the area can
    // come to rest.
    Shift(instant || glm::length(back) < 0.5f ? back
                                              : back * Spring::Factor(SpringStrength, Clock::UnscaledFrameTime()));
    return true;
}

void ScrollArea::UpdateScrollBars() {
    if (!horizontalBar && !verticalBar) return;
    const std::optional<Extent> extent = Measure();
    if (!extent) return;
    const glm::vec2 size = extent->high - extent->low, position = GetPosition();
    // Shift calls this method, and FollowBars leads back to Shift. The flag makes FollowBars
    // ignore the values set here.
    showsBars = true;
    for (int i = 0; i < 2; ++i)
        if (ScrollBar* bar = (i == 0 ? horizontalBar : verticalBar).Get()) {
            bar->SetBarSize(std::min(extent->view[i] / std::max(size[i], 1.0f), 1.0f));
            bar->SetValue(position[i]);
        }
    showsBars = false;
}

// Also wakes a resting area, so that the next late frame can realign content whose size has
// changed.
void ScrollArea::ContentChanged() {
    UpdateScrollBars();
    resting = false;
}

void ScrollArea::FollowBars() {
    if (showsBars) return;
    // An axis without a bar keeps its current position.
    glm::vec2 position = GetPosition();
    if (horizontalBar) position.x = horizontalBar->GetValue();
    if (verticalBar) position.y = verticalBar->GetValue();
    SetPosition(position);
}

void ScrollArea::OnPress(bool isPressed) {
    if (!IsRunning()) return;
    pressed = isPressed;
    resting = false;
    if (isPressed)
        velocity = glm::vec2(0);
    else if (std::exchange(moved, false))
        onDragFinished();
}

void ScrollArea::OnDrag(glm::vec2 delta) {
    const std::optional<Extent> extent = IsRunning() && pressed ? Measure() : std::nullopt;
    if (!extent) return;
    Touch::Current().click = TouchPoint::Click::BasedOnDelta;
    const glm::vec2 size = extent->high - extent->low;
    const UIRoot* root = UIRoot::FindAbove(GetNode());
    glm::vec2 way = delta * (root ? root->GetPixelSize() : 1);
    if (!movesHorizontally || (staysWhenFitting && size.x <= extent->view.x + 0.5f)) way.x = 0;
    if (!movesVertically || (staysWhenFitting && size.y <= extent->view.y + 0.5f)) way.y = 0;
    if (way == glm::vec2(0)) return;
    if (!std::exchange(moved, true)) onDragStarted();
    // If the player drags the content beyond its end, the content moves only half as far as the finger.
    if ((way.x > 0 && extent->low.x >= 0) || (way.x < 0 && extent->high.x <= extent->view.x)) way.x *= 0.5f;
    if ((way.y < 0 && extent->high.y <= extent->view.y) || (way.y > 0 && extent->low.y >= 0)) way.y *= 0.5f;
    Shift(way);
    // Averages the old velocity with this frame's: 10 units in 0.02 seconds are 500 per second, so
    // a drag from rest starts with 250. The lower limit prevents a division by a frame time of
    // zero.
    velocity = glm::mix(velocity, way / std::max(Clock::UnscaledFrameTime(), 0.001f), 0.5f);
}

void ScrollArea::OnScroll(float amount) {
    if (!IsRunning()) return;
    // The wheel scrolls sideways only if the area can't move vertically. MoveBy restricts at once,
    // so the wheel doesn't pull content beyond its end.
    MoveBy(movesVertically ? glm::vec2(0, -amount * wheelStep) : glm::vec2(amount * wheelStep, 0));
}

void ScrollArea::OnLateFrame() {
    if (resting) return;
    const float seconds = Clock::UnscaledFrameTime();
    // While pressed, neither momentum nor the limits apply, so a finger can hold the content
    // beyond its end.
    if (!pressed) {
        Shift(velocity * seconds * momentumAmount);
        if (Restrict(false))
            velocity *= 0.5f;
        else if (velocity == glm::vec2(0))
            resting = true;
    }
    // The factor applies per millisecond, so the braking doesn't depend on the frame rate. After a
    // release, about 5% of the speed is left after a second (0.997 to the power of 1000). A held
    // finger brakes faster, so pausing before the release prevents a glide.
    velocity *= std::pow(1 - 0.001f * (pressed ? HoldStrength : GlideStrength), seconds * 1000);
    // Decay alone would not reach zero soon, and the area rests only at exactly zero.
    if (glm::length(velocity) < SlowestGlide) velocity = glm::vec2(0);
}

namespace {
ScrollArea* FindArea(const Component& handle) {
    ScrollArea* area = handle.IsRunning() ? handle.GetAbove<ScrollArea>() : nullptr;
    // A handle on the area's own node passes nothing on, as the area has the same input methods
    // itself.
    return area && &area->GetNode() != &handle.GetNode() ? area : nullptr;
}
}  // namespace

void ScrollHandle::OnPress(bool pressed) {
    if (ScrollArea* area = FindArea(*this)) area->OnPress(pressed);
}
void ScrollHandle::OnDrag(glm::vec2 delta) {
    if (ScrollArea* area = FindArea(*this)) area->OnDrag(delta);
}
void ScrollHandle::OnScroll(float amount) {
    if (ScrollArea* area = FindArea(*this)) area->OnScroll(amount);
}
