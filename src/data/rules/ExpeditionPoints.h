// The price of an expedition, the size of its crew, and the points that the crew earns. The game and the server share
// this code.
#pragma once

#include <cstdint>
#include <span>

struct DBC_ItemData;
enum class ExpeditionKind;

namespace ExpeditionPoints {

constexpr int32_t TodayLimitCount = 3;          // free expeditions a day
constexpr int32_t ExpeditionCashPrice = 5;      // the price of each expedition after the free ones
constexpr int32_t InstantExploreCashPrice = 1;  // the price of bringing an expedition back at once
constexpr size_t PetMinCount = 3;               // the balloon's smallest crew; the ship needs only one avatar
constexpr size_t PetMaxCount = 9;               // the largest crew of the balloon or the ship

// Whether these clothes or this kind of pet bring double points in the season. False if the season is unknown.
bool IsSpecialCloth(int32_t seasonId, int32_t itemId);
bool IsSpecialPet(int32_t seasonId, int32_t petId);

// The points that an avatar's item earns on a voyage.
int32_t OfCloth(const DBC_ItemData& item, int32_t seasonId);
// The properties that decide how many points a pet earns as a member of the balloon's crew.
struct Pet {
    int32_t petId, grade, evolutionStep, level, affection;
};
int32_t OfPet(const Pet& pet, int32_t seasonId);

// The captain is the crew member with the most points (in a tie, the first of them). The captain's points count twice.
struct Crew {
    size_t captain = 0;  // the captain's index in the crew
    int64_t total = 0;   // 0 for an empty crew
};
Crew RateCrew(std::span<const int32_t> points);

// The full length of an expedition in milliseconds. The end of the season also ends the expedition.
int64_t GetLength(ExpeditionKind kind);
// Reduces the points if the season ends before the expedition does. `seasonLeft` is in milliseconds.
int64_t ShortenBySeason(int64_t points, ExpeditionKind kind, int64_t seasonLeft);

}  // namespace ExpeditionPoints
