// Prepares a pet's evolution: the pet before and after it, what its buff gains, and the materials and the price.
#pragma once

#include "ui/window/VtUIWindow.h"

class VtUIWindowPetEvolutionReady final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowPetEvolutionReady)
};
