// Feeds and strokes pets. On the field it is a sheet from which the player drags food onto the pet that walks along.
// Over another window it is a popup, in which a tap on the food feeds one pet or several.
#pragma once

#include "ui/window/VtUIWindow.h"

class CDPet;

class VtUIWindowPetCare final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowPetCare)

public:
    using Pet = std::shared_ptr<CDPet>;

    // On the field, for the equipped pet.
    void BeginMode();
    // The popup, for one pet or for each of several.
    void ShowPopupFromAirBalloon(const Pet& cdPet);
    void ShowWindowFromPetHouse(std::vector<Pet> cdPetList);

    // Shows what one pet needs, and the food that the player has.
    void ShowPetCareList(const Pet& cdPet);
    // It can be stroked again, or has just been; it is hungry again.
    void OnEndDefaultAction();
    void OnEndGiveFood();

    int32_t mFocusItemId = 0;  // the food to point at when the list is next filled
};
