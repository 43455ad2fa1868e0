// A button of the developer mode. It takes the player to another of their fields. With the live service, the button
// only reloads the current field, because that service can't switch fields.
#pragma once

#include "engine/scene/Component.h"

class CDField;

class VtUIFieldListHandler final : public Component {
    CLASS_TYPE(VtUIFieldListHandler)

public:
    void ChangeField() { DoChange(); }
    // Takes the player to another field. Does nothing while the player has only one.
    static void DoChange();
    // The player's first main field that isn't the current one, or null.
    static std::shared_ptr<CDField> GetOtherField();

private:
    static Routine _Field_Change(int32_t Field_ID);
};
