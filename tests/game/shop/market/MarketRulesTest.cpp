// Tests the market's arithmetic, its search and its captcha, without running the game.
#include <gmock/gmock.h>

#include "data/rules/MarketPrices.h"
#include "engine/base/JsonMapper.h"
#include "game/shop/market/CDCaptcha.h"
#include "game/shop/market/MarketSale.h"
#include "game/shop/market/ProductSearch.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/net/feeds.h"

using testing::ElementsAre;

// Checks rules that need neither a server nor a window: each test builds its own values and calls
// the code directly. The price tests go to the limits of 32 and 64 bits, where a careless
// multiplication would wrap. The feed test continues from there with a price that is too large for
// its field. The search runs on a handful of made-up rows, and the captcha, which comes up at
// random, is judged by its frequency over many runs.
TEST(MarketPrices, RangesAndFeesHoldAtTheExtremes) {
    constexpr struct {
        int32_t sellPrice, minimum, maximum;
    } cases[] = {
        {100, 112, 1120}, {1000, 1111, 11110}, {1, 2, 20}, {0, 1, 10}, {INT32_MAX, INT32_MAX - 1, INT32_MAX - 1}};
    for (const auto& wanted : cases) {
        DBC_ItemData item;
        item.SellPriceValue = wanted.sellPrice;
        EXPECT_EQ(MarketPrices::GetRange(item).minimum, wanted.minimum);
        EXPECT_EQ(MarketPrices::GetRange(item).maximum, wanted.maximum);
    }
    // The fee is 5 percent, rounded up: 3000 gives exactly 150, while 3001 gives 150.05 and so
    // 151.
    EXPECT_EQ(MarketPrices::GetCancelFee(3000), 150);
    EXPECT_EQ(MarketPrices::GetCancelFee(3001), 151);
    // Multiplying this amount by 5 before dividing would overflow 64 bits, and a double would lose
    // the final 1.
    EXPECT_EQ(MarketPrices::GetCancelFee(9'000'000'000'000'000'020), 450'000'000'000'000'001);
    EXPECT_EQ(MarketPrices::GetTotal(99, 100'000'000), 9'900'000'000);
    // A total that doesn't fit into 64 bits has no value at all, and neither has one with a
    // negative count.
    EXPECT_FALSE(MarketPrices::GetTotal(3, INT64_MAX / 2));
    EXPECT_FALSE(MarketPrices::GetTotal(-1, 5));
}

TEST(MarketFeed, CarriesTheWholePriceWithoutWrapping) {
    UserMarketSale sale{.itemId = 1002, .itemPrice = 7, .itemCount = 99, .skinColorIdA = 4, .skinColorIdB = 5};
    EXPECT_EQ(JsonMapper::ToJson(MarketSale(sale).ToFeed()),
              R"({"ItemID":1002,"ItemPrictValue":693,"ItemCount":99,"SkinColorAId":4,"SkinColorBId":5})");
    sale.itemPrice = 100'000'000;
    // The total is now 99 times 100,000,000, or 9,900,000,000. The feed's field has 32 bits, so
    // it's capped at the largest value.
    EXPECT_EQ(MarketSale(sale).ToFeed().ItemPrictValue, INT32_MAX);
}

TEST(ProductSearch, FindsByNameUpToTheLimit) {
    const char* names[] = {"apple pie", "big apple", "banana", "tea", "x a y", "xa bcz", "통밀 빵", "고운 밀가루"};
    // The vector gets its full size at once, because the rows keep pointers to its elements.
    std::vector<DBC_ItemData> items(std::size(names));
    std::vector<Row<DBC_ItemData>> rows;
    for (DBC_ItemData& item : items) {
        item.ItemId = int32_t(rows.size());
        // The sort index falls as the id rises, so sorted results list the higher id first.
        item.SortIndex = -item.ItemId;
        item.Name_Kor = item.Name_Eng = item.Name_Jpn = names[item.ItemId];
        rows.push_back(&item);
    }
    // A single letter has to begin a longer word. It finds "apple pie" and "big apple", but
    // neither "banana" nor the lone letter in "x a y".
    EXPECT_THAT(FindProducts(rows, "a", 20), ElementsAre(1, 0));
    EXPECT_THAT(FindProducts(rows, "밀", 20), ElementsAre(7));
    // Longer input also matches across a space: "abc" is found in "xa bcz".
    EXPECT_THAT(FindProducts(rows, "abc", 20), ElementsAre(5));
    EXPECT_THAT(FindProducts(rows, "밀빵", 20), ElementsAre(6));
    EXPECT_THAT(FindProducts(rows, "Apple", 20), ElementsAre(1, 0));
    // Empty input matches everything. The limit applies before the sorting: the first three rows
    // are taken and then sorted, which gives 2, 1, 0 and not 7, 6, 5.
    EXPECT_THAT(FindProducts(rows, "", 3), ElementsAre(2, 1, 0));
}

TEST(Captcha, AsksOnceInThreeAndRestsAfterwards) {
    int asked = 0;
    for (int i = 0; i < 900; ++i) {
        CDCaptcha captcha;
        captcha.TryUseCaptcha(5, false);
        asked += captcha.IsCheckCaptcha();
        if (captcha.IsCheckCaptcha()) captcha.ResetPassed();
        // Opening the window again brings up no captcha.
        captcha.TryUseCaptcha(5, false);
        ASSERT_FALSE(captcha.IsCheckCaptcha());
        captcha.ResetPassed();  // the next five purchases need no captcha
        // PassCaptcha runs after each purchase and uses up one of the five that ResetPassed
        // granted.
        for (int purchase = 0; purchase < 5; ++purchase, captcha.PassCaptcha()) {
            captcha.TryUseCaptcha(5, false);
            ASSERT_FALSE(captcha.IsCheckCaptcha());
        }
    }
    // With a chance of one in three, 900 runs give 300 on average with a standard deviation of
    // about 14. A tolerance of 90 is more than six times that, so chance alone practically never
    // fails the test.
    EXPECT_NEAR(asked, 300, 90);
}
