/*
 * Rates the members of an expedition's crew and turns their points into a total. OfCloth and OfPet
 * give the points of one item or pet, RateCrew adds up a crew, and ShortenBySeason cuts points
 * when the season ends too early. Season bonuses come from lists in the season's row.
 */
#include "data/rules/ExpeditionPoints.h"

#include <numeric>

#include "data/rules/SeasonRewards.h"
#include "generated/data/DBC_HabSeasonInfo.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_VoySeasonInfo.h"
#include "generated/enums/Type_ItemCharSkinType.h"
#include "generated/enums/Type_ItemGetType.h"

bool ExpeditionPoints::IsSpecialCloth(int32_t seasonId, int32_t itemId) {
    // Season 0 means no season, so it isn't looked up and gives no bonus.
    const Row<DBC_VoySeasonInfo> season = seasonId != 0 ? DBC_VoySeasonInfo::GetData(seasonId, false) : nullptr;
    return season && season->SpecialClothesListArray.Contains(itemId);
}

bool ExpeditionPoints::IsSpecialPet(int32_t seasonId, int32_t petId) {
    const Row<DBC_HabSeasonInfo> season = seasonId != 0 ? DBC_HabSeasonInfo::GetData(seasonId, false) : nullptr;
    return season && season->SpecialPetListArray.Contains(petId);
}

int32_t ExpeditionPoints::OfCloth(const DBC_ItemData& item, int32_t seasonId) {
    using enum Type_ItemCharSkinType;
    int32_t points = item.SkinType == EYE       ? 15
                     : item.SkinType == HAIR    ? 60
                     : item.SkinType == CLOTHES ? 75
                     : item.SkinType == ZACC    ? 25
                                                : 0;
    // The two doublings multiply: clothes from the shop that are also special in the season earn
    // 75 * 2 * 2 = 300.
    if (item.GetTypeArray.Contains(Type_ItemGetType::SHOP)) points *= 2;
    if (IsSpecialCloth(seasonId, item.ItemId)) points *= 2;
    return points;
}

int32_t ExpeditionPoints::OfPet(const Pet& pet, int32_t seasonId) {
    // A pet with evolutionStep 1, grade 1, level 10 and affection 250 earns 50 + 100 + 10 + 2 - 50
    // = 112, or 224 if it is special. Affection counts only in full hundreds.
    const int32_t points = pet.evolutionStep * 50 + pet.grade * 100 + pet.level + pet.affection / 100 - 50;
    return IsSpecialPet(seasonId, pet.petId) ? points * 2 : points;
}

ExpeditionPoints::Crew ExpeditionPoints::RateCrew(std::span<const int32_t> points) {
    // An empty crew has no largest element, so reading `captain` below would be invalid.
    if (points.empty()) return {};
    const auto captain = std::ranges::max_element(points);
    // The sum starts with the captain's points, which counts them twice. Points {10, 30, 20} give
    // captain 1 and a total of 90. The int64_t start value also makes the whole sum 64-bit.
    return {size_t(captain - points.begin()), std::accumulate(points.begin(), points.end(), int64_t(*captain))};
}

int64_t ExpeditionPoints::GetLength(ExpeditionKind kind) {
    constexpr int64_t hour = 3'600'000;
    return kind == ExpeditionKind::Voyage ? 3 * hour : 2 * hour;
}

// Never reduces the points below one, since even a short trip brings something.
int64_t ExpeditionPoints::ShortenBySeason(int64_t points, ExpeditionKind kind, int64_t seasonLeft) {
    const int64_t length = GetLength(kind);
    // Points of zero or less return unchanged, so the minimum of one applies only to a crew that
    // earned something.
    if (points <= 0 || seasonLeft >= length) return points;
    // Multiplies before dividing, since seasonLeft / length alone would round down to 0. A voyage
    // worth 200 points with 2,700,000 of 10,800,000 milliseconds left gives 50. A season that is
    // already over counts as 0 milliseconds and gives 1.
    return std::max<int64_t>(points * std::max<int64_t>(seasonLeft, 0) / length, 1);
}
