// Puts a text that comes with the application on the label beside it.
#pragma once

#include "engine/scene/Component.h"
#include "generated/enums/Ref_FreeBundleString.h"

class VtUIStringFreeBundle final : public Component {
    CLASS_TYPE(VtUIStringFreeBundle)

public:
    Ref_FreeBundleString stringID = Ref_FreeBundleString::Max;  // Max: the empty text
    void SettingLabel();

private:
    void OnFirstFrame() override { SettingLabel(); }
};
