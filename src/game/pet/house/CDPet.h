// One of the player's pets.
#pragma once

#include "data/rules/VtUtilBuff.h"
#include "engine/bind/Context.h"
#include "generated/enums/Type_PetBuffType.h"

class CDPet final : public Context, public PetWithBuff {
    CLASS_TYPE(CDPet)

public:
    Type_PetBuffType GetPetBuffType() const;
    // The buff's preset at the pet's evolution step plus an offset, or 0.
    int32_t GetPetBuffPresetId(int32_t stepOffset) const override;
    bool IsAngry() const override;

    int64_t PetUid = 0;

    int32_t PetId = 0;  // a row of PetData
    int32_t PetEvolutionStep = 1;
};
