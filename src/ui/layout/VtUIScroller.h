// The scrolling of VtUILayoutScrollView and VtUIListView: drag, wheel, momentum, spring-back and scroll bars.
//
// The position is how far the view has scrolled right and down, from 0 to the range. Movement beyond the ends is stored
// separately as the overshoot.
#pragma once

#include "engine/ui/Slider.h"
#include "engine/ui/Touch.h"

enum class VtUIScroller_Movement : int32_t { Horizontal = 0, Vertical = 1, Unrestricted = 2, Custom = 3 };
enum class VtUIScroller_DragEffect : int32_t { None = 0, Momentum = 1, MomentumAndSpring = 2 };
enum class VtUIScroller_ShowCondition : int32_t { Always = 0, OnlyIfNeeded = 1, WhenDragging = 2 };
ENUM_TYPE(VtUIScroller_Movement)
ENUM_TYPE(VtUIScroller_DragEffect)
ENUM_TYPE(VtUIScroller_ShowCondition)

class VtUIScroller : public TouchReceiver {
public:
    using Movement = VtUIScroller_Movement;
    using DragEffect = VtUIScroller_DragEffect;
    using ShowCondition = VtUIScroller_ShowCondition;

    // Set by the window's layout.
    Movement movement;
    DragEffect dragEffect = DragEffect::MomentumAndSpring;
    float dragSpringThreshold = 0;  // a smaller overshoot counts as 0
    Ref<ScrollBar> verticalScrollBar, horizontalScrollBar;
    ShowCondition showScrollBars = ShowCondition::Always;
    float scrollWheelFactor = 0.25f;
    float momentumAmount;  // percent
    bool disableDragIfFits = false;
    bool smoothDragStart = true;       // if false, each drag begins with a jump by the drag threshold
    bool iOSDragEmulation = true;      // halves the momentum whenever the finger moves
    glm::vec3 dragdirection{1, 0, 0};  // how far the list follows a drag on each axis, if `movement` is Custom
    Event<> onDragStarted;             // fires when a press first moves the list; never fires in a VtUIListView
    Event<> onDragFinished;            // fires on release, and again when the list stops

    void Press(bool pressed);
    void Drag();  // moves the list with the current finger
    void Scroll(float delta);
    // Scrolls to a fraction of the range on each axis. Values below 0 or above 1 overshoot.
    void SetDragAmount(float x, float y, bool updateScrollBars = true);
    // Scrolls to a position. `force` updates the list even if the position hasn't changed.
    virtual void SetShowPosition(glm::vec2 showPosition, glm::vec2 overshoot, bool updateScrollBars, bool force) = 0;
    const glm::vec2& GetShowPosition() const { return m_showPosition; }
    const glm::vec2& GetOvershoot() const { return m_dragEffectPosition; }
    // Set the position that the view takes when the list is rebuilt.
    void ClearStartPosition() { m_startPosition = glm::vec2(0); }
    void ShowPositionToStartPosition() { m_startPosition = m_showPosition; }
    virtual void UpdateScrollBars();
    void DisableSpring();
    virtual bool shouldMoveHorizontally() = 0;
    virtual bool shouldMoveVertically() = 0;

    void OnPress(bool pressed) override { Press(pressed); }
    void OnDrag(glm::vec2) override { Drag(); }
    void OnScroll(float amount) override { Scroll(amount); }

protected:
    VtUIScroller(Component& list, Movement movement, float momentumAmount)
        : movement(movement), momentumAmount(momentumAmount), list(list) {}

    // Per axis: the scroll range, the visible fraction of the content, and the largest overshoot.
    virtual glm::vec2 GetRange() = 0;
    virtual glm::vec2 GetVisiblePart() = 0;
    virtual glm::vec2 GetMostOvershoot() const = 0;
    virtual bool IsLocked() const { return false; }  // whether a tutorial has disabled scrolling
    virtual void OnMoveStarted() {}
    virtual void OnMoveEnded() {}  // the player let go, or the list has come to rest
    bool shouldMove();

    // Returns this frame's overshoot while the list springs back.
    glm::vec2 GetSprungOvershoot() const;
    void FadeScrollBars();
    void Glide();
    bool IsAtRest() const { return mScroll == 0 && mMomentum == glm::vec3(0); }
    // Clears the pressed state, and stops the glide.
    void ForgetPress();
    void FollowScrollBars();

    glm::vec2 m_showPosition{0}, m_dragEffectPosition{0}, m_startPosition{0};
    bool mPressed = false, m_isDragging = false;

private:
    static constexpr int NoTouch = -10;
    glm::vec3 Constrain(glm::vec3 way) const;
    void FollowFinger();
    void MoveBy(glm::vec3 way);
    void MoveTo(glm::vec2 wanted, bool keepOvershoot);

    Component& list;
    bool mShouldMove = false;             // whether the list may scroll; decided at each wheel turn and each press
    int mDragID = NoTouch;                // the id of the touch that moves the list
    std::shared_ptr<TouchPoint> mFinger;  // the touch that has pressed the list
    glm::vec3 mPlaneNormal{0, 0, -1}, mPlanePoint{0}, mLastPos{0};
    bool mDragStarted = false;
    glm::vec2 mDragStartOffset{0};
    glm::vec3 mMomentum{0};  // in world space
    float mScroll = 0;
    bool mIgnoreCallbacks = false;  // set while the list updates its own bars
};
