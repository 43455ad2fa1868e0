/*
 * Measures how long its node is held and calls the listeners each time the interval has passed.
 * OnPress starts the count and OnFrame advances it, while leaving the node, dragging or disabling
 * ends it. Through the shared list, a press on one instance clears the others.
 */
#include "ui/widgets/VtUIPressSignal.h"

#include "engine/asset/Fields.h"
#include "engine/scene/Clock.h"

DESCRIBE(VtUIPressSignal, Component, FIELD(SignalSeconds), FIELD(onSignal))
HANDLERS(VtUIPressSignal, HANDLER(ClearPress))

void VtUIPressSignal::OnDisabled() {
    std::erase(list, this);
    ClearPress();  // a disabled component isn't told of the release
}

void VtUIPressSignal::OnPress(bool pressed) {
    for (VtUIPressSignal* other : list)
        if (other != this) other->ClearPress();
    if (pressed && !isPressed) ElapsedSeconds = 0;
    isPressed = pressed && IsRunning();
}

void VtUIPressSignal::OnHover(bool over) {
    if (!over) ClearPress();
}

void VtUIPressSignal::OnFrame() {
    if (!isPressed || SignalSeconds <= 0) return;
    const Ref<VtUIPressSignal> self(this);
    if (ElapsedSeconds > SignalSeconds) {
        // Subtracting keeps the remainder, so the rate doesn't drift: with 0.5, an elapsed 0.52
        // leaves 0.02 for the next round.
        ElapsedSeconds -= SignalSeconds;
        for (const auto& touch : Touch::GetAll())
            if (touch->pressed == &GetNode()) touch->click = TouchPoint::Click::None;
        // Clears the shared pointer on leaving the block, even if a listener throws or destroys
        // this component.
        struct Running {
            ~Running() { current = nullptr; }
        } running;
        current = this;
        onSignal();
    }
    if (self) ElapsedSeconds += Clock::UnscaledFrameTime();
}
