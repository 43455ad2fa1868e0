#include "game/pet/care/VtUIWindowPetEvolutionReady.h"

#include "ui/window/VtUIPlainWindow.h"

DESCRIBE_NOT_BUILT(VtUIWindowPetEvolutionReady, VtUIWindow)
