#include "game/pet/care/VtUIWindowPetCare.h"

#include "game/NotBuilt.h"
#include "ui/window/VtUIPlainWindow.h"

DESCRIBE_NOT_BUILT(VtUIWindowPetCare, VtUIWindow)

void VtUIWindowPetCare::BeginMode() { NotBuilt(); }
