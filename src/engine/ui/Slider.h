// Bars that show a value from 0 to 1: ProgressBar (read-only), Slider (draggable) and ScrollBar.
#pragma once

#include "engine/asset/Messages.h"
#include "engine/ui/Touch.h"
#include "engine/ui/UIWidget.h"

enum class BarDirection : uint8_t { LeftToRight, RightToLeft, BottomToTop, TopToBottom };
ENUM_TYPE(BarDirection)

class ProgressBar : public Component {
    CLASS_TYPE(ProgressBar)

public:
    // The bar whose listeners are running, or null.
    static Ref<ProgressBar> current;

    // The value sets the foreground's size. If the foreground is a filled Sprite, the value sets the Sprite's fill
    // amount instead.
    Ref<UIWidget> foreground, background;
    Ref<Node> thumb;
    BarDirection direction = BarDirection::LeftToRight;
    // How many different values the bar can have, evenly spaced from 0 to 1. If numberOfSteps is below 2, all values
    // are possible.
    int32_t numberOfSteps = 0;
    // Fires on every change of the value, including changes by code, unless Set is called with `tell` = false.
    EventList onChange;

    float GetValue() const { return value; }
    void SetValue(float wanted) { Set(wanted, true); }
    void Set(float wanted, bool tell);
    float GetAlpha() const;
    void SetAlpha(float alpha);
    // Redraws the bar. Call this function after changing the bar's parts.
    virtual void ForceUpdate();

protected:
    void OnEnabled() override { ForceUpdate(); }
    void OnFirstFrame() override { ForceUpdate(); }  // the layout is final by now
    bool IsUpright() const { return direction >= BarDirection::BottomToTop; }
    bool IsTurned() const { return direction == BarDirection::RightToLeft || direction == BarDirection::TopToBottom; }
    // The rectangle of the foreground at full size, relative to the foreground's parent. Without a foreground, the
    // rectangle of the background.
    Rect GetTrack();
    void ShowPart(float from, float to);

private:
    float value = 1;
    std::optional<Rect> whole;
};

class Slider : public ProgressBar, public TouchReceiver {
    CLASS_TYPE(Slider)

public:
    // Fires when the player lets go, and after StepDown and StepUp.
    EventList onDragFinished;

    // For minus and plus buttons: move the value by one step, or by a tenth if numberOfSteps isn't set.
    void StepDown() { Step(-1); }
    void StepUp() { Step(1); }

    // If the player touches the bar, the slider's thumb jumps to that point. If the player touches the thumb itself, it
    // doesn't jump.
    void OnPress(bool pressed) override;
    void OnDrag(glm::vec2 delta) override;

protected:
    void OnCreated() override;
    // The value at the touch position.
    virtual float FindValue();

private:
    void Step(float direction);
    void PressThumb(bool pressed);
    void DragThumb(glm::vec2 delta);

    float grip = 0;  // the touch's offset from the thumb
};

class ScrollBar final : public Slider {
    CLASS_TYPE(ScrollBar)

public:
    // The fraction of the scrolled content that is in view.
    float GetBarSize() const { return barSize; }
    void SetBarSize(float wanted);
    void ForceUpdate() override;

protected:
    float FindValue() override;

private:
    float barSize = 1;
};
