// The data shown in the windows of the catching game.
#pragma once

#include "game/player/CDTimer.h"
#include "game/player/SharedContext.h"
#include "generated/enums/Type_AtlasType.h"

class CDPet;

// The pet that was just caught, and what can be done with it.
class CDPetTaming final : public Context, public SharedContext<CDPetTaming> {
    CLASS_TYPE(CDPetTaming)

public:
    void SetTempPet(const CDPet& pet);
    // The caught pet. Null after the player has kept or released the pet.
    static std::shared_ptr<CDPet> tempPet();

    // Set by the window.
    OBSERVABLE(bool, IsEquipPet, false)  // a pet from the player's pet house is walking with the player
    OBSERVABLE(int32_t, PetSlotCount, 0)
    OBSERVABLE(int32_t, PetSlotMaxCount, 0)
    OBSERVABLE(bool, IsMaxSlotCount, false)  // the pet house can't grow any more

    OBSERVABLE(Text, PetName, "")
    OBSERVABLE(Text, PetGradeIconPath, "")
    OBSERVABLE(Type_AtlasType, PetGradeAtlasType, Type_AtlasType::UIATLAS)
};

// The time limit for catching a pet.
class CDPetTamingAction final : public CDTimer, public SharedContext<CDPetTamingAction> {
    CLASS_TYPE(CDPetTamingAction)

public:
    bool IsRemainCountTime() const { return RealRemainSeconds() > 0; }
};
