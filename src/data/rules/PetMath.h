// The sums about pets that the game shows and the server keeps: levels, buffs, moods and prices.
#pragma once

#include "data/store/Row.h"
#include "engine/base/Containers.h"

struct DBC_PetBuffPresetData;
struct DBC_PetLvTable;
enum class Ref_PriceType : int32_t;

inline constexpr int32_t LastPetEvolutionStep = 5;
inline constexpr int32_t AngryPetPoints = -1000;  // a pet that feels so or worse is angry, and helps nobody

// The experience at which a pet reaches a level; 0 for a grade or step without a column.
int32_t GetPetExpByLvTable(const DBC_PetLvTable& level, int32_t grade, int32_t evolutionStep);

// Where a pet's experience puts it. At its last evolution step it is always at the top, with a full bar.
struct PetLevel {
    int32_t level = 1;
    int32_t gained = 0, needed = 0;  // since this level, and from it to the next; never more than is needed
    bool isTop = false;
};
PetLevel GetPetLevel(int32_t exp, int32_t grade, int32_t evolutionStep);

// What a buff does at an evolution step; null for nothing.
Row<DBC_PetBuffPresetData> GetPetBuff(int32_t buffId, int32_t evolutionStep);
// The id of the same, whether or not it has a row; or 0.
int32_t GetPetBuffPresetId(int32_t buffId, int32_t evolutionStep);
Row<DBC_PetBuffPresetData> GetPetBuff(int32_t presetId);

// What a pet hands out in one go. A missing count is 1. Of an item that is listed twice, only the first entry counts.
struct PetFind {
    int32_t itemId, count;
};
std::vector<PetFind> GetPetFinds(const DBC_PetBuffPresetData& preset, bool withRepeats = false);

// What the step after an evolution step costs. Materials count only if each has its number.
struct PetEvolutionCost {
    List<int32_t> itemIds, counts;
    Ref_PriceType priceType{};
    int32_t price = 0;
};
PetEvolutionCost GetPetEvolutionCost(int32_t grade, int32_t evolutionStep);
// Whether pets of a grade can evolve at all.
bool HasPetEvolutions(int32_t grade);

// How a pet can feel, from the worst to the best.
struct PetFeelings {
    int32_t PetGFMinPoint = 0, PetGFMaxPoint = 0;
};
PetFeelings GetPetFeelings();
// What is left of its feeling after so many periods without care.
int32_t NeglectPet(int32_t points, int64_t periods, int32_t lossPerPeriod);

// Cash for a pet's appetite: 1 for every hour that has begun.
int32_t PetAppetitePrice(double remainSeconds);
