#include "game/pet/care/VtUIWindowPetCare.h"

#include "game/NotBuilt.h"
#include "ui/window/VtUIPlainWindow.h"

DESCRIBE_NOT_BUILT(VtUIWindowPetCare, VtUIWindow)

void VtUIWindowPetCare::BeginMode() { NotBuilt(); }
void VtUIWindowPetCare::ShowPopupFromAirBalloon(const Pet& cdPet) { NotBuilt(); }
void VtUIWindowPetCare::ShowWindowFromPetHouse(std::vector<Pet> cdPetList) { NotBuilt(); }
void VtUIWindowPetCare::ShowPetCareList(const Pet& cdPet) { NotBuilt(); }
void VtUIWindowPetCare::OnEndDefaultAction() { NotBuilt(); }
void VtUIWindowPetCare::OnEndGiveFood() { NotBuilt(); }
