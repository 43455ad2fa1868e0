// Shows a pet as it was, and after a moment as it has evolved. Until then the back key does nothing.
#pragma once

#include "ui/window/VtUIWindow.h"

class VtUIWindowPetEvolutionResult final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowPetEvolutionResult)

public:
    // The pet's step before the evolution.
    void SetInfo(int32_t petId, int32_t petEvolutionStep);
};
