/*
 * Tests how the window manager makes, shows, hides and destroys windows, alone, in batches and
 * through tasks. AddWindow() registers a window with a small layout, Get() makes it, Run() lets
 * frames pass, and Told() returns the events that the windows have noted since the last call. A
 * VtUIBatch collects ShowWindow() and CloseWindow() calls while it exists; when it ends, the
 * manager first closes and then opens. Batches are numbered, so tasks can wait until a certain one
 * is complete.
 */
#include "core/diagnostics/VtDebug.h"
#include "core/tasks/VtTaskGroup.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/eVtWindowGroup.h"
#include "generated/enums/eVtWindowType.h"
#include "ui/window/VtTask_Windows.h"
#include "ui/window/VtUIMode.h"
#include "WindowScreen.h"

using Type_ = eVtWindowType;

namespace {
struct VtUIGlobalWindowMgrTest : WindowScreen {};
struct VtUIBatchTest : WindowScreen {
    // Hides the windows in `hide` and shows those in `show`, in one batch. Returns the batch's number.
    int64_t Change(const std::vector<VtUIWindow*>& hide, const std::vector<VtUIWindow*>& show, bool useTask = false) {
        // The calls below are only collected. The batch starts its work when it is destroyed,
        // which is after the return value has been read, so the number is that of this batch.
        VtUIBatch batch("Test", {}, useTask);
        for (VtUIWindow* window : hide) window->CloseWindow();
        for (VtUIWindow* window : show) window->ShowWindow();
        return VtUIWindow::mUIStartBatchingNumber;
    }
};
}  // namespace

TEST_F(VtUIGlobalWindowMgrTest, MakesAWindowOnceAndHidden) {
    AddWindow("Shop_Main");
    AddWindow("Inventory_main", "", "      UseAutoDestroyWhenHide true\n");
    VtUIGlobalWindowMgr& windows = Manager();
    EXPECT_FALSE(windows.IsHaveWindow(Type_::Shop_Main));
    // A Ref becomes empty when its window is destroyed, which the checks on `inventory` below rely
    // on.
    const Ref<VtUIWindow> shop = VtUIMode::WindowShop().GetWindow();
    ASSERT_TRUE(shop);
    EXPECT_EQ(VtUIMode::WindowShop().GetWindow(), shop.Get());
    EXPECT_EQ(shop->GetNode().GetParent(), &windows.GetHudCamera()->GetNode());
    EXPECT_FALSE(windows.IsShowWindow(Type_::Shop_Main));
    EXPECT_FALSE(VtUIMode::WindowAchievementMain().GetWindow());  // AddWindow wasn't called for this window

    windows.DestroyWindow(Type_::Shop_Main);
    // After the destruction, the manager must not hand out the old window again.
    EXPECT_NE(VtUIMode::WindowShop().GetWindow(), shop.Get());
    const Ref<VtUIWindow> inventory = Get(Type_::Inventory_main);
    inventory->ShowWindow();
    // With UseAutoDestroyWhenHide, closing the window also destroys it, at the latest in the next
    // frame.
    inventory->CloseWindow();
    Run(1);
    EXPECT_FALSE(inventory);
}

TEST_F(VtUIGlobalWindowMgrTest, ALayoutOfAnotherClassLeavesNothing) {
    AddWindow("Inventory_main");
    // The layout holds a plain VtUIWindow, so a request for a NotingWindow must fail although the
    // layout itself loads.
    layouts["Inventory_main"] = "Panel\nVtUIWindow\n";
    std::set<size_t> counts;  // the numbers of objects after each failed attempt
    for (int i = 0; i < 3; ++i) {
        EXPECT_FALSE(Manager().GetWindow<NotingWindow>(Type_::Inventory_main));
        // Lets delayed destruction of the rejected copy happen before the objects are counted.
        Run(1);
        counts.insert(Object::CountAlive());
    }
    // A set keeps equal numbers once. If an attempt left something behind, the counts would differ
    // and the set would have more than one member.
    EXPECT_EQ(counts.size(), 1u);
    // The same layout is good enough when no special class is asked for, so the failures must not
    // have blocked the window.
    EXPECT_TRUE(Manager().GetWindow(Type_::Inventory_main));
}

TEST_F(VtUIGlobalWindowMgrTest, PlayersGetNoConsoles) {
    AddWindow("Console_Log");  // a developer window, which players can't open
    AddWindow("Shop_Main", "", "      LimitOptionOr Live\n");
    AddMode("Cheat_Chr_Viewer", {"Console_Log"});
    for (const bool isDeveloper : {true, false}) {
        VtUIGlobalWindowMgr::AllowDeveloperWindows = isDeveloper;
        std::vector<Type_> refused;
        // The listener refers to `refused`, which lives for one round, so it has to be removed
        // before the round ends.
        VtUIGlobalWindowMgr::OnEvent_CheckedLimitOption_Window.Add(
            [&](eVtUILimitOption, Type_ type) { refused.push_back(type); });
        Manager().ShowWindow(Type_::Console_Log, true);
        Manager().ShowWindow(Type_::Shop_Main, true);
        EXPECT_EQ(Manager().IsShowWindow(Type_::Console_Log), isDeveloper);
        EXPECT_EQ(VtUIMode::WindowConsoleLog().GetWindow() != nullptr, isDeveloper);
        EXPECT_EQ(VtUIMode::IsCanBegin(eVtUIMode::Cheat_Chr_Viewer), isDeveloper);
        // The shop is limited to Live, which is refused to developers as well.
        EXPECT_FALSE(Manager().IsShowWindow(Type_::Shop_Main));
        // In the player's round, the expectations above ask for the console again after the shop,
        // so the console is the last one refused.
        EXPECT_EQ(refused.back(), isDeveloper ? Type_::Shop_Main : Type_::Console_Log);
        VtUIGlobalWindowMgr::OnEvent_CheckedLimitOption_Window.Clear();
        // The next round starts with a new manager, without windows made under the other setting.
        Manager().GetNode().DestroyNow();
    }
    VtUIGlobalWindowMgr::AllowDeveloperWindows = true;
}

TEST_F(VtUIBatchTest, HidesFirstAndThenShows) {
    AddWindow("Shop_Main", Piece("Body", 0, 0.2f));
    AddWindow("Inventory_main", Piece("Body", 0, 0.2f));
    NotingWindow &shop = Get(Type_::Shop_Main), &inventory = Get(Type_::Inventory_main);
    shop.MyPerformanceOption = eVtPerformanceOption::BackgroundHide | eVtPerformanceOption::ObjectMoveStop;
    inventory.MyPerformanceOption = eVtPerformanceOption::BackgroundHide;
    Change({}, {&shop});
    Run(20);
    EXPECT_EQ(VtUtil::PerformanceOption, shop.MyPerformanceOption);
    Told();
    {
        // While this batch is open, no window changes. IsShowWindowWithBatchProcessing() already
        // answers with the state that the collected calls will lead to.
        VtUIBatch batch("Outer", {eVtUIMode::Shop_Main, eVtUIMode::None});
        inventory.ShowWindow();
        shop.CloseWindow();
        shop.ShowWindow();
        shop.CloseWindow();  // the last call wins
        EXPECT_TRUE(Manager().IsShowWindowWithBatchProcessing(Type_::Inventory_main));
        EXPECT_FALSE(Manager().IsShowWindowWithBatchProcessing(Type_::Shop_Main));
        // A nested batch joins the outer one. The windows are later told the name "Outer" and see
        // a single change.
        VtUIBatch inner("Inner");
        EXPECT_THAT(Told(), ElementsAre());
    }
    // The shop counts as closed as soon as the batch starts, while the inventory still waits for
    // the shop's closing animation.
    EXPECT_THAT(Shown(), ElementsAre());
    // BackgroundHide is the only option that both windows have.
    EXPECT_EQ(VtUtil::PerformanceOption, eVtPerformanceOption::BackgroundHide);
    Run(30);
    // The shop's hiding is finished before the inventory's first event. The batch's own event
    // comes after UpdateInfo but before the opening animation ends.
    EXPECT_THAT(Told(),
                ElementsAre("Shop_Main.OnHideActionStart", "Shop_Main.OnHideBefore", "Shop_Main.OnHideAfter",
                            "Inventory_main.OnShowBefore", "Inventory_main.OnShowAfter", "Inventory_main.UpdateInfo",
                            "Inventory_main.Batch:Outer", "Inventory_main.OnShowActionFinish"));
    // The option is static and would otherwise carry over into other tests.
    VtUtil::PerformanceOption = eVtPerformanceOption::None;
}

TEST_F(VtUIBatchTest, TheGlobalQueueWaitsForABatchButNotForGood) {
    // 100 instead of the 0.2 used in the other tests, so the shop can't finish closing while this
    // test runs.
    AddWindow("Shop_Main", Piece("Body", 0, 100));
    AddWindow("Inventory_main");
    NotingWindow &shop = Get(Type_::Shop_Main), &inventory = Get(Type_::Inventory_main);
    shop.ForceShowWindow();
    int frame = 0, wentOn = 0;
    VtTask::BeginTaskGroup("Test", nullptr);
    // With `useTask`, the queue holds back "Next" until the batch of "Change" is done or given up.
    VtTask::AddTaskAtLast(std::make_shared<VtTask_ExecuteFunc>(
        1, "Change", std::vector<VtTask_Base::Void_Func>{[&] { Change({&shop}, {&inventory}, true); }}));
    VtTask::AddTaskAtLast(
        std::make_shared<VtTask_ExecuteFunc>(1, "Next", std::vector<VtTask_Base::Void_Func>{[&] { wentOn = frame; }}));
    VtTask::PlayTaskGroup("Test");
    for (; frame < 200 && !wentOn; ++frame) Engine::Frame(0.02f);
    // The shop takes too long to close. After 3 seconds, the batch shows the inventory anyway, and the next task runs.
    EXPECT_NEAR(wentOn, 155, 4);
    EXPECT_TRUE(inventory.IsShowWindow());

    // Once a batch is cancelled, no task waits for it any longer.
    const int64_t number = Change({}, {&shop});
    // The routine runs on this local object, so it must have ended before the test returns.
    VtTask_CheckUIBatchingNumber waiter(number);
    const RoutineHandle waiting = VtTask::StartRoutine(waiter._DoTask(nullptr));
    Manager().UITaskGroup()->Clear();
    Run(3);
    EXPECT_FALSE(waiting.IsRunning());
}

TEST_F(VtUIBatchTest, AnErrorInOneWindowLeavesTheOthersAlone) {
    for (const char* name : {"Shop_Main", "Inventory_main", "Quest_main"}) AddWindow(name);
    NotingWindow &shop = Get(Type_::Shop_Main), &inventory = Get(Type_::Inventory_main),
                 &quest = Get(Type_::Quest_main);
    shop.ShowWindow();
    // Raises an error at three points: while the shop hides, while the inventory shows, and when
    // the inventory is told of the batch. The shop must still end up hidden, and the quest window,
    // which comes last, must still open.
    shop.when["OnHideBefore"] = inventory.when["OnShowAfter"] =
        inventory.when["Batch:Test"] = [] { throw std::runtime_error("a row is missing"); };
    Change({&shop}, {&inventory, &quest});
    Run(5);
    EXPECT_THAT(Shown(), UnorderedElementsAre(Type_::Inventory_main, Type_::Quest_main));
    EXPECT_FALSE(shop.GetNode().IsActive());
    EXPECT_EQ(VtUIWindow::mUICompleteBatchingNumber, 0);
}

TEST_F(VtUIBatchTest, ABatchThatIsLeftOpenIsClosed) {
    AddWindow("Shop_Main");
    NotingWindow& shop = Get(Type_::Shop_Main);
    // No matching end follows. The manager itself has to close the batch within the next frames,
    // or no window would react any more.
    Manager().BeginShowHideBatchProcessing("Forgotten");
    shop.ShowWindow();
    EXPECT_FALSE(shop.IsShowWindow());
    Run(2);
    EXPECT_TRUE(shop.IsShowWindow());
    // Takes effect at once, which shows that no batch is open any longer.
    shop.CloseWindow();
    EXPECT_FALSE(shop.IsShowWindow());
}

TEST_F(VtUIGlobalWindowMgrTest, TasksMakeAndShowWindows) {
    std::vector<float> progress;
    for (const char* name : {"Shop_Main", "Shop_Npc", "Shop_Cash"})
        AddWindow(name, Piece("Body", 0, 0.2f), "      GroupType Shop\n");
    for (const char* name : {"Dye_Main", "Dye_Ready", "Dye_Result", "Dye_Preview"})
        AddWindow(name, "", "      GroupType Dye\n");
    // Looks at the table's entries without asking for a window, since GetWindow() would make it.
    const auto countMade = [&] {
        int made = 0;
        for (const VtUIWindowData& data : Manager().WindowDatas) made += data.Inst() != nullptr;
        return made;
    };
    EXPECT_EQ(countMade(), 0);
    VtTask_MakeWindowGroup make(10, {eVtWindowGroup::Shop, eVtWindowGroup::Dye});
    // The amount counts for each group: 10 for Shop and 10 for Dye.
    EXPECT_EQ(make.MyTaskAmount(), 20);
    const auto print = std::make_shared<VtProgressPrint>([&](float value, bool) { progress.push_back(value); });
    RoutineHandle task = VtTask::StartRoutine(make._DoTask(print));
    // The routine makes 5 of the 7 windows before it first pauses and the other 2 in later frames,
    // so that a long list doesn't block a single frame.
    EXPECT_EQ(countMade(), 5);
    Run(2);
    EXPECT_EQ(countMade(), 7);
    EXPECT_FALSE(task.IsRunning());
    ASSERT_EQ(progress.size(), 7u);
    // The progress is reported before a window is made: 0/7 for the first and 6/7 for the last, so
    // 1 isn't among the values.
    EXPECT_FLOAT_EQ(progress.back(), 6 / 7.0f);

    VtTask_WindowShow show(1, true, {});
    show.WindowTypeName = "Shop_Npc";
    task = VtTask::StartRoutine(show._DoTask(nullptr));
    Run(5);
    // The task lasts until the window's opening animation is over, not just until the window is
    // visible.
    EXPECT_TRUE(task.IsRunning());
    Run(10);
    EXPECT_FALSE(task.IsRunning());
    EXPECT_THAT(Shown(), ElementsAre(Type_::Shop_Npc));
    EXPECT_EQ(show.GuiDesc(), "Shop_Npc 윈도우 열기");
    VtTask_WaitCloseWindow wait(&Get(Type_::Shop_Npc));
    task = VtTask::StartRoutine(wait._DoTask(nullptr));
    // Destroying the window must end the wait as closing does, or the queue would be stuck.
    Manager().DestroyWindow(Type_::Shop_Npc);
    Run(3);
    EXPECT_FALSE(task.IsRunning());
}
