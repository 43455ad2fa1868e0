/*
 * Times a press to tell a tap from a long press. OnPress stores the start time, and OnFrame
 * compares the held time with LongTouch_Duration. isTouchNow marks a press that can still become a
 * tap, and isLongPressNow one that keeps calling back. TouchCancel clears both.
 */
#include "ui/widgets/VtUITouchEventHandler.h"

#include "core/Hooks.h"
#include "engine/asset/Fields.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Clock.h"

DESCRIBE(VtUITouchEventHandler, Component, FIELD(ShowTimerUI_Duration), FIELD(LongTouch_Duration),
         FIELD(Consistently_LongTouchEvent), FIELD(IsShowTimerUI))

void VtUITouchEventHandler::InitTouchEvent(Callback<> touchFunc, Callback<> longtouchFunc,
                                           bool consistently_LongTouchEvent, bool isShowTimer,
                                           float showTimerUI_Duration, float longtouchDuration) {
    TouchEventFunc = std::move(touchFunc);
    LongTouchEventFunc = std::move(longtouchFunc);
    Consistently_LongTouchEvent = consistently_LongTouchEvent;
    IsShowTimerUI = isShowTimer;
    ShowTimerUI_Duration = showTimerUI_Duration;
    LongTouch_Duration = longtouchDuration;
}

void VtUITouchEventHandler::OnPress(bool pressed) {
    if (pressed) {
        isTouchNow = IsRunning();
        PressTime = Clock::GameTime();
        return;
    }
    // OnFrame clears isTouchNow once the press is long, so releasing a long press isn't a tap.
    const bool isTap = isTouchNow && Touch::Current().phase != TouchPoint::Phase::Cancelled;
    // The tap's callback may destroy this component, for example by closing its window.
    const Ref<VtUITouchEventHandler> self(this);
    if (isTap) TouchEventFunc();
    if (self) TouchCancel();
}

void VtUITouchEventHandler::OnFrame() {
    if ((!isTouchNow && !isLongPressNow) || (!TouchEventFunc && !LongTouchEventFunc)) return;
    const double held = Clock::GameTime() - PressTime;
    // With the defaults, the timer shows from 0.5 seconds, and the press is long once it has
    // lasted more than 1 second.
    if (IsShowTimerUI && isTouchNow && held >= ShowTimerUI_Duration)
        Hooks::showHoldTimer(GetNode().GetLayer(), ButtonColliderCenter(), ShowTimerUI_Duration, LongTouch_Duration);
    if (held <= LongTouch_Duration) return;
    isTouchNow = false;
    // If this is false, both flags are now off, and the next frame returns early. The long press
    // then calls back only once.
    isLongPressNow = Consistently_LongTouchEvent;
    CloseTimer();
    LongTouchEventFunc();
}

void VtUITouchEventHandler::TouchCancel() {
    const bool wasHeld = isTouchNow || isLongPressNow;
    PressTime = 0;
    isTouchNow = isLongPressNow = false;
    if (wasHeld) CloseTimer();  // otherwise, the timer may belong to another button
}

void VtUITouchEventHandler::CloseTimer() {
    if (IsShowTimerUI) Hooks::closeHoldTimer();
}

glm::vec3 VtUITouchEventHandler::ButtonColliderCenter() const {
    // Without a flat box collider, the result is the origin.
    const FlatBoxCollider* area = Get<FlatBoxCollider>();
    return area ? area->GetBounds().Center() : glm::vec3(0);
}
