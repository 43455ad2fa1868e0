/*
 * Copies what the catching windows show about the caught pet into observable fields, and looks
 * that pet up in the player's pet house.
 */
#include "game/pet/catching/CDPetTaming.h"

#include "game/pet/house/CDPet.h"
#include "game/pet/house/CDPetHouse.h"
#include "game/player/CDUser.h"

DESCRIBE(CDPetTaming, Context, OBSERVED(IsEquipPet), OBSERVED(PetSlotCount), OBSERVED(PetSlotMaxCount),
         OBSERVED(IsMaxSlotCount), OBSERVED(PetName), OBSERVED(PetGradeIconPath), OBSERVED(PetGradeAtlasType))
DESCRIBE_EMPTY(CDPetTamingAction, CDTimer)

std::shared_ptr<CDPet> CDPetTaming::tempPet() {
    const CDUser* me = CDUser::Mine();
    return me ? me->PetHouse->TempPet() : nullptr;
}

void CDPetTaming::SetTempPet(const CDPet& pet) {
    SetPetName(pet.PetName());
    // Asks the pet house, not the given pet; false if there is no player.
    SetIsEquipPet(CDUser::Mine() && CDUser::Mine()->PetHouse->IsEquipPet());
    SetPetGradeIconPath(pet.PetGradeSpriteName());
    SetPetGradeAtlasType(pet.PetGradeAtlasType());
}
