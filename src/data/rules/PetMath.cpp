/*
 * Reads the pet tables by grade and evolution step, and turns their rows into levels, buff
 * effects, costs and affection. Experience thresholds come from one lookup, which the level
 * calculation calls for each row that it compares. A buff is resolved in two stages: buff id and
 * step give a preset id, and that id gives the effect. Unknown grades, steps and ids lead to 0,
 * null or empty results, not to errors.
 */
#include "data/rules/PetMath.h"

#include "generated/data/DBC_PetBuffInfo.h"
#include "generated/data/DBC_PetBuffPresetData.h"
#include "generated/data/DBC_PetEvolutionInfo.h"
#include "generated/data/DBC_PetGoodFeelingTable.h"
#include "generated/data/DBC_PetLvTable.h"

int32_t GetPetExpByLvTable(const DBC_PetLvTable& level, int32_t grade, int32_t evolutionStep) {
    using Row = DBC_PetLvTable;
    // The first index is the grade and the second the step, both less 1: grade 3 at step 2 reads
    // columns[2][1], which is PetG3E2to3Exp. The last step has no column, since no further
    // evolution follows it.
    static constexpr int32_t Row::* columns[5][4] = {
        {&Row::PetG1E1to2Exp, &Row::PetG1E2to3Exp, &Row::PetG1E3to4Exp, &Row::PetG1E4to5Exp},
        {&Row::PetG2E1to2Exp, &Row::PetG2E2to3Exp, &Row::PetG2E3to4Exp, &Row::PetG2E4to5Exp},
        {&Row::PetG3E1to2Exp, &Row::PetG3E2to3Exp, &Row::PetG3E3to4Exp, &Row::PetG3E4to5Exp},
        {&Row::PetG4E1to2Exp, &Row::PetG4E2to3Exp, &Row::PetG4E3to4Exp, &Row::PetG4E4to5Exp},
        {&Row::PetG5E1to2Exp, &Row::PetG5E2to3Exp, &Row::PetG5E3to4Exp, &Row::PetG5E4to5Exp}};
    if (grade < 1 || grade > 5 || evolutionStep < 1 || evolutionStep > 4) return 0;
    return level.*columns[grade - 1][evolutionStep - 1];
}

PetLevel GetPetLevel(int32_t exp, int32_t grade, int32_t evolutionStep) {
    const Rows<DBC_PetLvTable> rows = DBC_PetLvTable::GetAll();
    PetLevel result;
    if (rows.empty()) return result;
    const DBC_PetLvTable& top = *rows[rows.size() - 1];
    const auto threshold = [&](size_t index) { return GetPetExpByLvTable(*rows[index], grade, evolutionStep); };
    // The lookup gives 0 for the last step, so the bar takes the width of the top level at the
    // step before. Gained and needed are equal, whatever `exp` is.
    if (evolutionStep >= LastPetEvolutionStep) {
        const int32_t last = GetPetExpByLvTable(top, grade, LastPetEvolutionStep - 1);
        const int32_t before =
            rows.size() < 2 ? 0 : GetPetExpByLvTable(*rows[rows.size() - 2], grade, LastPetEvolutionStep - 1);
        return {.level = top.PetLv, .gained = last - before, .needed = last - before, .isTop = true};
    }
    int32_t start = 0;
    size_t next = 0;
    // Stops at the first threshold above `exp`, so the rows must be in rising order. With
    // thresholds 0, 100 and 250, an `exp` of 120 passes two rows: `start` is 100, and the bar
    // shows 20 of 150. An `exp` of 300 passes all three, but `start` stays at 100, and the bar
    // shows 150 of 150.
    for (; next < rows.size() && threshold(next) <= exp; ++next) {
        result.level = rows[next]->PetLv;
        // At the top level, `start` stays at the beginning of the level below, so that the bar is full.
        if (next + 1 < rows.size()) start = threshold(next);
    }
    // At the top level, `next` is one past the last row, so the index has to be limited.
    result.needed = threshold(std::min(next, rows.size() - 1)) - start;
    // std::clamp needs an upper bound that isn't below the lower one, hence the inner max.
    result.gained = std::clamp(exp - start, 0, std::max(0, result.needed));
    result.isTop = result.level == top.PetLv;
    return result;
}

int32_t GetPetBuffPresetId(int32_t buffId, int32_t evolutionStep) {
    const Row<DBC_PetBuffInfo> buff = buffId > 0 ? DBC_PetBuffInfo::GetData(buffId, true) : nullptr;
    if (!buff || evolutionStep < 1 || evolutionStep > LastPetEvolutionStep) return 0;
    const int32_t presets[] = {buff->PetBuffEv1, buff->PetBuffEv2, buff->PetBuffEv3, buff->PetBuffEv4,
                               buff->PetBuffEv5};
    return presets[evolutionStep - 1];
}

Row<DBC_PetBuffPresetData> GetPetBuff(int32_t presetId) {
    return presetId > 0 ? DBC_PetBuffPresetData::GetData(presetId, true) : nullptr;
}

Row<DBC_PetBuffPresetData> GetPetBuff(int32_t buffId, int32_t evolutionStep) {
    // A preset id of 0 passes through as null, so callers need to check only the final result.
    return GetPetBuff(GetPetBuffPresetId(buffId, evolutionStep));
}

// Without repeats, the first entry of an item wins and keeps its own count; later counts aren't
// added to it. An item beyond the end of the counts gets a count of 1.
std::vector<PetFind> GetPetFinds(const DBC_PetBuffPresetData& preset, bool withRepeats) {
    std::vector<PetFind> finds;
    const List<int32_t>&itemIds = preset.PBPBuffType1ItemIdListArray, &counts = preset.PBPBuffType1CntListArray;
    if (itemIds.IsNone() || counts.IsNone()) return finds;
    for (size_t i = 0; i < itemIds.size(); ++i)
        if (withRepeats || std::ranges::find(finds, itemIds[i], &PetFind::itemId) == finds.end())
            finds.push_back({itemIds[i], i < counts.size() ? counts[i] : 1});
    return finds;
}

PetEvolutionCost GetPetEvolutionCost(int32_t grade, int32_t evolutionStep) {
    const Rows<DBC_PetEvolutionInfo> rows = DBC_PetEvolutionInfo::GetAll();
    const auto found =
        std::find_if(rows.begin(), rows.end(), [&](Row<DBC_PetEvolutionInfo> row) { return row->PetGrade == grade; });
    if (found == rows.end()) return {};
    const DBC_PetEvolutionInfo& row = **found;
    PetEvolutionCost cost;
    // Steps outside 1 to 4 match no branch and leave the default cost: no materials and a price of
    // 0.
    if (evolutionStep == 1)
        cost = {row.PetEv1To2ItemIdListArray, row.PetEv1To2ItemValueListArray, row.PetEv1To2BuyPriceType,
                row.PetEv1To2BuyPriceValue};
    else if (evolutionStep == 2)
        cost = {row.PetEv2To3ItemIdListArray, row.PetEv2To3ItemValueListArray, row.PetEv2To3BuyPriceType,
                row.PetEv2To3BuyPriceValue};
    else if (evolutionStep == 3)
        cost = {row.PetEv3To4ItemIdListArray, row.PetEv3To4ItemValueListArray, row.PetEv3To4BuyPriceType,
                row.PetEv3To4BuyPriceValue};
    else if (evolutionStep == 4)
        cost = {row.PetEv4To5ItemIdListArray, row.PetEv4To5ItemValueListArray, row.PetEv4To5BuyPriceType,
                row.PetEv4To5BuyPriceValue};
    // Callers may use one index for both lists, so lists of different lengths are both emptied.
    // The price stays.
    if (cost.itemIds.size() != cost.counts.size()) cost.itemIds = cost.counts = {};
    return cost;
}

bool HasPetEvolutions(int32_t grade) {
    const Rows<DBC_PetEvolutionInfo> rows = DBC_PetEvolutionInfo::GetAll();
    return std::any_of(rows.begin(), rows.end(),
                       [grade](Row<DBC_PetEvolutionInfo> row) { return row->PetGrade == grade; });
}

PetFeelings GetPetFeelings() {
    PetFeelings range;
    // Both limits start at 0, so the range includes 0 whatever the rows contain.
    for (const Row<DBC_PetGoodFeelingTable> row : DBC_PetGoodFeelingTable::GetAll()) {
        range.PetGFMinPoint = std::min(range.PetGFMinPoint, row->PetGFMinValue);
        range.PetGFMaxPoint = std::max(range.PetGFMaxPoint, row->PetGFMaxValue);
    }
    return range;
}

int32_t NeglectPet(int32_t points, int64_t periods, int32_t lossPerPeriod) {
    const int32_t least = GetPetFeelings().PetGFMinPoint;
    if (periods <= 0 || lossPerPeriod <= 0 || points <= least) return points;
    // Limits the periods to as many as it takes to pass the minimum, so that the product below
    // can't overflow after a very long absence. From 50 points with a minimum of -100 and a loss
    // of 40, that is 150 / 40 + 1 = 4 periods; they lead to -110, which is raised to -100.
    const int64_t steps = std::min<int64_t>(periods, (int64_t(points) - least) / lossPerPeriod + 1);
    return int32_t(std::max<int64_t>(least, points - steps * lossPerPeriod));
}

int32_t PetAppetitePrice(double remainSeconds) {
    // The cap of 1e9 seconds keeps the result within int32_t. 5,400 seconds are 1.5 hours and cost
    // 2; 0 seconds still cost 1.
    return std::max(1, int32_t(std::ceil(std::min(remainSeconds, 1e9) / 3600)));
}
