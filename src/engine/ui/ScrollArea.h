// Lets the player move what lies in a panel with a region: by dragging, with the wheel and with bars. What is dragged
// too far springs back, what is thrown glides on. For long lists see the game's layouts; this is for content that is
// simply larger than its frame.
#pragma once

#include "engine/ui/Touch.h"

class Panel;
class ScrollBar;

class ScrollArea final : public Component, public TouchReceiver {
    CLASS_TYPE(ScrollArea)

public:
    bool movesHorizontally = false, movesVertically = true;
    bool staysWhenFitting = true;  // content that fits can't be dragged
    float momentumAmount = 1;
    float wheelStep = 60;  // units a notch
    Ref<ScrollBar> horizontalBar, verticalBar;
    Event<> onDragStarted, onDragFinished;

    // Where the content stands: 0 its left or upper end, 1 the other one.
    glm::vec2 GetPosition() const;
    void SetPosition(glm::vec2 part);
    void ResetPosition() { SetPosition({0, 0}); }
    // Moves the content, as far as it goes; the region stays.
    void MoveBy(glm::vec2 way);
    // Pushes the content back inside, at once or with a spring. False when it was there.
    bool Restrict(bool instant);
    void UpdateScrollBars();
    // After the content has grown, shrunk or moved: it comes back inside and the bars show it. Grids and tables tell
    // this by themselves.
    void ContentChanged();
    bool IsDragging() const { return pressed; }

    void OnPress(bool isPressed) override;
    void OnDrag(glm::vec2 delta) override;
    void OnScroll(float amount) override;

protected:
    void OnEnabled() override;
    void OnFirstFrame() override {
        Restrict(true);
        UpdateScrollBars();
    }
    void OnLateFrame() override;

private:
    struct Extent {
        glm::vec2 low, high, view;
    };  // of the content and the region, in the panel's space
    std::optional<Extent> Measure() const;
    void Shift(glm::vec2 way);
    void FollowBars();

    Ref<Panel> panel;
    glm::vec2 velocity{0};  // units a second
    bool pressed = false, moved = false, showsBars = false;
    bool resting = false;  // until the player touches it again
};

// Passes the touches of an object inside a ScrollArea on to it, so that it can also be moved from there.
class ScrollHandle final : public Component, public TouchReceiver {
    CLASS_TYPE(ScrollHandle)

public:
    void OnPress(bool pressed) override;
    void OnDrag(glm::vec2 delta) override;
    void OnScroll(float amount) override;
};
