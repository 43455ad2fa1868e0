// Bars that show a part of a whole: for reading (ProgressBar), for setting (Slider), and beside lists (ScrollBar).
#pragma once

#include "engine/asset/Messages.h"
#include "engine/ui/Touch.h"
#include "engine/ui/UIWidget.h"

enum class BarDirection : uint8_t { LeftToRight, RightToLeft, BottomToTop, TopToBottom };
ENUM_TYPE(BarDirection)

class ProgressBar : public Component {
    CLASS_TYPE(ProgressBar)

public:
    // The one whose listeners run, else none.
    static inline Ref<ProgressBar> current;

    // The foreground is filled, or covers its part of the place that it has in the layout.
    Ref<UIWidget> foreground, background;
    Ref<Node> thumb;
    BarDirection direction = BarDirection::LeftToRight;
    // Above 1, values are the nearest of so many steps from 0 to 1.
    int32_t numberOfSteps = 0;
    // Told within each change of the value, also by code.
    EventList onChange;

    float GetValue() const { return value; }
    void SetValue(float wanted) { Set(wanted, true); }
    void Set(float wanted, bool tell);
    float GetAlpha() const;
    void SetAlpha(float alpha);
    // Shows the value, for changes of the parts that the bar can't notice.
    virtual void ForceUpdate();

protected:
    void OnEnabled() override { ForceUpdate(); }
    void OnFirstFrame() override { ForceUpdate(); }  // now everything has its place
    bool IsUpright() const { return direction >= BarDirection::BottomToTop; }
    bool IsTurned() const { return direction == BarDirection::RightToLeft || direction == BarDirection::TopToBottom; }
    // The place of the whole bar in the space of the foreground's or background's parent.
    Rect GetTrack();
    void ShowPart(float from, float to);

private:
    float value = 1;
    std::optional<Rect> whole;
};

class Slider : public ProgressBar, public TouchReceiver {
    CLASS_TYPE(Slider)

public:
    // Told when the player lets go.
    EventList onDragFinished;

    // Move the value by one of its steps, or by a tenth where it has none: for minus and plus buttons.
    void StepDown() { Step(-1); }
    void StepUp() { Step(1); }

    // Touches of the slider's own object move the thumb there; those of the thumb move it from where it is.
    void OnPress(bool pressed) override;
    void OnDrag(glm::vec2 delta) override;

protected:
    void OnCreated() override;
    // What the value is where the player points.
    virtual float FindValue();

private:
    void Step(float direction);
    void PressThumb(bool pressed);
    void DragThumb(glm::vec2 delta);

    float grip = 0;  // between the thumb and where it is held
};

class ScrollBar final : public Slider {
    CLASS_TYPE(ScrollBar)

public:
    // The part of the whole that is in view.
    float GetBarSize() const { return barSize; }
    void SetBarSize(float wanted);
    void ForceUpdate() override;

protected:
    float FindValue() override;

private:
    float barSize = 1;
};
