// Data for the popup with a pet's details: the effects of the pet's buff, and which buttons the popup shows. The popup
// can also show the buff of a later evolution step.
#pragma once

#include "game/hud/CDUIOpenConditionRoot.h"
#include "game/pet/house/PetBuffItem.h"
#include "game/player/SharedContext.h"

class CDPet;

class CDPetData final : public CDUIOpenConditionRoot, public SharedContext<CDPetData> {
    CLASS_TYPE(CDPetData)

public:
    // Show a pet as it is, or as it will be some evolution steps later. A pet of an unknown kind is ignored.
    void InitPetData(const std::shared_ptr<CDPet>& pet);
    void InitPetDataByEvolution(const std::shared_ptr<CDPet>& pet, int32_t addEvolutionStep);
    // Refreshes the shown pet.
    void Reflash() { InitPetData(Pet()); }

    // The pet that the popup shows.
    std::shared_ptr<CDPet> Pet() const { return mPet; }
    std::vector<PetBuffItem> PetBuffItemList;

    OBSERVABLE(Text, PetGetItemBuffText, "")
    OBSERVABLE(Text, PetCraftingBuffText, "")
    OBSERVABLE(int32_t, PetCraftingCount, 0)
    OBSERVABLE(bool, EnableEvolution, false)
    OBSERVABLE(bool, IsMaxEvolution, false)
    OBSERVABLE(bool, EnableKeep, false)
    OBSERVABLE(bool, EnableEquip, false)
    OBSERVABLE(bool, VisibieEquip, false)
    OBSERVABLE(bool, EnableChangeName, false)
    OBSERVABLE(bool, IsEvolutionInfo, false)  // the popup was opened from the evolution window
    OBSERVABLE(bool, IsShowGetItemBuff, false)
    OBSERVABLE(bool, IsShowCraftingCount, false)
    OBSERVABLE(bool, IsShowCraftingBuffOnlyText, false)
    OBSERVABLE(bool, IsFarmTimeBuffType, false)

private:
    void UpdatePetBuffInfo(int32_t presetId);

    std::shared_ptr<CDPet> mPet;
};
