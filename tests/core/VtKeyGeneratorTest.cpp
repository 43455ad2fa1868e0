/*
 * Checks that keys keep growing, within one generator and across several starts that share a note
 * file, even if the clock goes back.
 */
#include <gtest/gtest.h>

#include "core/collections/VtKeyGenerator.h"
#include "engine/device/TempFolder.h"
#include "engine/scene/Clock.h"

TEST(VtKeyGenerator, NeverGivesAKeyTwice) {
    Clock::Manual::Begin();
    VtKeyGenerator keys;
    int64_t first = keys.NewKey(), last = first;
    EXPECT_EQ(first / 1'000'000'000'000'000, 101);
    EXPECT_EQ(first % 10'000, 0);
    EXPECT_EQ(keys.NewKey(), first + 1);
    Clock::Manual::MoveUtc(-3600 * Clock::TicksPerSecond);
    // The clock is an hour behind, and 30,000 keys are more than the last four digits can number,
    // so the higher digits must grow too.
    for (int i = 0; i < 30'000; ++i) {
        int64_t key = keys.NewKey();
        ASSERT_GT(key, last);
        last = key;
    }
    Clock::Manual::End();
}

TEST(VtKeyGenerator, GivesNoKeyOfAnEarlierStartWhenTheClockWasSetBack) {
    const TempFolder temp;
    Clock::Manual::Begin();
    VtKeyGenerator::noteFile = temp.path + "/keys";
    int64_t last = 0;
    for (int start = 0; start < 3; ++start) {
        VtKeyGenerator keys;
        for (int hour = 0; hour < 3; ++hour) {
            const int64_t key = keys.NewKey();
            EXPECT_GT(key, last);
            EXPECT_EQ(key / 1'000'000'000'000'000, 101);
            last = key;
            Clock::Manual::MoveUtc(3600 * Clock::TicksPerSecond);
        }
        // Each start moves three hours ahead and then 24 back, so the next one begins 21 hours
        // earlier.
        Clock::Manual::MoveUtc(-24 * 3600 * Clock::TicksPerSecond);
    }
    VtKeyGenerator::noteFile.clear();
    Clock::Manual::End();
}
