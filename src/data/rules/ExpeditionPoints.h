// The price of an expedition, the size of its crew, and the points that the crew earns. The game and the server share
// this code.
#pragma once

#include <cstdint>
#include <span>

struct DBC_ItemData;
enum class ExpeditionKind;

namespace ExpeditionPoints {

constexpr int32_t TodayLimitCount = 3;          // free expeditions a day
constexpr int32_t ExpeditionCashPrice = 5;      // the price of each further expedition on the same day
constexpr int32_t InstantExploreCashPrice = 1;  // the price of bringing an expedition back at once
constexpr size_t PetMinCount = 3;               // the balloon's smallest crew; the ship sails with one avatar
constexpr size_t PetMaxCount = 9;               // the largest crew of the balloon or the ship

// Whether an item of clothes, or a kind of pet, brings double points in a season. False for a season without a row.
bool IsSpecialCloth(int32_t seasonId, int32_t itemId);
bool IsSpecialPet(int32_t seasonId, int32_t petId);

// The points that an avatar's item brings on a voyage.
int32_t OfCloth(const DBC_ItemData& item, int32_t seasonId);
// The properties that decide how many points a pet earns as a member of the balloon's crew.
struct Pet {
    int32_t petId, grade, evolutionStep, level, affection;
};
int32_t OfPet(const Pet& pet, int32_t seasonId);

// The captain is the crew member with the most points (the first such member). The captain's points count twice.
struct Crew {
    size_t captain = 0;  // the captain's index in the crew
    int64_t total = 0;   // 0 for an empty crew
};
Crew RateCrew(std::span<const int32_t> points);

// The length of an expedition in milliseconds, unless the season ends earlier.
int64_t GetLength(ExpeditionKind kind);
// A crew's points when the season ends in `seasonLeft` milliseconds: a shorter trip finds less.
int64_t ShortenBySeason(int64_t points, ExpeditionKind kind, int64_t seasonLeft);

}  // namespace ExpeditionPoints
