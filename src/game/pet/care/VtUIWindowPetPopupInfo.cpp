#include "game/pet/care/VtUIWindowPetPopupInfo.h"

#include "game/NotBuilt.h"
#include "game/pet/house/CDPet.h"
#include "ui/window/VtUIPlainWindow.h"

DESCRIBE_NOT_BUILT(VtUIWindowPetPopupInfo, VtUIWindow)

void VtUIWindowPetPopupInfo::SetInfo(const Pet& cdPet) { NotBuilt(); }
void VtUIWindowPetPopupInfo::SetInfoByEvolution(const Pet& cdPet, int32_t addEvolutionStep) { NotBuilt(); }
void VtUIWindowPetPopupInfo::OnEndRenamePet(const std::string& changedPetName) { NotBuilt(); }
