/*
 * Checks durations, remaining times, daily resets, written dates and date parsing against a clock
 * that the tests control. SetUp starts a manual clock at noon UTC, sets local time five hours
 * behind it and supplies the unit texts through a hook. Tests then move the clock, set the gap to
 * the server or replace the hook before they call a function. All of these are shared state, so
 * TearDown puts them back. One moment therefore has three readings: 12:00 UTC, 07:00 local and
 * 21:00 in Korea.
 */
#include <gtest/gtest.h>

#include "core/Hooks.h"
#include "core/settings/VtServerConstants.h"
#include "core/state/VtNetworkState.h"
#include "core/time/VtUtilTime.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/scene/Clock.h"
#include "generated/enums/Ref_GameString.h"

using namespace VtUtil;
using namespace std::chrono_literals;

namespace {

const Date noon(2026, 12, 26, 12);  // UTC; 21:00 in Korea

class VtUtilTime : public testing::Test {
protected:
    void SetUp() override {
        Clock::Manual::Begin(noon.Ticks());
        // Local time differs from both UTC and Korean time, so a result computed in the wrong zone
        // can't match by chance.
        Clock::Manual::SetLocalOffset(TimeSpan(-5h).count());
        Hooks::getGameString = [](Ref_GameString id, std::span<const Value> values) -> std::string {
            static const std::map<Ref_GameString, std::string> texts = {{Ref_GameString::Time_Day, "일"},
                                                                        {Ref_GameString::Time_Hour, "시간"},
                                                                        {Ref_GameString::Time_Minute, "분"},
                                                                        {Ref_GameString::Time_Second, "초"},
                                                                        {Ref_GameString::Time_Month, "Month"},
                                                                        {Ref_GameString::Time_Year, "년"},
                                                                        {Ref_GameString::Time_Second_Ago, "{0}초 전"},
                                                                        {Ref_GameString::Time_Minute_Ago, "{0}분 전"},
                                                                        {Ref_GameString::Time_Hour_Ago, "{0}시간 전"}};
            // at() throws for a text that isn't in the map, so an unexpected id fails the test
            // instead of showing up as an empty word.
            return FormatValues(texts.at(id), values);
        };
    }
    void TearDown() override {
        VtNetworkState::PacketRecvTimeGap = TimeSpan(0);
        VtTimeSystem::Instance().SetRealTime();
        Hooks::getGameString = nullptr;
        Clock::Manual::End();
    }
};

}  // namespace

TEST_F(VtUtilTime, DurationsShowTheirTwoLargestUnits) {
    // Two units are shown at most, and a second one of zero is left out: 90061 is a day, an hour,
    // a minute and a second, but 86400 is just a day. Each unit of a negative duration has its own
    // sign. The last case needs more than 32 bits: 3472222 days leave 19200 seconds, which is 5
    // hours and a dropped rest.
    const std::pair<int64_t, const char*> cases[] = {
        {90061, "1일 1시간"}, {3725, "1시간 2분"}, {60, "1분"},
        {61, "1분 1초"},      {59, "59초"},        {0, "0초"},
        {-90, "-1분 -30초"},  {86400, "1일"},      {300'000'000'000, "3472222일 5시간"}};
    for (auto [seconds, text] : cases) EXPECT_EQ(GetLabelTime(seconds), text);
    // The flag puts a line break between hours and minutes only; days and hours stay on one line.
    EXPECT_EQ(GetLabelTime(3725, true), "1시간\n2분");
    EXPECT_EQ(GetLabelTime(90061, true), "1일 1시간");
    EXPECT_EQ(GetLabelTimeToFloat(62.5f), "1분 2.5초");
    // As a float, 61.3 is slightly less than 61.3, so the seconds must be rounded to show 1.3.
    EXPECT_EQ(GetLabelTimeToFloat(61.3f), "1분 1.3초");
    // Hours run on past 24 instead of turning into days: 90000 / 3600 is 25.
    EXPECT_EQ(TimeToString(90000), "25:00:00");
    EXPECT_EQ(TimeToString(3661), "01:01:01");
}

TEST_F(VtUtilTime, TheServersClockDecides) {
    VtNetworkState::PacketRecvTimeGap = 1h;  // by the server's clock it is 13:00
    // Less than a whole second counts as no time left: 900 ms after the server's 13:00 is already
    // over, a full second isn't.
    EXPECT_FALSE(IsRemainTime(noon + 1h + 900ms));
    EXPECT_TRUE(IsRemainTime(noon + 1h + 1s));
    EXPECT_EQ(GetRemainTime(noon + 90min), "30분");

    VtNetworkState::PacketRecvTimeGap = TimeSpan(0);
    struct Case {
        const char *start, *end;
        bool isOpen;
    };
    // The texts are Korean time, so now is 21:00; the fourth row would be open if they were read
    // as UTC. Both ends belong to the period, as the first two rows show. An empty text on one
    // side keeps it open even if the other is unreadable, while a start without a time of day
    // closes it although the end is a year away.
    const Case cases[] = {{"2026-12-26 21:00:00", "2026-12-26 22:00:00", true},
                          {"2026-12-26 20:00:00", "2026-12-26 21:00:00", true},
                          {"2026-12-26 21:00:01", "2026-12-26 22:00:00", false},
                          {"2026-12-26 12:00:00", "2026-12-26 12:30:00", false},
                          {"", "never", true},
                          {"soon", "", true},
                          {"2026-12-26", "2027-12-26 21:00:00", false}};
    LogReceiver quiet([](const LogLine&) {});
    for (const Case& c : cases)
        EXPECT_EQ(IsAvailableByDateTime(c.start, c.end), c.isOpen) << c.start << " to " << c.end;
}

TEST_F(VtUtilTime, ADayEndsAtFiveInTheMorning) {
    auto resetAt = [](Date korean) {
        // MoveUtc takes a distance and not a target, so the current time is subtracted from the
        // wanted one.
        Clock::Manual::MoveUtc(korean.KoreanToUtc().Ticks() - Clock::UtcTicks());
        return GetNextDailyResetTime(eStandardTime::Kst);
    };
    EXPECT_EQ(resetAt(Date(2026, 12, 31, 4, 59, 59)), Date(2026, 12, 31, 5));
    // At 05:00 sharp the new day has begun, so the next reset is a full day later, here in the
    // next year.
    EXPECT_EQ(resetAt(Date(2026, 12, 31, 5)), Date(2027, 1, 1, 5));
    EXPECT_EQ(GetNextDailyResetTime(eStandardTime::Utc), Date(2026, 12, 31, 5));  // it is now 20:00 UTC on December 30
}

TEST_F(VtUtilTime, EachLanguageWritesDatesInItsWay) {
    // When the unit texts are slashes, they stand between the numbers, with none after the day,
    // and the space passed to GetMonthAndDay is not used.
    Hooks::getGameString = [](Ref_GameString, std::span<const Value>) -> std::string { return "/"; };
    EXPECT_EQ(GetTimeToString(noon + 6h), "2026/12/26 13:00");
    EXPECT_EQ(GetMonthAndDay(noon + 6h, " "), "12/26");
    // Words follow their numbers, and now the space does part month and day. The hour still runs
    // to 24, unlike with the fixture's Korean texts.
    Hooks::getGameString = [](Ref_GameString id, std::span<const Value>) -> std::string {
        return id == Ref_GameString::Time_Year ? "年" : id == Ref_GameString::Time_Month ? "月" : "日";
    };
    EXPECT_EQ(GetTimeToString(noon + 6h), "2026年12月26日 13:00");
    EXPECT_EQ(GetMonthAndDay(noon + 6h, " "), "12月 26日");
}

TEST_F(VtUtilTime, SaysWhenSomethingWasWritten) {
    // A time in the future or right now counts as one second ago. Units are cut off, not rounded,
    // so 3599 seconds are 59 minutes. From 24 hours on the local date is shown: noon UTC is 07:00.
    const std::pair<TimeSpan, const char*> cases[] = {{-1h, "1초 전"},
                                                      {0s, "1초 전"},
                                                      {59s, "59초 전"},
                                                      {3599s, "59분 전"},
                                                      {23h + 59min, "23시간 전"},
                                                      {24h, "2026년 12Month 25일 오전 07:00"}};
    for (auto [ago, text] : cases) EXPECT_EQ(GetTimelineWriteTime(noon - ago), text);
    EXPECT_EQ(GetTimeToString(noon + 6h), "2026년 12Month 26일 오후 01:00");
    // The age rises on the birthday itself, one day before it is still 25, and a birth in the
    // future gives 0 instead of a negative age.
    EXPECT_EQ(GetAgeText(Date(2000, 12, 26)), "26");
    EXPECT_EQ(GetAgeText(Date(2000, 12, 27)), "25");
    EXPECT_EQ(GetAgeText(Date(2030, 1, 1)), "0");
}

// The time shown for an old post must not change when summer time begins or ends.
TEST_F(VtUtilTime, SummerAndWinterHaveTheirOwnLocalTime) {
    const char* zone = getenv("TZ");
    // Copied, because the setenv below may invalidate the pointer from getenv.
    const std::optional<std::string> before = zone ? std::optional<std::string>(zone) : std::nullopt;
    setenv("TZ", "CET-1CEST,M3.5.0,M10.5.0/3", 1);
    tzset();
    // The manual clock has one fixed offset, which would hide the zone's rules. TearDown calls End
    // once more, so a second call must do no harm.
    Clock::Manual::End();
    EXPECT_EQ(GetTimeToString(Date(2027, 3, 28, 0, 59)), "2027년 3Month 28일 오전 01:59");
    // One minute after 01:59 the clock shows 03:00, as local time moves from one to two hours
    // ahead of UTC.
    EXPECT_EQ(GetTimeToString(Date(2027, 3, 28, 1)), "2027년 3Month 28일 오전 03:00");
    EXPECT_EQ(GetTimeToString(Date(2027, 10, 31, 1)), "2027년 10Month 31일 오전 02:00");
    // The offset has to follow the season of the given date, two hours in July and one in January,
    // also beyond 2038, where 32-bit times end.
    EXPECT_EQ(LocalToUtc(Date(2040, 7, 1, 12)), Date(2040, 7, 1, 10));
    EXPECT_EQ(LocalToUtc(Date(2040, 1, 1, 12)), Date(2040, 1, 1, 11));
    // TZ belongs to the whole process. If it wasn't set before, it is removed rather than set to
    // an empty text.
    before ? setenv("TZ", before->c_str(), 1) : unsetenv("TZ");
    tzset();
}

TEST_F(VtUtilTime, NumbersAndTextsBecomeDates) {
    EXPECT_EQ(stringToDateTime("20261226085337"), Date(2026, 12, 26, 8, 53, 37));
    // This one reads Korean time and returns UTC, nine hours earlier and so on the day before,
    // whereas stringToDateTime above keeps the digits as they are. Slashes are accepted where the
    // format has dashes.
    EXPECT_EQ(StringToDateTime("2026/12/26 08:00:00", "yyyy-MM-dd HH:mm:ss"), Date(2026, 12, 25, 23));
    EXPECT_EQ(StringToDateTime("soon", "yyyy-MM-dd HH:mm:ss"), std::nullopt);
    // A time that is too late for the calendar becomes the last date.
    EXPECT_EQ(UnixTimeStampToDateTime(VtServerConstants::Get().NEW_RETURN_USER_EVAL_END_TIME()), Date::Max());
    // The amount is in milliseconds and close to the int64_t maximum of about 9.2e18, so
    // converting or adding it without a limit could overflow.
    EXPECT_EQ(AddedDateTime(noon, 9'000'000'000'000'000'000), Date::Max());
    EXPECT_EQ(AddedDateTime(noon, -1500), noon - 1500ms);
}

TEST_F(VtUtilTime, DevelopersSetAnotherTime) {
    VtTimeSystem::Instance().SetCustomTime(Date(2030, 1, 1), 2);
    Clock::Manual::MoveUtc(TimeSpan(10s).count());
    // The factor 2 doubles the ten seconds that pass. The Korean and local times follow the custom
    // time as well, which puts local time on the last day of 2029.
    EXPECT_EQ(VtTimeSystem::UtcNow(), Date(2030, 1, 1, 0, 0, 20));
    EXPECT_EQ(VtTimeSystem::KstNow(), Date(2030, 1, 1, 9, 0, 20));
    EXPECT_EQ(VtTimeSystem::Now(), Date(2029, 12, 31, 19, 0, 20));
    EXPECT_EQ(VtTimeSystem::MaxValue, Date(3000, 1, 1));
}
