/*
 * Checks the rules for prices and experience with recipes filled in by hand, so that rounding,
 * limits and bad arguments can be tested without the game or its server.
 */
#include <gtest/gtest.h>

#include "data/rules/CraftMath.h"
#include "generated/data/DBC_CraftingData.h"

TEST(CraftMath, SeveralCraftsAtOnceCostASurcharge) {
    DBC_CraftingData recipe;
    recipe.CraftPriceValue = 100;
    recipe.MultiValue = 20;
    recipe.MultiStart = 2;
    int32_t count = 0;
    // The surcharge grows with the count: three crafts cost 300 + 15, and five cost 500 + 100, the
    // full 20 percent.
    for (const int32_t price : {100, 203, 315, 445, 600, 722, 849, 983, 1125, 1279})
        EXPECT_EQ(CraftingPrice(recipe, ++count, 5, 4), price) << count;

    // The last two arguments come from the server, and may be missing or wrong. Prices that are too high become
    // INT32_MAX.
    EXPECT_EQ(CraftingPrice(recipe, 3, 0, 0), 360);
    EXPECT_EQ(CraftingPrice(recipe, 3, 1, 4), 360);
    EXPECT_EQ(CraftingPrice(recipe, 1'000'000'000, 5, 4), INT32_MAX);
    EXPECT_EQ(CraftingPrice(recipe, 1000, 5, -1), 0);

    // The fixed amount goes off before the percentage: (600 - 50) * 0.9 = 495.
    EXPECT_EQ(BuffedCraftingPrice(600, 50, 10), 495);
    EXPECT_EQ(BuffedCraftingPrice(600, 0, 100), 1);
    EXPECT_EQ(BuffedCraftingPrice(0, 50, 0), 0);
}

TEST(CraftMath, ExperienceFallsWithTheLevel) {
    DBC_CraftingData recipe;
    recipe.UserExp = 30;
    recipe.UserExpLevelArray = {10, 20, 30};
    recipe.UserExpLimitArray = {20, 5};
    // Level 99 is past the third step, which has no limit of its own, so the last limit stays.
    for (const auto& [level, exp] : {std::pair{9, 30}, {10, 20}, {19, 20}, {20, 5}, {99, 5}})
        EXPECT_EQ(CraftingExp(recipe, level), exp) << level;
}

TEST(CraftMath, FinishingAnUpgradeEarlyIsPaidByTheTimeLeft) {
    // Parts are rounded up, and more time than the whole costs no more.
    for (const auto& [seconds, price] : {std::pair{1.0f, 1}, {1800.0f, 50}, {3599.0f, 100}, {9000.0f, 100}})
        EXPECT_EQ(UpgradePassPrice(seconds, 100, 3600), price) << seconds;
    EXPECT_EQ(UpgradePassPrice(5, 100, 0), 1);
    EXPECT_EQ(UpgradePassPrice(5, 0, 10), 0);
}
