#include "game/pet/house/CDPet.h"

#include "game/NotBuilt.h"
#include "generated/enums/Type_PetBuffType.h"

DESCRIBE_EMPTY(CDPet, Context)

Type_PetBuffType CDPet::GetPetBuffType() const { return NotBuilt(Type_PetBuffType::Max); }

int32_t CDPet::GetPetBuffPresetId(int32_t stepOffset) const { return NotBuilt(0); }

bool CDPet::IsAngry() const { return NotBuilt(false); }
