/*
 * Works out which buttons a pet offers and how its buff is described. InitPetData shows the pet as
 * it is, while InitPetDataByEvolution looks a number of evolution steps ahead and turns off
 * evolving and renaming. Both go through UpdatePetBuffInfo, and both keep the previous pet and
 * values if the new one is null or has no table data.
 */
#include "game/pet/care/CDPetData.h"

#include "game/pet/house/CDPet.h"
#include "generated/data/DBC_PetBuffPresetData.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(CDPetData, CDUIOpenConditionRoot, OBSERVED(PetGetItemBuffText), OBSERVED(PetCraftingBuffText),
         OBSERVED(PetCraftingCount), OBSERVED(EnableEvolution), OBSERVED(IsMaxEvolution), OBSERVED(EnableKeep),
         OBSERVED(EnableEquip), OBSERVED(VisibieEquip), OBSERVED(EnableChangeName), OBSERVED(IsEvolutionInfo),
         OBSERVED(IsShowGetItemBuff), OBSERVED(IsShowCraftingCount), OBSERVED(IsShowCraftingBuffOnlyText),
         OBSERVED(IsFarmTimeBuffType))

void CDPetData::InitPetData(const std::shared_ptr<CDPet>& pet) {
    if (!pet || !pet->PetData()) return;
    mPet = pet;
    UpdatePetBuffInfo(pet->GetPetBuffPresetId(0));
    SetEnableEvolution(!pet->IsTemp && (pet->IsMaxLv() || pet->IsMaxEvolution()));
    SetIsMaxEvolution(pet->IsMaxEvolution());
    SetEnableKeep(!pet->IsTemp && pet->IsEquip());
    // A pet that is not temporary gets either the keep or the equip button, depending on whether
    // it is equipped. A temporary pet gets neither.
    SetVisibieEquip(!pet->IsTemp && !pet->IsEquip());
    if (VisibieEquip()) SetEnableEquip(!VtUIMode::WindowAirBalloonMain().IsShown());
    SetEnableChangeName(!pet->IsTemp);
    SetIsEvolutionInfo(false);
}

void CDPetData::InitPetDataByEvolution(const std::shared_ptr<CDPet>& pet, int32_t addEvolutionStep) {
    if (!pet || !pet->PetData()) return;
    mPet = pet;
    UpdatePetBuffInfo(pet->GetPetBuffPresetId(addEvolutionStep));
    SetIsEvolutionInfo(true);
    SetEnableEvolution(false);
    SetEnableChangeName(false);
}

void CDPetData::UpdatePetBuffInfo(int32_t presetId) {
    using enum Type_PetBuffType;
    const Row<DBC_PetBuffPresetData> preset = GetPetBuff(presetId);
    // Max stands for a missing preset and matches none of the kinds below, so the preset is read
    // only where a row exists. GETITEMANDCRAFT counts as both bringing items and helping with
    // crafting.
    const auto kind = preset ? Type_PetBuffType(preset->PBPBuffType) : Max;
    const bool bringsItems = kind == GETITEMEACHTIME || kind == GETITEMANDCRAFT;
    const bool helpsCrafting = kind == CRAFTCOUNTMAX || kind == GETITEMANDCRAFT;
    const bool helpsFarming = kind == PET_FARMTIME_PERCENTAGE;
    // The list is filled by appending, so the finds of the pet shown before must go first.
    PetBuffItemList.clear();
    if (bringsItems)
        for (const auto& [itemId, count] : GetPetFinds(*preset))
            PetBuffItemList.push_back({.ItemId = itemId, .ItemCnt = count});
    SetPetGetItemBuffText(bringsItems ? preset->GetPBPName() : Text(""));
    SetPetCraftingCount(helpsCrafting ? preset->AddCraftCount : 0);
    SetPetCraftingBuffText(helpsFarming ? preset->GetPBPName() : Text(""));
    SetIsShowGetItemBuff(!PetBuffItemList.empty());
    SetIsShowCraftingCount(helpsCrafting || helpsFarming);
    // Uses the count set above. A crafting preset that adds 2 shows the number, while a farming
    // preset has count 0 and shows only its name.
    SetIsShowCraftingBuffOnlyText(PetCraftingCount() < 1);
    SetIsFarmTimeBuffType(helpsFarming);
}
