/*
 * Turns touches, the mouse wheel and scroll bars into a scroll position for a list. Press and Drag
 * move the list directly and build up mMomentum, Scroll adds to mScroll, and Glide uses both up
 * frame by frame once no finger holds the list. These paths meet in MoveTo, which splits the
 * wanted place into a position within the range and an overshoot, and hands both to
 * SetShowPosition. Momentum and drag distances are in world space, while positions and overshoot
 * are in the node's units; MoveBy converts between them.
 */
#include "ui/layout/VtUIScroller.h"

#include "engine/gfx/Camera.h"
#include "engine/scene/Clock.h"
#include "engine/ui/Spring.h"
#include "engine/ui/UIRoot.h"

ENUM_VALUES(VtUIScroller_Movement, {"Horizontal", 0}, {"Vertical", 1}, {"Unrestricted", 2}, {"Custom", 3})
ENUM_VALUES(VtUIScroller_DragEffect, {"None", 0}, {"Momentum", 1}, {"MomentumAndSpring", 2})
ENUM_VALUES(VtUIScroller_ShowCondition, {"Always", 0}, {"OnlyIfNeeded", 1}, {"WhenDragging", 2})

namespace {

constexpr float SpringStrength = 10, GlideStrength = 9, WheelStrength = 20;
constexpr float SmallestMomentum = 0.0001f, SlowMomentum = 0.01f;
constexpr float VisibleMomentum = 0.003f;  // above this, the player sees that the list glides
constexpr float Invisible = 0.01f;         // an overshoot that nobody sees, in units
// In alpha per second: a hidden bar is fully visible after 1/6 of a second and takes 1/3 of a
// second to vanish.
constexpr float BarFadeIn = 6, BarFadeOut = 3;

// Both functions convert a movement from world space to the node's space. Only ToUnits applies the node's scale.
glm::vec3 Turned(const Node& node, glm::vec3 way) { return glm::inverse(node.GetRotation()) * way; }
// Subtracting the converted origin cancels the node's position, so only rotation and scale remain.
// At a scale of 0.01, a movement of 0.5 in the world is 50 units.
glm::vec2 ToUnits(const Node& node, glm::vec3 way) { return glm::vec2(node.ToLocal(way) - node.ToLocal(glm::vec3(0))); }

// Whether another finger already holds the list. Only one finger at a time can move the list.
bool IsAnother(const std::shared_ptr<TouchPoint>& finger) {
    // A finger that was lifted no longer holds the list, so the next one can take over even before
    // mFinger is cleared.
    return finger && finger->phase < TouchPoint::Phase::Ended && finger.get() != &Touch::Current();
}

}  // namespace

bool VtUIScroller::shouldMove() {
    if (!disableDragIfFits) return true;
    const glm::vec2 range = GetRange();
    return range.x > 0 || range.y > 0;
}

// Drops the press silently: unlike Press(false), it calls neither onDragFinished nor OnMoveEnded.
void VtUIScroller::ForgetPress() {
    mPressed = m_isDragging = mShouldMove = false;
    mDragID = NoTouch;
    mFinger = nullptr;
}

// Begins or ends a press. A release clears the pressed state even if the list has been disabled in the meantime, or can
// no longer scroll.
void VtUIScroller::Press(bool pressed) {
    if (IsAnother(mFinger)) return;
    if (pressed && smoothDragStart) {
        mDragStarted = false;
        mDragStartOffset = glm::vec2(0);
    }
    if (!pressed) {
        mPressed = m_isDragging = false;
        mFinger = nullptr;
        if (mDragID == Touch::Current().id) mDragID = NoTouch;
    }
    if (!list.IsRunning()) return;
    // Drag and Glide rely on this result, so a list whose content fits ignores the whole press if
    // disableDragIfFits is set.
    mShouldMove = shouldMove();
    if (!mShouldMove) return;
    mPressed = pressed;
    if (!pressed) {
        onDragFinished();
        return OnMoveEnded();
    }
    // Looks up the shared pointer of the current touch, which keeps the touch point alive for
    // FollowFinger in later frames.
    for (const std::shared_ptr<TouchPoint>& touch : Touch::GetAll())
        if (touch.get() == &Touch::Current()) mFinger = touch;
    m_isDragging = false;
    // A touch on a gliding list only stops it, and clicks nothing. During the spring-back, a touch clicks as usual.
    if (glm::length(mMomentum) > VisibleMomentum && m_dragEffectPosition == glm::vec2(0))
        Touch::Current().click = TouchPoint::Click::None;
    mMomentum = glm::vec3(0);
    mScroll = 0;
    // Drag intersects the finger's ray with this plane, which goes through the touched point and
    // faces along the node. The content thus stays under the finger even if the list is tilted.
    mLastPos = mPlanePoint = Touch::LastHitPoint();
    mPlaneNormal = list.GetNode().GetRotation() * glm::vec3(0, 0, -1);
}

// If the row under the finger disappears during a drag, the list itself receives the rest of the drag.
void VtUIScroller::FollowFinger() {
    if (!mPressed || !mFinger) return;
    if (mFinger->phase >= TouchPoint::Phase::Ended) {
        // Cleared here because Press compares mDragID with the current touch, which may be another
        // finger by now.
        mDragID = NoTouch;
        return Press(false);
    }
    const bool isLost = !mFinger->dragged || !mFinger->dragged->IsActiveInScene();
    if (isLost && mDragID == mFinger->id) mFinger->pressed = mFinger->dragged = list.GetNode();
}

glm::vec3 VtUIScroller::Constrain(glm::vec3 way) const {
    switch (movement) {
        case Movement::Horizontal:
            return {way.x, 0, way.z};
        case Movement::Vertical:
            return {0, way.y, way.z};
        case Movement::Unrestricted:
            return {way.x, way.y, 0};
        default:
            // Each axis is scaled by its own factor: with a dragdirection of (1, 0.5, 0), a
            // movement of (4, 6, 0) becomes (4, 3, 0).
            return way * dragdirection;
    }
}

void VtUIScroller::Drag() {
    if (IsLocked() || !list.IsRunning() || !mShouldMove) return;
    TouchPoint& touch = Touch::Current();
    touch.click = TouchPoint::Click::BasedOnDelta;
    if (IsAnother(mFinger)) return;
    if (!mPressed) Press(true);  // the first finger was lifted, and another finger now drags the list
    mDragID = touch.id;
    const bool begins = smoothDragStart && !mDragStarted;
    if (begins) {
        mDragStarted = true;
        // Subtracting the distance covered so far avoids a jump at the start. If the drag begins
        // after 12 pixels, the ray still goes through the first touched point, and at 15 pixels
        // the list has moved by 3.
        mDragStartOffset = touch.totalDelta;
    }
    const Node& node = list.GetNode();
    const UICamera* seenBy = UICamera::FindForLayer(node.GetLayer());
    if (!seenBy) return;
    const Ray ray = seenBy->GetCamera().ScreenRay(touch.position - (smoothDragStart ? mDragStartOffset : glm::vec2(0)));
    const std::optional<float> distance = ray.Meet(mPlanePoint, mPlaneNormal);
    if (!distance) return;
    const glm::vec3 hit = ray.At(*distance);
    glm::vec3 way = begins ? glm::vec3(0) : hit - mLastPos;
    mLastPos = hit;
    // A drag to the left (-x) or up (+y) increases the scroll position.
    if (way.x != 0 || way.y != 0) {
        const glm::vec3 local = Turned(node, way) * glm::vec3(-1, 1, 1);
        way = node.GetRotation() * Constrain(local);
    }
    // Adds up over the drag, while Glide dampens it each frame. With a momentumAmount of 35, a
    // movement of 1 adds 0.67 * 0.01 * 35 = 0.2345.
    mMomentum += 0.67f * (way * 0.01f * momentumAmount);
    if (iOSDragEmulation) mMomentum *= 0.5f;
    if (ToUnits(node, way) == glm::vec2(0)) return;
    // OnMoveStarted runs once per drag, at the first movement that is left after Constrain.
    if (!std::exchange(m_isDragging, true)) OnMoveStarted();
    MoveBy(way);
}

void VtUIScroller::Scroll(float delta) {
    if (IsLocked() || !list.IsRunning() || scrollWheelFactor == 0) return;
    DisableSpring();
    mShouldMove = shouldMove();
    // Turning the wheel the other way takes effect at once. With 0.5 left, a factor of 0.25 and a
    // delta of -1, mScroll becomes -0.25 and not 0.25.
    if ((mScroll < 0) != (delta < 0)) mScroll = 0;
    mScroll += scrollWheelFactor * delta;
}

void VtUIScroller::DisableSpring() {
    if (SpringPanel* spring = list.Get<SpringPanel>()) spring->SetEnabled(false);
}

// Scrolls by a distance in the world. Movement beyond the range becomes overshoot.
void VtUIScroller::MoveBy(glm::vec3 way) {
    const glm::vec2 units = ToUnits(list.GetNode(), way);
    // Starting from the position plus the overshoot means that dragging back first uses up the
    // overshoot. At position 0 with an overshoot of -30, a movement of 20 leaves the position at 0
    // and the overshoot at -10.
    if (units != glm::vec2(0)) MoveTo(m_showPosition + m_dragEffectPosition + units, false);
}

// The amounts are shares of the range: 0.5 in a range of 300 scrolls to 150.
void VtUIScroller::SetDragAmount(float x, float y, bool) { MoveTo(GetRange() * glm::vec2(x, y), true); }

void VtUIScroller::MoveTo(glm::vec2 wanted, bool keepOvershoot) {
    if (IsLocked()) return;
    DisableSpring();
    const glm::vec2 range = GetRange(), most = GetMostOvershoot();
    glm::vec2 place(0), overshoot = m_dragEffectPosition;
    for (int i = 0; i < 2; ++i) {
        // An axis that cannot scroll stays at position 0, and its overshoot is left as it is.
        if (range[i] <= 0) continue;
        place[i] = std::clamp(wanted[i], 0.0f, range[i]);
        // With a range of 300, a wanted 420 gives position 300 and overshoot 120, which is then
        // cut to GetMostOvershoot. With keepOvershoot, a place within the range leaves a running
        // spring-back alone.
        if (place[i] != wanted[i] || !keepOvershoot) overshoot[i] = wanted[i] - place[i];
    }
    overshoot = dragEffect == DragEffect::MomentumAndSpring ? glm::clamp(overshoot, -most, most) : glm::vec2(0);
    SetShowPosition(place, overshoot, true, false);
}

glm::vec2 VtUIScroller::GetSprungOvershoot() const {
    const glm::vec2 left = Spring::Lerp(m_dragEffectPosition, glm::vec2(0), SpringStrength, Clock::UnscaledFrameTime());
    // A small rest becomes exactly 0, because Press compares the overshoot with 0 to tell whether
    // the list is springing back.
    return glm::length(left) <= std::max(dragSpringThreshold, Invisible) ? glm::vec2(0) : left;
}

// Updates a scroll bar's thumb if the bar's size has changed, for instance because the screen was resized.
static void FitThumb(ScrollBar& bar, int axis) {
    if (!bar.foreground || !bar.background) return;
    const float wanted = bar.background->GetLocalRect().Size()[axis] * bar.GetBarSize();
    // The tolerance of one unit avoids an update in each frame due to rounding. With a background
    // of 200 and a bar size of 0.25, the thumb should be 50 long.
    if (std::abs(bar.foreground->GetLocalRect().Size()[axis] - wanted) > 1) bar.ForceUpdate();
}

void VtUIScroller::FadeScrollBars() {
    if (horizontalScrollBar) FitThumb(*horizontalScrollBar, 0);
    if (verticalScrollBar) FitThumb(*verticalScrollBar, 1);
    if (showScrollBars == ShowCondition::Always) return;
    // Only WhenDragging hides the bars of an idle list. SlowMomentum is well above
    // SmallestMomentum, so they start to fade before the list has quite stopped.
    const bool idle =
        showScrollBars == ShowCondition::WhenDragging && mDragID == NoTouch && glm::length(mMomentum) <= SlowMomentum;
    for (ScrollBar* bar : {verticalScrollBar.Get(), horizontalScrollBar.Get()}) {
        if (!bar) continue;
        const bool wanted = !idle && (verticalScrollBar == bar ? shouldMoveVertically() : shouldMoveHorizontally());
        const float alpha = bar->GetAlpha();
        const float step = (wanted ? BarFadeIn : -BarFadeOut) * Clock::UnscaledFrameTime();
        const float next = std::clamp(alpha + step, 0.0f, 1.0f);
        if (next != alpha) bar->SetAlpha(next);
    }
}

void VtUIScroller::Glide() {
    // Comes first, because it may notice that the finger was lifted, and then the gliding starts
    // in this same frame.
    FollowFinger();
    const float seconds = Clock::UnscaledFrameTime();
    if (!mShouldMove || mPressed) {
        mScroll = 0;
        // While a finger is down, the momentum fades without moving the list. A finger that rests
        // before it is lifted therefore leaves little or no glide.
        Spring::Dampen(mMomentum, GlideStrength, seconds);
        if (glm::length(mMomentum) <= SmallestMomentum) mMomentum = glm::vec3(0);
        return;
    }
    if (mScroll != 0) {
        const float turned = mScroll * 0.05f;
        const glm::vec3 way = movement == Movement::Custom ? glm::vec3(glm::vec2(dragdirection) * turned, 0)
                                                           : Constrain({turned, turned, 0});
        mMomentum -= list.GetNode().GetRotation() * way;
    }
    if (glm::length(mMomentum) <= SmallestMomentum) {
        mScroll = 0;
        mMomentum = glm::vec3(0);
        return;
    }
    mScroll = Spring::Lerp(mScroll, 0, WheelStrength, seconds);
    // Dampen both reduces mMomentum and returns the distance for this frame.
    MoveBy(Spring::Dampen(mMomentum, GlideStrength, seconds));
    if (glm::length(mMomentum) >= SmallestMomentum) return;
    // Reached once per glide, in the frame in which the momentum runs out; later frames return at
    // the check above. Press has already called both when the finger was lifted, so listeners can
    // hear them twice for one swipe.
    onDragFinished();
    OnMoveEnded();
}

void VtUIScroller::UpdateScrollBars() {
    if (!verticalScrollBar && !horizontalScrollBar) return;
    struct Moving {
        // Setting the bars may call back into FollowScrollBars, which would move the list again.
        // The flag blocks that, and the destructor clears it however the function is left.
        bool& flag;
        ~Moving() { flag = false; }
    } moving{mIgnoreCallbacks = true};
    const glm::vec2 range = GetRange(), part = GetVisiblePart();
    const auto show = [&](ScrollBar* bar, int axis) {
        if (!bar) return;
        const bool moves = range[axis] > 0;
        // An axis that cannot scroll gets a thumb of full length at the start. Otherwise, position
        // 75 in a range of 300 gives the value 0.25.
        bar->SetBarSize(moves ? part[axis] : 1);
        bar->SetValue(moves ? m_showPosition[axis] / range[axis] : 0);
    };
    show(horizontalScrollBar.Get(), 0);
    show(verticalScrollBar.Get(), 1);
}

void VtUIScroller::FollowScrollBars() {
    if (mIgnoreCallbacks) return;
    // An axis without a bar counts as 0, so moving the other bar sends it to its start position.
    SetDragAmount(horizontalScrollBar ? horizontalScrollBar->GetValue() : 0,
                  verticalScrollBar ? verticalScrollBar->GetValue() : 0);
}
