/*
 * Checks how Date counts, writes and reads moments from Date(), its lowest value, up to
 * Date::Max(). The first test covers arithmetic that carries over or runs out of range, the second
 * covers given patterns, and the third reads text without a pattern.
 */
#include <gtest/gtest.h>

#include "engine/base/Date.h"

using namespace std::chrono_literals;

TEST(Date, KeepsToTheCalendar) {
    EXPECT_EQ(Date::FromUnixMilliseconds(1'609'459'200'000), Date(2021, 1, 1));
    EXPECT_EQ((Date(1970, 1, 1) - TimeSpan(15'000)).ToUnixMilliseconds(), -1);
    // Month 14 of 2023 carries into February 2024, which has 29 days, so day 31 lands on 2 March.
    EXPECT_EQ(Date(2023, 14, 31), Date(2024, 3, 2));
    EXPECT_EQ(Date(2024, 1, 0), Date(2023, 12, 31));
    EXPECT_EQ(Date(2024, 1, 1, 20).UtcToKorean(), Date(2024, 1, 2, 5));
    EXPECT_EQ(Date(2024, 2, 29, 13, 5).StartOfDay() + 24h, Date(2024, 3, 1));
    EXPECT_EQ(Date(2026, 12, 26).DayOfWeek(), 6);
    for (Date date : {Date(), Date(1, 12, 31), Date(1600, 2, 29), Date(1969, 12, 31, 23, 59, 59), Date(9999, 12, 31)})
        EXPECT_EQ(Date(date.Year(), date.Month(), date.Day(), date.Hour(), date.Minute(), date.Second()), date);

    // Results beyond the range stop at the nearest limit instead of wrapping around.
    EXPECT_EQ(Date::FromUnixMilliseconds(INT64_MAX), Date::Max());
    EXPECT_EQ(Date::FromUnixMilliseconds(INT64_MIN), Date());
    EXPECT_EQ(Date::Max() + TimeSpan::max(), Date::Max());
    EXPECT_EQ(Date(2000, 1, 1) - TimeSpan::max(), Date());
    EXPECT_EQ(Date(2000, 1, 1) - TimeSpan::min(), Date::Max());
}

TEST(Date, IsWrittenAndReadByPattern) {
    const Date date = Date(2026, 3, 7, 0, 5, 9) + 120ms;
    // Hour 0 is written as 12 on the 12-hour clock, and tt takes the two words passed after the
    // pattern.
    EXPECT_EQ(date.Format("yyyy년 M월 d일 tt hh:mm", "오전", "오후"), "2026년 3월 7일 오전 12:05");
    EXPECT_EQ(date.Format("yy 'd' \\M HH:mm:ss.fff"), "26 d M 00:05:09.120");
    EXPECT_EQ((date + 13h).Format("h t"), "1 PM");

    EXPECT_EQ(Date::Parse("2026-03-07 00:05:09", "yyyy-MM-dd HH:mm:ss"), Date(2026, 3, 7, 0, 5, 9));
    EXPECT_EQ(Date::Parse("20260307000509", "yyyyMMddHHmmss"), Date(2026, 3, 7, 0, 5, 9));
    // With a pattern, digits must fill their places, the date must exist (2026 has no 29
    // February), and no text may be left over or lacking.
    for (const char* wrong :
         {"", "2026-3-07 00:05:09", "2026-02-29 00:00:00", "2026-03-07 24:00:00", "2026-03-07 00:05:09 ", "2026-03-07"})
        EXPECT_FALSE(Date::Parse(wrong, "yyyy-MM-dd HH:mm:ss")) << wrong;
}

TEST(Date, IsReadAsDevicesWriteIt) {
    const Date evening(2026, 12, 26, 20, 53, 37);
    // Readings without an offset count as UTC. The last text is 05:53:37 at +09:00, so nine hours
    // come off and the day goes back to the 26th.
    for (const char* text :
         {"2026-12-26 20:53:37", "2026-12-26 오후 8:53:37", "2026. 12. 26. 오후 8:53:37", "12/26/2026 8:53:37 PM",
          "12/26/2026 20:53:37", "2026/12/26 20:53:37", "2026-12-26T20:53:37Z", "2026-12-27T05:53:37.0000000+09:00"})
        EXPECT_EQ(Date::Parse(text), evening) << text;
    EXPECT_EQ(Date::Parse("2026-12-26"), Date(2026, 12, 26));
    EXPECT_EQ(Date::Parse(evening.ToString()), evening);
    for (const char* wrong :
         {"", "1609459200000", "26/12/2026 20:53:37", "2026-12-26 13:00:00 PM", "2026-12-26 20:53:37 x", "12/26"})
        EXPECT_FALSE(Date::Parse(wrong)) << wrong;
}
