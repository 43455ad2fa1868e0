/*
 * Checks the order in which the task queue runs tasks and requests, and what happens when one of
 * them fails, stops the queue or loses it. Steps and routines write a capital letter to the shared
 * `order` when they start, and most write the small letter when they end, so one string shows the
 * whole course. Time moves only when a test calls Frames(), which returns the letters written so
 * far and empties `order`. SetUp resets the engine before it clears `order`, so no letters of an
 * earlier test remain.
 */
#include <gtest/gtest.h>

#include "core/diagnostics/VtUtilCrash.h"
#include "core/Hooks.h"
#include "core/tasks/VtTask.h"
#include "core/tasks/VtTaskGroupManager.h"
#include "core/tasks/VtTaskStock.h"
#include "engine/base/Log.h"
#include "engine/scene/Clock.h"

namespace {

std::string order;

// Appends its name to `order` when it starts, and the name in lower case when it ends.
class Step : public VtTask_Base {
public:
    Step(char name, int frames, int own = 1, int children = 0) : name(name), frames(frames) {
        m_MyTaskAmount = own;
        m_ChildTaskAmount = children;
    }
    Routine _DoTask(VtProgress print) override {
        order += name;
        // The range stays at -1, -1 if the task gets no progress object.
        if (print) range = std::pair(print->Min(), print->Max());
        if (onStart) onStart();
        for (int i = 0; i < frames; ++i) co_await NextFrame();
        order += char(std::tolower(name));
    }
    std::string DebugString() const override { return std::string(1, name); }
    std::function<void()> onStart;
    std::pair<float, float> range{-1, -1};

private:
    char name;
    int frames;
};

std::shared_ptr<Step> Make(char name, int frames = 0, int own = 1, int children = 0) {
    return std::make_shared<Step>(name, frames, own, children);
}

Routine Ask(char name) {
    order += name;
    co_await NextFrame();
    order += char(std::tolower(name));
}
// Writes no small letter, so a "U" in the expected text stands alone even when the routine has
// ended.
Routine AskAnother(char name) {
    order += name;
    co_await NextFrame();
}
// Imitates a request whose reply causes another request.
Routine AskAndGoOn(char name, char more) {
    constexpr auto answer = [](char more) -> Routine {
        co_await NextFrame();
        // Without ALLOW_SAME_NAME the request could be dropped, because the tests ask for other
        // Ask routines at the same time.
        VtTask::Request(Ask(more), VtTask::ALLOW_SAME_NAME);
    };
    order += name;
    co_await VtTask::StartRoutine(answer(more));
}
Routine AskAndFail() {
    order += '!';
    co_await NextFrame();
    throw std::runtime_error("broken on purpose");
}

}  // namespace

class VtTaskTest : public testing::Test {
protected:
    void SetUp() override {
        Clock::Manual::Begin();
        Engine::Reset();
        order.clear();
    }
    void TearDown() override { Engine::Reset(); }
    // The result also holds what was written before the first frame. In the first test, "Aa" comes
    // from adding the task and only "B" from the frame.
    static std::string Frames(int count, float seconds = 0.1f) {
        while (count-- > 0) Engine::Frame(seconds);
        return std::exchange(order, "");
    }
};

TEST_F(VtTaskTest, OneFrameLiesBetweenTasks) {
    for (auto task : {Make('A'), Make('B', 2), Make('C')}) VtTask::AddTaskAtLast(task);
    EXPECT_EQ(order, "Aa");  // the queue was idle, so the first task ran within the call
    EXPECT_EQ(Frames(1), "AaB");
    EXPECT_EQ(Frames(1), "");
    // B starts in the first frame and waits for two more, so it ends in the third. C follows one
    // frame later.
    EXPECT_EQ(Frames(1), "b");
    EXPECT_EQ(Frames(1), "Cc");
    EXPECT_EQ(VtTask::Get().RequestTaskGroup()->CurrentState(), VtTaskGroup::eState::Doing);
    Frames(1);
    EXPECT_EQ(VtTask::Get().RequestTaskGroup()->CurrentState(), VtTaskGroup::eState::None);
}

TEST_F(VtTaskTest, WhatATaskAddsComesBeforeOlderTasks) {
    auto parent = Make('P'), child = Make('C');
    parent->onStart = [&] {
        VtTask::AddTaskAtNext(child);
        // C and D keep the order in which P adds them. E, added while C runs, still comes before
        // D.
        VtTask::AddTaskAtNext(Make('D'));
    };
    child->onStart = [] { VtTask::AddTaskAtNext(Make('E')); };
    VtTask::BeginTaskGroup("key", nullptr);
    VtTask::AddTaskAtLast(parent);
    VtTask::AddTaskAtLast(Make('Z'));
    EXPECT_TRUE(VtTask::PlayTaskGroup("key"));
    EXPECT_EQ(Frames(8), "PpCcEeDdZz");
    EXPECT_TRUE(VtTask::AddTaskAtNextList({Make('A'), Make('B'), Make('C')}));
    EXPECT_EQ(Frames(4), "AaBbCc");
}

TEST_F(VtTaskTest, ProgressIsDividedByAmounts) {
    std::vector<float> shown;
    auto print = std::make_shared<VtProgressPrint>([&](float value, bool) { shown.push_back(value); });
    // The amounts add up to 4: one for A, one for B itself and two for its children. Each unit is
    // a quarter of the bar, so X and Y share the half that B reserved for them.
    auto a = Make('A'), b = Make('B', 0, 1, 2), x = Make('X'), y = Make('Y');
    b->onStart = [&] {
        for (auto& child : {x, y}) VtTask::AddTaskAtNext(child);
    };
    VtTask::BeginTaskGroup("key", print);
    VtTask::AddTaskAtLast(a);
    VtTask::AddTaskAtLast(b);
    VtTask::PlayTaskGroup("key");
    Frames(5);
    EXPECT_EQ(a->range, std::pair(0.0f, 0.25f));
    EXPECT_EQ(b->range, std::pair(0.25f, 0.5f));
    EXPECT_EQ(x->range, std::pair(0.5f, 0.75f));
    EXPECT_EQ(y->range, std::pair(0.75f, 1.0f));
    EXPECT_TRUE(std::is_sorted(shown.begin(), shown.end()));
    EXPECT_EQ(shown.back(), 1);
}

TEST_F(VtTaskTest, RequestsRunOneAtATimeAndOnlyOnce) {
    VtTask::Request(Ask('R'));
    EXPECT_EQ(order, "R");
    VtTask::Request(Ask('S'));  // dropped, since a request of the same function is running
    VtTask::Request(Ask('T'), VtTask::ALLOW_SAME_NAME);
    VtTask::Request(AskAnother('U'));
    EXPECT_EQ(Frames(8), "RrTtU");
    // Lambdas, which have no name, are told apart by their place in the source.
    auto first = [](char name) -> Routine { co_await Ask(name); };
    auto second = [](char name) -> Routine { co_await Ask(name); };
    // W is dropped because it comes from the same lambda as V. X comes from another lambda and
    // runs, although the two have the same text.
    VtTask::Request(first('V'));
    VtTask::Request(first('W'));
    VtTask::Request(second('X'));
    EXPECT_EQ(Frames(6), "VvXx");
}

TEST_F(VtTaskTest, WhatThePlayerDoesKeepsItsOrderBehindWhatAnAnswerAsksFor) {
    VtTask::Request(AskAndGoOn('A', 'X'));
    VtTask::AddTaskAtLast(Make('Z'));
    VtTask::Request(AskAndGoOn('B', 'Y'), VtTask::ALLOW_SAME_NAME);
    VtTask::Request(Ask('C'), VtTask::ALLOW_SAME_NAME);
    // Runs until B has started, so that D is requested before the answer to B asks for Y. Y must
    // still come before C and D, just as X came before Z.
    for (int frames = 0; frames < 20 && !order.ends_with('B'); ++frames) Engine::Frame(0.1f);
    VtTask::Request(Ask('D'), VtTask::ALLOW_SAME_NAME);
    EXPECT_EQ(Frames(20), "AXxZzBYyCcDd");
}

TEST_F(VtTaskTest, NothingHoldsTheQueueForEver) {
    VtTask::Request(AskAndFail());
    VtTask::Request(Ask('A'));
    EXPECT_EQ(Frames(6), "!Aa");
    // Even a task of the queue can stop everything, itself included. The next request still runs.
    auto stopping = Make('X', 5);
    stopping->onStart = [] { VtTaskGroupManager::Get()->StopAllTaskGroup(); };
    VtTask::AddTaskAtLast(stopping);
    VtTask::Request(Ask('B'));
    // There is no small "x", since X is stopped before its five frames are over.
    EXPECT_EQ(Frames(9), "XBb");
    // The queue goes on if the loading bar throws an exception.
    VtTask::BeginTaskGroup("key",
                           std::make_shared<VtProgressPrint>([](float, bool) { throw std::runtime_error("no bar"); }));
    VtTask::AddTaskAtLast(Make('C'));
    VtTask::PlayTaskGroup("key");
    VtTask::Request(Ask('D'));
    EXPECT_EQ(Frames(4), "CcDd");
}

TEST_F(VtTaskTest, TheQueueComesBackWhenItsObjectIsLost) {
    VtTask::Get().RequestTaskGroup()->GetNode().DestroyNow();
    EXPECT_FALSE(VtTask::PlayTaskGroup("key"));
    EXPECT_FALSE(VtTask::AddTaskAtNext(Make('A')));  // the task runs anyway, but outside the queue
    EXPECT_EQ(order, "Aa");
    EXPECT_FALSE(VtTask::CanAddTask());
    // A request makes the lost queue again, whereas AddTaskAtNext and PlayTaskGroup only return
    // false.
    VtTask::Request(Ask('B'));
    EXPECT_TRUE(VtTask::CanAddTask());
    EXPECT_EQ(Frames(2), "AaBb");
}

TEST_F(VtTaskTest, AGroupForOneUseIsDestroyedAfterIt) {
    Ref<VtTaskGroup> once = VtTaskGroup::MakeTaskGroup("once", nullptr, true);
    EXPECT_FALSE(VtTaskGroupManager::Get()->Register(once.Get()));
    EXPECT_TRUE(once->Begin("key", nullptr));
    EXPECT_FALSE(once->Play("another key"));
    auto patient = Make('A', 2), flagged = Make('B');
    // The group doesn't wait for A, so B starts and ends while A is still in its two frames. This
    // gives "ABba".
    patient->IsWaitComplete = false;
    flagged->CompleteFlag = "done";
    auto waits = std::make_shared<VtTask_CheckFlag>();
    // This task waits for the flag that B sets when it is complete. The group can end only after
    // that.
    waits->CheckFlagList = {"done"};
    once->AddTaskAtLast(patient);
    once->AddTaskAtLast(flagged);
    once->AddTaskAtLast(waits);
    once->Play("key");
    EXPECT_FALSE(once->Begin("key", nullptr));
    EXPECT_EQ(Frames(2), "ABba");
    Frames(3);
    EXPECT_FALSE(once);
}

TEST_F(VtTaskTest, ACrashReportTooSoonAfterAnotherIsDropped) {
    struct Service : CrashReportService {
        std::vector<std::string> names;
        void Log(const std::string&) override {}
        void SetCustomKey(const std::string& key, const std::string& value) override {
            keys += key + "=" + value + " ";
        }
        std::string keys;
        void RecordException(const VtCrashException& exception) override { names.push_back(exception.name); }
    } service;
    Hooks::crashReports = [&] { return &service; };
    VtUtil::InitCrashReport = true;
    Clock::Manual::MoveRealTime(10);
    VtUtil::Crash_Exception("first");
    Clock::Manual::MoveRealTime(1);
    Clock::Manual::MoveUtc(-100 * Clock::TicksPerSecond);  // the player sets the clock back
    VtUtil::Crash_Exception("too soon");
    // The third report comes 3.5 seconds after the first and is accepted, while the one after 1
    // second was dropped. Real time decides this, so setting the clock back by 100 seconds changes
    // nothing.
    Clock::Manual::MoveRealTime(2.5);
    VtUtil::Crash_Exception("second");
    EXPECT_EQ(service.names, (std::vector<std::string>{"first", "second"}));
    service.keys.clear();
    VtUtil::Crash_KeyValue("bundle", nullptr);
    EXPECT_EQ(service.keys, "bundle=null ");
    Hooks::crashReports = nullptr;
    // The first two lines go, and the mark is put behind the first line that is left. If no line
    // would be left, the text stays unchanged.
    EXPECT_EQ(VtUtil::RemoveCallstackLine("1\n2\n3\n4", 2, "!"), "3!\n4");
    EXPECT_EQ(VtUtil::RemoveCallstackLine("1\n2", 2), "1\n2");
}

TEST_F(VtTaskTest, NoManagerIsMadeWhileTheApplicationQuits) {
    Engine::Quit();
    EXPECT_EQ(VtTaskGroupManager::Get(), nullptr);
    // The routine must not even begin, so `order` stays empty.
    EXPECT_FALSE(VtTask::StartRoutine(Ask('A')).IsRunning());
    EXPECT_EQ(order, "");
}
