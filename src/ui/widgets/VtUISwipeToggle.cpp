/*
 * Turns taps and swipes into an on/off value, fades a sprite to match it and fires events. The
 * first frame connects the background's press and drag to this toggle and applies startsActive. A
 * press stores its position, and DecideSwipe measures the way from there, either during the drag
 * or at the release. Taps and swipes both end in Set, which acts only on a real change once the
 * toggle has started. During the start tutorial, input and events are refused unless this node is
 * the requested target.
 */
#include "ui/widgets/VtUISwipeToggle.h"

#include "core/settings/Constants.h"
#include "engine/asset/Fields.h"
#include "engine/physics/Collider.h"
#include "ui/tween/VtUITweenAnimData.h"
#include "ui/widgets/VtTutorialState.h"
#include "ui/widgets/VtUtilUI.h"

ENUM_VALUES(VtUISwipeToggle_Direction, {"Horizontal", 0}, {"Vertical", 1})
DESCRIBE(VtUISwipeToggle, Component, FIELD(onChange), FIELD(onChangeActive), FIELD(onChangeInActive), FIELD(onSwipe),
         FIELD(activeSprite), FIELD(backgroundWidget), FIELD(direction), FIELD(dragSizeFactor), FIELD(startsActive),
         FIELD(ignoreOnClick), FIELD(updateWhenDragging), FIELD(forceExecuteEvent), FIELD(ignoreEventWhenActivate),
         FIELD(soundTypeName))
HANDLERS(VtUISwipeToggle, HANDLER(SetValue_True), HANDLER(SetValue_False))

static constexpr float FadeSeconds = 0.15f;

void VtUISwipeToggle::Set(bool state, bool ignoreEvent) {
    if (!mStarted) {
        // Before the first frame, both fields change together and no event fires. OnFirstFrame
        // applies the value later.
        mIsActive = startsActive = state;
        ShowValue(true);
    } else if (mIsActive != state) {
        mIsActive = state;
        // Fades only while the toggle is running. Otherwise, the sprite gets its final alpha at
        // once.
        ShowValue(!IsRunning());
        if (!ignoreEvent) ExecuteChangeEvent();
    }
}

void VtUISwipeToggle::ShowValue(bool atOnce) {
    if (!activeSprite) return;
    Color color = activeSprite->GetColor();
    // Only the alpha changes, so the sprite keeps its own tint.
    color.a = mIsActive ? 1 : 0;
    VtUtil::FadeWidget(*activeSprite, color, FadeSeconds, atOnce);
}

void VtUISwipeToggle::OnFirstFrame() {
    // The fallback may be null too. Touches are then heard on this node, but DecideSwipe has no
    // size to measure against and does nothing.
    if (!backgroundWidget || !backgroundWidget->Get<Collider>()) backgroundWidget = Get<UIWidget>();
    Node& touched = backgroundWidget ? backgroundWidget->GetNode() : GetNode();
    TouchListener& listener = touched.GetOrAdd<TouchListener>();
    listener.onPress.Add({this, &VtUISwipeToggle::OnPressBackground});
    listener.onDrag.Add({this, &VtUISwipeToggle::OnDragBackground});
    // Must come before Set, which would otherwise take its branch for toggles that haven't
    // started.
    mStarted = true;
    // Starts from the opposite value so that Set sees a change. With startsActive = true,
    // mIsActive becomes false, and Set(true) then shows the sprite and fires the events.
    mIsActive = !startsActive;
    Set(startsActive, ignoreEventWhenActivate);
}

void VtUISwipeToggle::OnClick() {
    const bool counts = IsRunning() && !ignoreOnClick && IsColliderEnabled() && !IsRefusedByTutorial();
    if (counts && Touch::Current().id != InputEvent::RightButton) SetValue(!GetValue());
}

void VtUISwipeToggle::OnPressBackground(bool pressed) {
    if (!IsRunning() || IsRefusedByTutorial()) return;
    TouchPoint& touch = Touch::Current();
    if (pressed) {
        touch.click = TouchPoint::Click::BasedOnDelta;  // a swipe must not also count as a tap
        m_PickedPos = touch.position;
    } else if (m_isPicked && !updateWhenDragging && touch.phase != TouchPoint::Phase::Cancelled) {
        // With updateWhenDragging off, the release decides the swipe. A cancelled touch changes
        // nothing.
        DecideSwipe();
    }
    m_isPicked = pressed;
}

void VtUISwipeToggle::OnDragBackground(glm::vec2) {
    if (m_isPicked && updateWhenDragging && !IsRefusedByTutorial()) DecideSwipe();
}

void VtUISwipeToggle::DecideSwipe() {
    if (!backgroundWidget) return;
    const bool across = direction == Direction::Horizontal;
    const glm::vec2 position = Touch::Current().position, way = position - m_PickedPos;
    const float distance = across ? way.x : way.y;
    // With a width of 200 and a factor of 0.325, a swipe needs about 65: a way of 60 is ignored,
    // and -70 switches the toggle off.
    const float wanted = float(across ? backgroundWidget->GetWidth() : backgroundWidget->GetHeight()) * dragSizeFactor;
    if (std::abs(distance) < wanted) return;
    // The next swipe is measured from here, so one drag can switch several times. After a decision
    // at 70, with 65 wanted, the next comes below 5 or beyond 135.
    m_PickedPos = position;

    const Ref<VtUISwipeToggle> self(this);
    const bool before = GetValue();
    SetValue(distance >= 0);
    if (!self || (before == GetValue() && !forceExecuteEvent)) return;
    // SetValue fires no change event for an equal value, so forceExecuteEvent needs this call.
    // After a real change, it would fire twice.
    if (before == GetValue()) ExecuteChangeEvent();
    if (self) ExecuteSwipeEvent();
}

bool VtUISwipeToggle::IsRefusedByTutorial() const {
    const std::string& name = GetNode().name;
    // Both names must match this node: the target set in Constants and the button that the
    // tutorial state expects.
    return Constants::IsStartTutorial &&
           !(name == Constants::TUTO_Target_ButtonName && name == VtTutorialState::Click_Target_Button_Name);
}

void VtUISwipeToggle::ExecuteChangeEvent() {
    if (IsRefusedByTutorial()) return;
    // A listener of onChange may destroy the toggle, so the second event needs this check.
    const Ref<VtUISwipeToggle> self(this);
    onChange();
    if (self) (mIsActive ? onChangeActive : onChangeInActive)();
}

void VtUISwipeToggle::ExecuteSwipeEvent() {
    if (IsRefusedByTutorial()) return;
    // Copied first, because a listener of onSwipe may destroy the toggle and its string.
    const std::string sound = soundTypeName;
    onSwipe();
    VtUITweenAnimData::PlaySound(sound);
}

template <class Visit>
static void ForEachCollider(const Node& node, Visit&& visit) {
    for (Component* component : node.GetComponents())
        if (component->GetType().Is(Collider::type)) visit(static_cast<Collider&>(*component));
}

bool VtUISwipeToggle::IsColliderEnabled() const {
    const Collider* chosen = nullptr;  // the first 3D collider, or else the first flat one
    ForEachCollider(GetNode(), [&](const Collider& collider) {
        // A 3D collider replaces a flat one, but not the reverse: with flat, 3D, flat, the second
        // is chosen.
        if (!chosen || (chosen->IsFlat() && !collider.IsFlat())) chosen = &collider;
    });
    // Without a collider, the result is false, and OnClick then ignores taps.
    return chosen && chosen->IsEnabled();
}

void VtUISwipeToggle::SetColliderEnabled(bool enabled) {
    // Switches all of the node's colliders, not just the one that IsColliderEnabled reads.
    ForEachCollider(GetNode(), [&](Collider& collider) { collider.SetEnabled(enabled); });
}
