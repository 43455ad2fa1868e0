/*
 * Checks the prices, fees and rewards of requests with rows and bonuses that are made by hand, so
 * no table has to be opened. The fee also depends on a rate in the shared server constants.
 */
#include <gtest/gtest.h>

#include "core/settings/VtServerConstants.h"
#include "data/rules/RequestTerms.h"
#include "generated/data/DBC_ItemData.h"

// The fee is half of what the price exceeds the sell value by. For 3 items and 10,000 gold, a
// price of 2,255 costs 6,765 + 3,233 = 9,998, while 2,256 would cost 10,002.
TEST(RequestTerms, PricesStayWithinWhatTheGoldCovers) {
    DBC_ItemData item;
    item.SellPriceValue = 100;
    const struct {
        int64_t count, gold;
        int32_t minimum, maximum;
    } ranges[] = {
        {3, 10'000, 200, 2'255}, {1, 300, 200, 233}, {1, 150, 200, 200}, {1, 10'000'000'000'000, 200, INT32_MAX}};
    for (const auto& [count, gold, minimum, maximum] : ranges) {
        SCOPED_TRACE(gold);
        const RequestTerms::Range range = RequestTerms::GetPriceRange(item, count, gold);
        EXPECT_EQ(range.minimum, minimum);
        EXPECT_EQ(range.maximum, maximum);
        // With 150 gold the range shrinks to its minimum of 200, which the gold doesn't cover, and
        // INT32_MAX is a cap of the type, so neither can be checked this way.
        if (maximum > minimum && maximum < INT32_MAX)
            EXPECT_LE(count * maximum + RequestTerms::GetFee(item, count, maximum), gold);
    }
    EXPECT_EQ(RequestTerms::GetFee(item, 3, 250), 225);
    EXPECT_EQ(RequestTerms::GetFee(item, 3, 251), 227);
    EXPECT_EQ(RequestTerms::GetFee(item, 10, 300'000'000), 1'499'999'500);

    VtServerConstants::Get().SetREQUEST_COMMISION_RATE(0);  // not a valid rate, but a server might send it
    EXPECT_EQ(RequestTerms::GetFee(item, 3, 250), 225);
    // The constants outlive this test, so a usable rate has to be left behind.
    VtServerConstants::Get().SetREQUEST_COMMISION_RATE(2);
}

TEST(RequestTerms, BuffsAndEventsRaiseRewards) {
    // The flat bonus is added before the rate applies: (100 + 10) * 2 = 220.
    const struct {
        RequestTerms::Bonus bonus;
        int32_t reward;
    } cases[] = {{{}, 100}, {{.rate = 1.5f}, 150}, {{.percent = 20}, 120}, {{.flat = 10, .rate = 2}, 220}};
    for (const auto& [bonus, reward] : cases) EXPECT_EQ(RequestTerms::GetReward(100, bonus), reward);
    EXPECT_EQ(RequestTerms::GetReward(0, {.flat = 10}), 0);
    EXPECT_EQ(RequestTerms::GetAffection(3, 1.5f), 4);
    // Half of 1 still asks for 1 item, while half of 5 drops the fraction and asks for 2.
    EXPECT_EQ(RequestTerms::GetAskedCount(1, 0.5f), 1);
    EXPECT_EQ(RequestTerms::GetAskedCount(5, 0.5f), 2);
    EXPECT_EQ(RequestTerms::GetWaitSeconds(0.5f), 300);
}
