// A component for a button's node. When the player taps the disabled button, shows a text that says what is missing.
// A layout adds it with `why=ID`.
#pragma once

#include "engine/asset/Messages.h"
#include "engine/ui/Touch.h"

enum class Ref_UIString : int32_t;

class VtUIDisabledReason final : public Component, public TouchReceiver {
    CLASS_TYPE(VtUIDisabledReason)

public:
    Ref_UIString stringID;  // Max: no text
    EventList onClick;      // called when the disabled button is tapped

    VtUIDisabledReason();

    void OnPress(bool pressed) override;
    void OnClick() override;

private:
    bool IsDisabled() const;
    // Whether the button was disabled when it was pressed. If its own click disables it, no text is shown.
    bool wasDisabled = false;
};
