// The gains and costs of a pet's next evolution step. VtUIWindowPetEvolutionReady shows them.
#pragma once

#include "engine/bind/Context.h"
#include "game/pet/house/PetBuffItem.h"
#include "game/player/SharedContext.h"
#include "generated/enums/Type_AtlasType.h"

class CDPet;
enum class Ref_PriceType : int32_t;

class CDPetEvolution final : public Context, public SharedContext<CDPetEvolution> {
    CLASS_TYPE(CDPetEvolution)

public:
    struct PetEvolutionMaterialItem {
        int32_t ItemId = 0;
        int32_t CurrentCount = 0;  // how many the player has
        int32_t RequireCount = 0;
        bool IsEnough() const { return CurrentCount >= RequireCount; }
    };

    // Computes the values below for a pet. Null clears the lists.
    void Init(const CDPet* pet);
    // Whether the player has all materials.
    bool AblePetEvolution() const;

    std::vector<PetBuffItem> PetBuffItemList;
    std::vector<PetEvolutionMaterialItem> PetEvolutionMaterialItemList;
    int64_t mPetUid = 0;
    int32_t mPetEvolutionStep = 0;          // before the evolution
    Ref_PriceType PetEvolutionPriceType{};  // 0 for no price

    OBSERVABLE(Text, PetGetItemBuffText, "")
    OBSERVABLE(Text, PetCraftingBuffText, "")
    OBSERVABLE(int32_t, PetCraftingCount, 0)
    OBSERVABLE(int32_t, PetAddCraftingCount, 0)  // how much the evolution raises PetCraftingCount
    OBSERVABLE(bool, PetEvolutionNeedMaterial, false)
    OBSERVABLE(Text, PetEvolutionPriceIcon, "")
    OBSERVABLE(Type_AtlasType, PetEvolutionPriceIconAtlasType, Type_AtlasType::UIATLAS)
    OBSERVABLE(int32_t, PetEvolutionPrice, 0)
    OBSERVABLE(bool, IsShowBuffItems, false)
    OBSERVABLE(bool, IsShowCraftingCount, false)
    OBSERVABLE(bool, IsShowCraftingBuffOnlyText, false)
    OBSERVABLE(bool, IsShowFarmTimeBuffIcon, false)

private:
    void UpdateInfo(const CDPet& pet);
    void UpdateEvolutionInfo(int32_t grade, int32_t step);
};
