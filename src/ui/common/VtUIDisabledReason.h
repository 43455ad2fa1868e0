// On a button's object: a tap on the button while it is disabled says what is missing. Layouts write `why=ID`.
#pragma once

#include "engine/asset/Messages.h"
#include "engine/ui/Touch.h"

enum class Ref_UIString : int32_t;

class VtUIDisabledReason final : public Component, public TouchReceiver {
    CLASS_TYPE(VtUIDisabledReason)

public:
    Ref_UIString stringID;  // Max: no text
    EventList onClick;      // for a layout that has more to show than a sentence

    VtUIDisabledReason();

    void OnPress(bool pressed) override;
    void OnClick() override;

private:
    bool IsDisabled() const;
    // When it was pressed: a click may disable its own button, and the second tap of a hasty double tap asks nothing.
    bool wasDisabled = false;
};
