#include "game/pet/catching/VtUIWindowPetReady.h"

#include "game/NotBuilt.h"
#include "ui/window/VtUIPlainWindow.h"

DESCRIBE_NOT_BUILT(VtUIWindowPetReady, VtUIWindow)

void VtUIWindowPetReady::ShowPetReady() { NotBuilt(); }
