#include "game/pet/catching/VtUIWindowPetTamBg.h"

#include "game/NotBuilt.h"
#include "ui/window/VtUIPlainWindow.h"

DESCRIBE_NOT_BUILT(VtUIWindowPetTamBg, VtUIWindow)

void VtUIWindowPetTamBg::SetCutScene(const std::string& cutSceneName) { NotBuilt(); }
