/*
 * Checks countdown timers against a clock that the tests move by hand. Starting a timer puts it
 * into a registry shared by the whole process; UpdateTimers takes the frame's time off the
 * registered timers, and AdjustTimers takes off time spent in the background. A timer that reaches
 * its end runs its callback and leaves the registry, so the tests watch the number of calls, the
 * remaining seconds and the registry's size together.
 */
#include <gtest/gtest.h>

#include "core/time/VtUtilTime.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Engine.h"
#include "game/player/CDCompleteCallbackTimer.h"
#include "game/player/CDTimer.h"
#include "game/player/CDUpdateTimer.h"
#include "game/startup/VtGlobalTimeMgr.h"
#include "ui/layout/Allocations.h"

namespace {

using namespace std::chrono_literals;

class Timers : public testing::Test {
protected:
    void SetUp() override { Clock::Manual::Begin(); }
    void TearDown() override {
        // The registry outlives a test, so a timer left in it would be counted and stepped in the
        // next one.
        CDTimer::ClearTimers();
        Clock::Manual::End();
    }
    // The clock must advance before the timers are updated, as they read the length of the current
    // frame. Steps of 0.25 are exact in binary, which lets the tests compare floats with
    // EXPECT_EQ.
    static void Frames(int count, float seconds = 0.25f) {
        for (int i = 0; i < count; ++i) {
            Clock::BeginFrame(seconds);
            CDTimer::UpdateTimers();
        }
    }
    static Date Now() { return VtTimeSystem::UtcNow(); }

    int calls = 0;
    Callback<> count = [this] { ++calls; };
    CDCompleteCallbackTimer timer;
};

TEST_F(Timers, CountsDownCompletesOnceAndLeavesTheRegistry) {
    timer.InitTimer(5, count);
    // The second start replaces the time but keeps the callback of the first, and doesn't register
    // the timer twice.
    timer.InitTimer(Now(), Now() + 1s);
    EXPECT_EQ(CDTimer::CountRegistered(), 1u);
    Frames(3);
    EXPECT_EQ(timer.RemainSeconds(), 0.25f);
    EXPECT_EQ(calls, 0);
    Frames(1);
    EXPECT_EQ(calls, 1);
    EXPECT_EQ(CDTimer::CountRegistered(), 0u);
    Frames(4);
    EXPECT_EQ(calls, 1);

    // The third argument wins over the dates, which are only 100 seconds apart.
    timer.InitTimer(Now(), Now() + 100s, 300);
    EXPECT_EQ(timer.RemainSeconds(), 300);
    // An end in the past gives 0 rather than -1, and the timer still completes by the next frame.
    timer.InitTimer(Now(), Now() - 1s);
    EXPECT_EQ(timer.RemainSeconds(), 0);
    Frames(1);
    EXPECT_EQ(calls, 2);
    EXPECT_EQ(CDTimer::CountRegistered(), 0u);
}

TEST_F(Timers, SettingTheDeviceClockNeitherShortensNorLengthensAWait) {
    timer.InitTimer(100);
    Clock::Manual::MoveUtc(TimeSpan(1h).count());
    Frames(1);
    EXPECT_EQ(timer.RemainSeconds(), 99.75f);
    Clock::Manual::MoveUtc(TimeSpan(-2h).count());
    Frames(2);
    // Two more frames give 99.25 by plain subtraction. The tolerance, 99.2 to 99.6, also admits
    // 99.5, where one of them takes nothing off.
    EXPECT_NEAR(timer.RemainSeconds(), 99.4f, 0.2f);
}

TEST_F(Timers, APausedTimerStandsStillAndThenCatchesUp) {
    timer.InitTimer(100);
    timer.IsPause = true;
    Frames(8);
    CDTimer::AdjustTimers(50.0);
    EXPECT_EQ(timer.RemainSeconds(), 100);
    timer.IsPause = false;
    Frames(1);
    // The 8 paused frames are made up for, but not the 50 seconds of the adjustment: 100 - 2 -
    // 0.25 = 97.75.
    EXPECT_EQ(timer.RemainSeconds(), 97.75f);
}

TEST_F(Timers, TimeInTheBackgroundIsTakenOff) {
    CDTimer byDate, bySeconds;
    timer.InitTimer(300, count);
    byDate.InitTimer(Now(), Now() + 1000s);
    bySeconds.InitTimer(1000);
    CDTimer::AdjustTimers(600.0);
    EXPECT_EQ(calls, 1);
    // The value may go below zero, 300 - 600, while the text stops at zero.
    EXPECT_EQ(timer.RemainSeconds(), -300);
    EXPECT_EQ(timer.RemainTimeText(), VtUtil::GetLabelTime(0));
    EXPECT_EQ(CDTimer::CountRegistered(), 2u);

    // Given a date, a timer started with an end date is measured again from that end, 1000 - 100 =
    // 900, whatever was taken off before. One started with seconds loses the 100 seconds on top of
    // the 600.
    CDTimer::AdjustTimers(Now() + 100s);
    EXPECT_EQ(byDate.RemainSeconds(), 900);
    EXPECT_EQ(bySeconds.RemainSeconds(), 300);
}

TEST_F(Timers, ATimerRestartedOnTheReturnKeepsItsNewTime) {
    CDTimer next;
    // The callback runs in the middle of the adjustment, while next is still registered. If the
    // 600 seconds were also taken from its new time, it would stand at -540.
    timer.InitTimer(300, [&] { next.InitTimer(60); });
    next.InitTimer(1000);
    CDTimer::AdjustTimers(600.0);
    EXPECT_EQ(next.RemainSeconds(), 60);
    Frames(1);
    EXPECT_EQ(next.RemainSeconds(), 59.75f);
}

TEST_F(Timers, AFrameWithRunningTimersAllocatesNothing) {
    Engine::Reset();
    VtGlobalTimeMgr::Get()->Init();
    std::vector<CDTimer> running(1000);
    for (CDTimer& each : running) each.InitTimer(100);
    running[0].RemainSecondsProperty.changed.Add(count);
    timer.InitTimer(0.15, count);  // this timer ends during the measured frames
    // These frames and the first text come before the count, so that what is allocated once
    // doesn't spoil it. They use 0.06 of the timer's 0.15 seconds, so it ends in the fifth
    // measured frame.
    for (int i = 0; i < 3; ++i) Engine::Frame(0.02f);
    running[1].UpdateTimeText();
    calls = 0;

    const size_t before = CountAllocations();
    for (int i = 0; i < 20; ++i) {
        Engine::Frame(0.02f);
        running[1].UpdateTimeText();  // the text doesn't change within a second
    }
    EXPECT_EQ(CountAllocations(), before);
    // One call for each measured frame from the bound property, and one from the timer that ends.
    EXPECT_EQ(calls, 20 + 1);
    EXPECT_NEAR(running.back().RemainSeconds(), 99.54f, 0.01f);
    Engine::Reset();
}

TEST_F(Timers, HooksMayStartAndDestroyTimers) {
    auto first = std::make_unique<CDCompleteCallbackTimer>();
    auto second = std::make_unique<CDCompleteCallbackTimer>();
    std::vector<CDTimer> started(100);
    first->InitTimer(0.1, [&] {
        // The callback destroys the very timer that is running it, and then goes on using its
        // captures. It also destroys second, which is due in the same frame and so must not be
        // called any more.
        first.reset();
        second.reset();
        for (CDTimer& next : started) next.InitTimer(10);
    });
    second->InitTimer(0.1, count);
    timer.InitTimer(0.1, [&] { timer.InitTimer(7); });
    Frames(2);
    EXPECT_EQ(calls, 0);
    // The first frame ends the timer and restarts it, and only the second counts against the new
    // time: 7 - 0.25. The hundred timers started in a callback follow the same rule.
    EXPECT_EQ(timer.RemainSeconds(), 6.75f);
    EXPECT_EQ(started.back().RemainSeconds(), 9.75f);
    EXPECT_EQ(CDTimer::CountRegistered(), 101u);
}

TEST_F(Timers, ABoundWidgetHearsOfEveryStep) {
    timer.InitTimer(10);
    Frames(1);
    timer.FindProperty("RemainSeconds")->changed.Add(count);
    Frames(3);
    EXPECT_EQ(calls, 3);
    EXPECT_EQ(timer.FindProperty("RemainSeconds")->ToNumber(), 9);
}

TEST_F(Timers, ClearedTimersStopAndKeepTheirValues) {
    timer.InitTimer(1, count);
    CDTimer::ClearTimers();
    Frames(8);
    EXPECT_EQ(timer.RemainSeconds(), 1);
    // No callback is passed, so the one call at the end comes from the callback of the first
    // start, which clearing doesn't remove.
    timer.InitTimer(1);
    Frames(4);
    EXPECT_EQ(calls, 1);
}

TEST_F(Timers, TheCallbackAtAnEndTimeRunsOnceHoweverTheTimePasses) {
    CDUpdateTimer past, stepped, inBackground, chained;
    // An end already past runs the callback inside SetUpdateTimer, without waiting for a frame.
    past.SetUpdateTimer(Now() - 1s, count, eStandardTime::Utc);
    EXPECT_EQ(calls, 1);

    const Date end = VtTimeSystem::KstNow() + 500ms;
    stepped.SetUpdateTimer(end, count, eStandardTime::Kst);
    stepped.SetUpdateTimer(end, [] { FAIL() << "the same end keeps the first callback"; }, eStandardTime::Kst);
    // The remaining half second is rounded up to 1.
    EXPECT_EQ(stepped.RemainSeconds(), 1);
    Frames(8);
    EXPECT_EQ(calls, 2);

    inBackground.SetUpdateTimer(Now() + 1min, count, eStandardTime::Utc);
    CDTimer::AdjustTimers(90.0);
    EXPECT_EQ(calls, 3);

    // The callback sets a new end on the timer that is just ending. That start must not be lost
    // when the old one is finished off; 20 frames are 5 seconds, enough for both waits.
    const auto setNext = [&] { chained.SetUpdateTimer(Now() + 1s, count, eStandardTime::Utc); };
    chained.SetUpdateTimer(Now() + 1s, setNext, eStandardTime::Utc);
    Frames(20);
    EXPECT_EQ(calls, 4);
}

}  // namespace
