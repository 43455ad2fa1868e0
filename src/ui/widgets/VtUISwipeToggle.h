// A switch that the player taps, or pushes to one side: to the right or up is on. During a tutorial only the target of
// the present step reacts.
#pragma once

#include "engine/asset/Messages.h"
#include "engine/ui/Touch.h"
#include "engine/ui/UIWidget.h"

class VtUISwipeToggle final : public Component, public TouchReceiver {
    CLASS_TYPE(VtUISwipeToggle)

public:
    enum class Direction : int32_t { Horizontal = 0, Vertical = 1 };

    // Told when the value changes, with it, and when the player pushed it.
    EventList onChange, onChangeActive, onChangeInActive, onSwipe;
    Ref<UIWidget> activeSprite;      // seen while it is on
    Ref<UIWidget> backgroundWidget;  // where it can be pushed, if that can be touched; else the toggle itself
    Direction direction = Direction::Horizontal;
    float dragSizeFactor = 0.325f;  // how far it is pushed, as a part of the background
    bool startsActive = false;
    bool ignoreOnClick = false;            // taps do nothing
    bool updateWhenDragging = true;        // else when the player lets go
    bool forceExecuteEvent = false;        // also pushing it to the side where it is tells the listeners
    bool ignoreEventWhenActivate = false;  // its first value tells nobody
    std::string soundTypeName = "None";    // of a push

    // Before its first frame this is startsActive, and changing it tells nobody.
    bool GetValue() const { return mStarted ? mIsActive : startsActive; }
    void SetValue(bool state) { Set(state, false); }
    void Set(bool state, bool ignoreEvent);
    void SetValue_True() { SetValue(true); }
    void SetValue_False() { SetValue(false); }
    // Whether it can be touched.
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
