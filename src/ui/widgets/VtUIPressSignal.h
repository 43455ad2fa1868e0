// Fires repeatedly while the player holds down a button, such as plus or minus. Letting go after the first signal
// doesn't count as a click.
#pragma once

#include "engine/asset/Messages.h"
#include "engine/ui/Touch.h"

class VtUIPressSignal final : public Component, public TouchReceiver {
    CLASS_TYPE(VtUIPressSignal)

public:
    static inline std::vector<VtUIPressSignal*> list;  // the enabled instances
    static inline Ref<VtUIPressSignal> current;        // the instance whose listeners are running, or null

    float SignalSeconds = 0.5f;  // the interval in unscaled time; 0 for no signals
    EventList onSignal;

    bool IsPressed() const { return isPressed; }
    void ClearPress() { isPressed = false; }

    void OnPress(bool pressed) override;
    void OnHover(bool over) override;
    void OnDragStart() override { ClearPress(); }  // the player may be scrolling a list, so the press no longer counts

protected:
    void OnEnabled() override { list.push_back(this); }
    void OnDisabled() override;
    void OnFrame() override;

private:
    bool isPressed = false;
    float ElapsedSeconds = 0;
};
