// The pet calculations on which the game and the server must agree: levels, buffs, moods and prices.
#pragma once

#include "data/store/Row.h"
#include "engine/base/Containers.h"

struct DBC_PetBuffPresetData;
struct DBC_PetLvTable;
enum class Ref_PriceType : int32_t;

inline constexpr int32_t LastPetEvolutionStep = 5;
inline constexpr int32_t AngryPetPoints = -1000;  // a pet with this many points or fewer is angry, and helps nobody

// The experience at which a pet reaches a level. 0 if the table has no column for the grade and the evolution step.
int32_t GetPetExpByLvTable(const DBC_PetLvTable& level, int32_t grade, int32_t evolutionStep);

// A pet's level and progress. At the last evolution step, a pet always has the top level and a full progress bar.
struct PetLevel {
    int32_t level = 1;
    int32_t gained = 0, needed = 0;  // the experience gained in this level, and the total that the level takes
    bool isTop = false;
};
PetLevel GetPetLevel(int32_t exp, int32_t grade, int32_t evolutionStep);

// The effect of a pet's buff at an evolution step. Null if the buff does nothing at this step.
Row<DBC_PetBuffPresetData> GetPetBuff(int32_t buffId, int32_t evolutionStep);
// The id of a buff's effect at an evolution step; 0 for no effect.
int32_t GetPetBuffPresetId(int32_t buffId, int32_t evolutionStep);
Row<DBC_PetBuffPresetData> GetPetBuff(int32_t presetId);

// What a pet finds. If withRepeats is false, GetPetFinds lists each item only once.
struct PetFind {
    int32_t itemId, count;
};
std::vector<PetFind> GetPetFinds(const DBC_PetBuffPresetData& preset, bool withRepeats = false);

// The cost of a pet's evolution to the next step: materials and a price. `itemIds` and `counts` have the same length.
struct PetEvolutionCost {
    List<int32_t> itemIds, counts;
    Ref_PriceType priceType{};
    int32_t price = 0;
};
PetEvolutionCost GetPetEvolutionCost(int32_t grade, int32_t evolutionStep);
// Whether pets of a grade can evolve at all.
bool HasPetEvolutions(int32_t grade);

// The range of a pet's affection points.
struct PetFeelings {
    int32_t PetGFMinPoint = 0, PetGFMaxPoint = 0;
};
PetFeelings GetPetFeelings();
// A pet's affection after this many periods without care.
int32_t NeglectPet(int32_t points, int64_t periods, int32_t lossPerPeriod);

// The price in gems for making a pet hungry at once: the number of hours until the pet would be hungry anyway, rounded
// up.
int32_t PetAppetitePrice(double remainSeconds);
