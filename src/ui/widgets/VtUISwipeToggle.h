// A switch that the player taps or swipes. A swipe to the right or up switches it on.
#pragma once

#include "engine/asset/Messages.h"
#include "engine/ui/Touch.h"
#include "engine/ui/UIWidget.h"

class VtUISwipeToggle final : public Component, public TouchReceiver {
    CLASS_TYPE(VtUISwipeToggle)

public:
    enum class Direction : int32_t { Horizontal = 0, Vertical = 1 };

    // onChangeActive fires when the toggle is switched on, and onChangeInActive when it is switched off. onChange fires
    // in both cases, and onSwipe after a swipe.
    EventList onChange, onChangeActive, onChangeInActive, onSwipe;
    Ref<UIWidget> activeSprite;      // seen while the toggle is on
    Ref<UIWidget> backgroundWidget;  // where swipes start; if it's null or has no collider, the toggle itself is used
    Direction direction = Direction::Horizontal;
    float dragSizeFactor = 0.325f;  // how far a swipe must go, as a fraction of the background's width or height
    bool startsActive = false;
    bool ignoreOnClick = false;            // taps do nothing
    bool updateWhenDragging = true;        // if false, a swipe takes effect only when the player lets go
    bool forceExecuteEvent = false;        // the events fire even if a swipe doesn't change the value
    bool ignoreEventWhenActivate = false;  // if true, no event fires for the initial value
    std::string soundTypeName = "None";    // played on a swipe

    bool GetValue() const { return mStarted ? mIsActive : startsActive; }
    // Switches the toggle on or off. Before the toggle's first frame, this only changes the initial value.
    void SetValue(bool state) { Set(state, false); }
    void Set(bool state, bool ignoreEvent);
    void SetValue_True() { SetValue(true); }
    void SetValue_False() { SetValue(false); }
    // Whether the toggle can be touched.
    bool IsColliderEnabled() const;
    void SetColliderEnabled(bool enabled);

    void OnClick() override;

protected:
    void OnFirstFrame() override;
    void OnDisabled() override { m_isPicked = false; }

private:
    void OnPressBackground(bool pressed);
    void OnDragBackground(glm::vec2 delta);
    void DecideSwipe();
    void ExecuteChangeEvent();
    void ExecuteSwipeEvent();
    void ShowValue(bool atOnce);
    bool IsRefusedByTutorial() const;

    bool mIsActive = true;
    bool mStarted = false;
    bool m_isPicked = false;
    glm::vec2 m_PickedPos{0};
};
using VtUISwipeToggle_Direction = VtUISwipeToggle::Direction;
ENUM_TYPE(VtUISwipeToggle_Direction)
