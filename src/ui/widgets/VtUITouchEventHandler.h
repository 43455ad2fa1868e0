// Distinguishes taps from long presses on its node. If IsShowTimerUI, shows the hold timer until the press is long.
//
//     handler->InitTouchEvent([this] { ShowInfo(); }, [this] { PickUp(); }, false, true);
#pragma once

#include "engine/ui/Touch.h"

class VtUITouchEventHandler final : public Component, public TouchReceiver {
    CLASS_TYPE(VtUITouchEventHandler)

public:
    float ShowTimerUI_Duration = 0.5f, LongTouch_Duration = 1;  // in seconds after the press
    bool Consistently_LongTouchEvent = true;  // a long press calls back every frame, until the release
    bool IsShowTimerUI = false;

    void InitTouchEvent(Callback<> touchFunc, Callback<> longtouchFunc, bool consistently_LongTouchEvent = true,
                        bool isShowTimer = false, float showTimerUI_Duration = 0.5f, float longtouchDuration = 1);
    bool UseTouchEvent() const { return bool(TouchEventFunc); }
    bool UseLongTouchEvent() const { return bool(LongTouchEventFunc); }
    bool IsTouchNow() const { return isTouchNow; }          // pressed, but not yet long enough for a long press
    bool IsLongPressNow() const { return isLongPressNow; }  // only works if Consistently_LongTouchEvent is set
    // Cancels the press, so that it isn't a tap.
    void TouchCancel();
    void OnTouchProcess() { TouchEventFunc(); }
    void OnLongTouchProcess() { LongTouchEventFunc(); }
    // The centre of the node's collider, in world space.
    glm::vec3 ButtonColliderCenter() const;

    void OnPress(bool pressed) override;

protected:
    void OnFrame() override;
    void OnDisabled() override { TouchCancel(); }  // a disabled component isn't told when the touch ends

private:
    void CloseTimer();

    Callback<> TouchEventFunc, LongTouchEventFunc;
    double PressTime = 0;
    bool isTouchNow = false, isLongPressNow = false;
};
