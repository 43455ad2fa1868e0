/*
 * Drives coroutines that run on a component, one manual frame at a time, and checks when each of
 * their steps runs. The routine bodies write characters to a shared log, so one string shows which
 * steps ran and in what order. Except for Sleep, the bodies also hold a counted object, and
 * TearDown compares the counts to show that each one was released exactly once.
 */
#include <gtest/gtest.h>

#include "engine/base/Log.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Engine.h"

namespace {

class Host : public Component {
    CLASS_TYPE(Host)
};

// Hold returns this as a braced value that is built directly in the routine's variable. So the
// destructor runs once for each Hold, when the body ends or a waiting routine is destroyed.
struct Released {
    int* count;
    ~Released() { ++*count; }
};

class RoutineTest : public testing::Test {
protected:
    void SetUp() override {
        Clock::Manual::Begin();
        Engine::Reset();
        host = Node::Create("host").Add<Host>();
    }
    void TearDown() override {
        // A routine that still waits holds its object, so the reset has to come before the count.
        Engine::Reset();
        EXPECT_EQ(released, made);
        Clock::Manual::End();
    }
    Released Hold() {
        ++made;
        return {&released};
    }
    void Frames(int count, float seconds = 0.25f) {
        while (count-- > 0) Engine::Frame(seconds);
    }

    Ref<Host> host;
    std::string log;
    int made = 0, released = 0;

    Routine Count(int frames) {
        Released held = Hold();
        for (int i = 0; i < frames; ++i) {
            log += char('a' + i);
            co_await NextFrame();
        }
        log += '.';
    }
    Routine WaitFor(RoutineHandle other, char mark) {
        Released held = Hold();
        co_await other;
        log += mark;
    }
    Routine Call(int depth) {
        Released held = Hold();
        if (depth > 0)
            co_await Call(depth - 1);
        else
            co_await NextFrame();
        if (depth % 1000 == 0) log += '!';
    }
    Routine Fail() {
        Released held = Hold();
        co_await NextFrame();
        throw std::runtime_error("broken on purpose");
    }
    Routine StopOwnHost() {
        Released held = Hold();
        host->StopAll();
        log += "on";
        co_await NextFrame();
        log += "never";
    }
    Routine Sleep(double seconds) {
        co_await Seconds(seconds);
        log += 's';
    }
};

}  // namespace

DESCRIBE_EMPTY(Host, Component)

TEST_F(RoutineTest, FirstStepRunsInsideTheStart) {
    RoutineHandle handle = host->Start(Count(2));
    EXPECT_EQ(log, "a");
    EXPECT_NE(handle.GetKind().find("Count"), std::string::npos);
    // Count(5) is never started. If making it ran its first step, the log would get a second 'a'
    // and the check for "ab." below would fail.
    EXPECT_EQ(handle.GetKind(), Count(5).GetKind());
    EXPECT_NE(handle.GetKind(), Fail().GetKind());
    Frames(2);
    EXPECT_EQ(log, "ab.");
    EXPECT_FALSE(handle.IsRunning());
}

TEST_F(RoutineTest, WaitingForOneThatEndedGoesOnAtOnce) {
    RoutineHandle first = host->Start(Count(1));
    host->Start(WaitFor(first, 'x'));
    Frames(1);
    EXPECT_EQ(log, "a.x");
    // The first routine is over by now, so the wait ends inside Start, without another frame.
    host->Start(WaitFor(first, 'y'));
    EXPECT_EQ(log, "a.xy");
}

TEST_F(RoutineTest, AnErrorEndsOneRoutineAndWakesItsWaiter) {
    std::string error;
    LogReceiver receiver([&](const LogLine& line) { error += line.text; });
    RoutineHandle failing = host->Start(Fail());
    host->Start(WaitFor(failing, 'x'));
    Frames(1);
    EXPECT_EQ(log, "x");
    EXPECT_NE(error.find("broken on purpose"), std::string::npos);
    EXPECT_NE(error.find("Fail"), std::string::npos);
}

// StopAll also stops the caller, which still writes "on" but doesn't return from its next
// co_await. Both routines have then released their objects.
TEST_F(RoutineTest, StoppedFromInsideItRunsToItsNextWait) {
    RoutineHandle other = host->Start(Count(5));
    host->Start(StopOwnHost());
    Frames(3);
    EXPECT_EQ(log, "aon");
    EXPECT_FALSE(other.IsRunning());
    EXPECT_EQ(released, 2);
}

TEST_F(RoutineTest, EndsWithItsHostsActivity) {
    host->Start(Count(9));
    // Disabling the component doesn't stop its routines. Deactivating its node does, and a start
    // on an inactive node doesn't even run the first step.
    host->SetEnabled(false);
    Frames(1);
    EXPECT_EQ(log, "ab");
    host->GetNode().SetActive(false);
    EXPECT_EQ(released, 1);
    EXPECT_FALSE(host->Start(Count(9)).IsRunning());
    EXPECT_EQ(log, "ab");
    host->GetNode().SetActive(true);
    RoutineHandle last = host->Start(Count(9));
    host->GetNode().DestroyNow();
    EXPECT_FALSE(last.IsRunning());
}

TEST_F(RoutineTest, GameTimeStandsStillAtScaleZero) {
    host->Start(Sleep(1));
    Clock::SetTimeScale(0);
    Frames(20);
    EXPECT_EQ(log, "");
    Clock::SetTimeScale(2);
    // Two frames of 0.25 s at scale 2 make up the whole second.
    Frames(2);
    EXPECT_EQ(log, "s");
    host->Start(Sleep(0));
    // Even a wait of 0 seconds lasts until the next frame.
    EXPECT_EQ(log, "s");
    Frames(1);
    EXPECT_EQ(log, "ss");
}

TEST_F(RoutineTest, CallsGoDeepAndStopWithTheirCaller) {
    host->Start(Call(100'000));
    Frames(1);
    // Depths 0, 1000 and so on to 100,000 each leave a mark, which makes 101. All the calls finish
    // in the one frame that wakes the innermost.
    EXPECT_EQ(log, std::string(101, '!'));
    host->Start(Call(10)).Stop();
    EXPECT_EQ(released, made);
    Frames(1);
    EXPECT_EQ(log.size(), 101u);
}

TEST_F(RoutineTest, RoutinesStopByTheNameOfTheirFunction) {
    RoutineHandle counting = host->Start(Count(9)), sleeping = host->Start(Sleep(9));
    host->StopAll("Count");
    EXPECT_FALSE(counting.IsRunning());
    EXPECT_TRUE(sleeping.IsRunning());
}
