// Signals again and again while the player holds its object: the plus and minus buttons of amounts. Only one at a time
// is held.
#pragma once

#include "engine/asset/Messages.h"
#include "engine/ui/Touch.h"

class VtUIPressSignal final : public Component, public TouchReceiver {
    CLASS_TYPE(VtUIPressSignal)

public:
    static inline std::vector<VtUIPressSignal*> list;  // those that are switched on
    static inline Ref<VtUIPressSignal> current;        // whose listeners run, else none

    float SignalSeconds = 0.5f;  // between two signals, whatever the time scale; 0: none
    EventList onSignal;

    bool IsPressed() const { return isPressed; }
    void ClearPress() { isPressed = false; }

    void OnPress(bool pressed) override;
    void OnHover(bool over) override;

protected:
    void OnEnabled() override { list.push_back(this); }
    void OnDisabled() override;
    void OnFrame() override;

private:
    bool isPressed = false;
    float ElapsedSeconds = 0;
};
