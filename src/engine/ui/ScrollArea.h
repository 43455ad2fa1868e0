// Scrolls a clipped panel's content by drag, mouse wheel or scroll bars, with momentum and spring-back. Use it for
// content that is simply larger than its frame; for long lists, use VtUILayoutScrollView.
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
    float wheelStep = 60;  // units per notch
    Ref<ScrollBar> horizontalBar, verticalBar;
    Event<> onDragStarted, onDragFinished;

    // The scroll position: 0 at the left or top, 1 at the other end.
    glm::vec2 GetPosition() const;
    void SetPosition(glm::vec2 part);
    // Scrolls the content, within its limits.
    void MoveBy(glm::vec2 way);
    // If the content is beyond its limits, moves it back and returns true. Without `instant`, only moves it a little.
    bool Restrict(bool instant);
    void UpdateScrollBars();
    // Call this after moving or resizing the content. Grids and tables call it themselves.
    void ContentChanged();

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
    // The corners of the content, relative to the lower left corner of the clip region. `view` is the region's size.
    struct Extent {
        glm::vec2 low, high, view;
    };
    std::optional<Extent> Measure() const;
    void Shift(glm::vec2 way);
    void FollowBars();

    Ref<Panel> panel;
    glm::vec2 velocity{0};  // units a second
    bool pressed = false, moved = false, showsBars = false;
    bool resting = false;  // OnLateFrame does nothing until the next touch or ContentChanged
};

// Forwards its node's touches to the enclosing ScrollArea, so that the player can scroll by dragging the node.
class ScrollHandle final : public Component, public TouchReceiver {
    CLASS_TYPE(ScrollHandle)

public:
    void OnPress(bool pressed) override;
    void OnDrag(glm::vec2 delta) override;
    void OnScroll(float amount) override;
};
