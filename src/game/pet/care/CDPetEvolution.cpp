/*
 * Works out what a pet gains and pays when it evolves by one step, and publishes the result as
 * lists and observables that a window can bind to. Init notes the pet's uid and step, then
 * UpdateInfo compares the buff of that step with the buff one step later, and UpdateEvolutionInfo
 * reads the cost. UpdateInfo relies on the stored step, so Init has to set it first.
 */
#include "game/pet/care/CDPetEvolution.h"

#include "game/pet/house/CDPet.h"
#include "game/player/Me.h"
#include "game/shop/VtUtilPrice.h"
#include "generated/data/DBC_PetBuffPresetData.h"

DESCRIBE(CDPetEvolution, Context, OBSERVED(PetGetItemBuffText), OBSERVED(PetCraftingBuffText),
         OBSERVED(PetCraftingCount), OBSERVED(PetAddCraftingCount), OBSERVED(PetEvolutionNeedMaterial),
         OBSERVED(PetEvolutionPriceIcon), OBSERVED(PetEvolutionPriceIconAtlasType), OBSERVED(PetEvolutionPrice),
         OBSERVED(IsShowBuffItems), OBSERVED(IsShowCraftingCount), OBSERVED(IsShowCraftingBuffOnlyText),
         OBSERVED(IsShowFarmTimeBuffIcon))

void CDPetEvolution::Init(const CDPet* pet) {
    // Both update methods append to these lists, so without clearing them a second Init would show
    // the rows twice. A null pet gets no further than the uid and step, and the observables keep
    // their last values.
    PetBuffItemList.clear();
    PetEvolutionMaterialItemList.clear();
    mPetUid = pet ? pet->PetUid : 0;
    mPetEvolutionStep = pet ? pet->PetEvolutionStep() : 0;
    if (!pet) return;
    UpdateInfo(*pet);
    UpdateEvolutionInfo(pet->PetGrade(), pet->PetEvolutionStep());
}

bool CDPetEvolution::AblePetEvolution() const {
    // An empty list also counts as enough, so a step without materials isn't blocked.
    return std::ranges::all_of(PetEvolutionMaterialItemList, &PetEvolutionMaterialItem::IsEnough);
}

void CDPetEvolution::UpdateInfo(const CDPet& pet) {
    using enum Type_PetBuffType;
    const Row<DBC_PetBuffPresetData> now = GetPetBuff(pet.PetBuffId, mPetEvolutionStep),
                                     next = GetPetBuff(pet.PetBuffId, mPetEvolutionStep + 1);
    const std::vector<PetFind> present = now ? GetPetFinds(*now, true) : std::vector<PetFind>();
    if (next)
        for (const auto& [itemId, count] : GetPetFinds(*next, true)) {
            const auto before = std::ranges::find(present, itemId, &PetFind::itemId);
            const bool isNew = before == present.end();
            // An item found 3 times now and 5 times after the evolution gives count 5 and
            // difference 2. An item that the present buff doesn't find is new and gets difference
            // 0; testing isNew first also avoids reading through the end iterator.
            PetBuffItemList.push_back({itemId, count, isNew ? 0 : std::abs(count - before->count), isNew});
        }

    const Type_PetBuffType kind = pet.GetPetBuffType();
    const bool bringsItems = kind == GETITEMEACHTIME || kind == GETITEMANDCRAFT;
    const bool helpsCrafting = kind == CRAFTCOUNTMAX || kind == GETITEMANDCRAFT;
    const bool helpsFarming = kind == PET_FARMTIME_PERCENTAGE;
    const Text name = next ? next->GetPBPName() : Text("");
    const int32_t nextCount = next && helpsCrafting ? next->AddCraftCount : 0;
    SetPetGetItemBuffText(bringsItems ? name : Text(""));
    SetPetCraftingBuffText(helpsFarming ? name : Text(""));
    SetPetCraftingCount(nextCount);
    // If the craft count goes from 2 to 5, the total is 5 and the gain is 3. Buffs that don't help
    // crafting give 0 for both.
    SetPetAddCraftingCount(nextCount - (now && helpsCrafting ? now->AddCraftCount : 0));
    SetIsShowBuffItems(bringsItems);
    SetIsShowCraftingCount(helpsCrafting || helpsFarming);
    SetIsShowCraftingBuffOnlyText(helpsFarming);
    SetIsShowFarmTimeBuffIcon(helpsFarming);
}

void CDPetEvolution::UpdateEvolutionInfo(int32_t grade, int32_t step) {
    const PetEvolutionCost cost = GetPetEvolutionCost(grade, step);
    for (size_t i = 0; i < cost.itemIds.size(); ++i)
        PetEvolutionMaterialItemList.push_back(
            {cost.itemIds[i], CountMine(cost.itemIds[i], true, true), cost.counts[i]});
    SetPetEvolutionNeedMaterial(!cost.itemIds.empty());
    PetEvolutionPriceType = cost.priceType;
    SetPetEvolutionPriceIcon(VtUtil::GetPriceIconName(cost.priceType, true));
    SetPetEvolutionPrice(cost.price);
}
