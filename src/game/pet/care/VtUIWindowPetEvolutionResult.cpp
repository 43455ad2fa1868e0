#include "game/pet/care/VtUIWindowPetEvolutionResult.h"

#include "game/NotBuilt.h"
#include "ui/window/VtUIPlainWindow.h"

DESCRIBE_NOT_BUILT(VtUIWindowPetEvolutionResult, VtUIWindow)

void VtUIWindowPetEvolutionResult::SetInfo(int32_t petId, int32_t petEvolutionStep) { NotBuilt(); }
