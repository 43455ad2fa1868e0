// A component for a button's node. When the player taps the disabled button, a text says what is missing. Layouts add
// this component with `why=ID`.
#pragma once

#include "engine/asset/Messages.h"
#include "engine/ui/Touch.h"

enum class Ref_UIString : int32_t;

class VtUIDisabledReason final : public Component, public TouchReceiver {
    CLASS_TYPE(VtUIDisabledReason)

public:
    Ref_UIString stringID;  // Max if there is no text
    EventList onClick;      // called when the disabled button is tapped

    VtUIDisabledReason();

    void OnPress(bool pressed) override;
    void OnClick() override;

private:
    bool IsDisabled() const;
    // Whether the button was disabled before the press. The click may disable the button before OnClick runs.
    bool wasDisabled = false;
};
