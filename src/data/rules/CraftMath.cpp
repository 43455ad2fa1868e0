/*
 * Computes prices, experience and limits for crafting, and the item ids for reforms. The functions
 * keep no state: each works from a recipe row or plain numbers. Intermediate results are mostly
 * wider than 32 bits and are limited before they are converted back, because an overflow would
 * otherwise spoil a price.
 */
#include "data/rules/CraftMath.h"

#include "data/rules/FarmMath.h"
#include "generated/data/DBC_CraftingData.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/Type_ItemUseAloneType.h"

namespace {

// Drops the fraction and limits the result to 0 to INT32_MAX. The limit must come before the cast,
// since casting a double that doesn't fit is undefined. NaN fails the comparison and gives 0.
int32_t ToAmount(double value) { return value > 0 ? int32_t(std::min<double>(value, INT32_MAX)) : 0; }

// Divides by a server constant. If the login reply lacks the constant, it is 0, and so is the result.
double DivideOrZero(double value, double divisor) { return divisor != 0 ? value / divisor : 0; }

double Square(double value) { return value * value; }

}  // namespace

int32_t ProductOf(const DBC_CraftingData& recipe) {
    return recipe.GetItemIdArray.empty() ? 0 : recipe.GetItemIdArray[0];
}

int32_t YieldOf(const DBC_CraftingData& recipe) {
    return recipe.GetItemValueArray.empty() ? 1 : recipe.GetItemValueArray[0];
}

bool IsTaughtByItem(const DBC_CraftingData& recipe) {
    // CraftObjGroupId may also match no item or an item of another kind, so the item's type
    // decides.
    const Row<DBC_ItemData> item = DBC_ItemData::GetData(recipe.CraftObjGroupId, false);
    return item && item->UseAloneType == Type_ItemUseAloneType::RECIPE;
}

int32_t CountOf(int32_t itemId, const List<int32_t>& itemIds, const List<int32_t>& counts) {
    // If the item is missing, the index equals itemIds.size(), so the one comparison below covers
    // both a missing item and a short list of counts. If an id is repeated, its first count is
    // used.
    const size_t index = size_t(std::ranges::find(itemIds, itemId) - itemIds.begin());
    return index < std::min(itemIds.size(), counts.size()) ? counts[index] : 0;
}

int32_t CraftingPrice(const DBC_CraftingData& recipe, int32_t makeCount, float bendCount, float rate) {
    // If makeCount is at least recipe.MultiStart, each craft costs extra. The extra is `surcharge` if makeCount equals
    // bendCount, less if makeCount is lower, and more if makeCount is higher.
    const double count = makeCount, surcharge = recipe.MultiValue;
    if (makeCount < recipe.MultiStart) return ToAmount(recipe.CraftPriceValue * count);
    // Take a price of 100, a surcharge of 25, a bendCount of 11 and a rate of 2, so the slope is
    // 25 / 100 = 0.25. For 5 crafts, belowBend is 25 - 0.25 * 16 = 21, so each costs 104 and all
    // cost 520. For 21 crafts, belowBend is -12.5, so each costs 137.5 and all cost 2888 after
    // rounding up.
    const double atBend = (recipe.CraftPriceValue + surcharge) * count;
    const double slope = DivideOrZero(surcharge, Square(bendCount - 1));
    const double belowBend = bendCount > float(makeCount)
                                 ? surcharge - slope * Square(count - 1)
                                 : -DivideOrZero(slope * Square(float(makeCount) - bendCount), rate);
    return ToAmount(std::ceil(atBend - belowBend * count));
}

int32_t BuffedCraftingPrice(int32_t price, int32_t lessAmount, int32_t lessPercent) {
    // For example, 100 less 10 is 90, and 15 percent of that is 13 after rounding down, which
    // leaves 77. The final minimum keeps a price of 0 at 0.
    int64_t rest = std::max<int64_t>(1, int64_t(price) - lessAmount);
    if (rest >= 2) rest -= rest * lessPercent / 100;
    return int32_t(std::min<int64_t>(price, std::max<int64_t>(1, rest)));
}

int32_t CraftingExp(const DBC_CraftingData& recipe, int32_t userLevel) {
    int32_t exp = recipe.UserExp;
    const size_t steps = std::min(recipe.UserExpLevelArray.size(), recipe.UserExpLimitArray.size());
    // Stops at the first level above the player's, so the levels must ascend. With levels {10, 20}
    // and limits {50, 30}, level 15 gets 50 and level 20 gets 30. Below level 10, UserExp applies.
    for (size_t i = 0; i < steps && recipe.UserExpLevelArray[i] <= userLevel; ++i) exp = recipe.UserExpLimitArray[i];
    return exp;
}

int32_t BuffedCraftingExp(int32_t exp, int32_t morePercent) {
    // Without a buff, the value skips the float arithmetic, which can't hold every large integer
    // exactly.
    return morePercent == 0 ? exp : ToAmount(float(exp) * 0.01f * (float(morePercent) + 100));
}

int32_t MostCraftsAtOnce(const DBC_CraftingData& recipe, int32_t addCount) {
    return ToAmount(double(recipe.CraftMax) + (recipe.CraftMax > 1 ? addCount : 0));
}

int32_t UpgradePassPrice(float remainSeconds, int32_t fullPrice, float growthSeconds) {
    // FarmPassPrice is at least 1, so the upper bound is never below 0. Limiting by fullPrice
    // keeps a free upgrade free. With 300 of 1000 seconds left and a full price of 50, the result
    // is 15.
    return std::clamp(fullPrice, 0, FarmPassPrice(remainSeconds, fullPrice, growthSeconds));
}

// The remainder removes all grades at once. An id equal to the step stays as it is, since its
// remainder would be 0.
int32_t BaseItemId(int32_t itemId) { return itemId > ReformGradeStep ? itemId % ReformGradeStep : itemId; }

int32_t NextReformItemId(int32_t itemId) {
    // Compares before adding, because the sum itself could overflow.
    return itemId <= INT32_MAX - ReformGradeStep ? itemId + ReformGradeStep : 0;
}
