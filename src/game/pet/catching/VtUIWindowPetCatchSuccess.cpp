#include "game/pet/catching/VtUIWindowPetCatchSuccess.h"

#include "game/NotBuilt.h"
#include "ui/window/VtUIPlainWindow.h"

DESCRIBE_NOT_BUILT(VtUIWindowPetCatchSuccess, VtUIWindow)

void VtUIWindowPetCatchSuccess::ShowPetCatch() { NotBuilt(); }
