// The picture behind the taming of a pet.
#pragma once

#include "ui/window/VtUIWindow.h"

class VtUIWindowPetTamBg final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowPetTamBg)

public:
    void SetCutScene(const std::string& cutSceneName);
};
