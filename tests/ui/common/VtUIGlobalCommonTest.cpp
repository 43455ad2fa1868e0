// Tests the waiting signs, the fades, the templates that are shown over widgets, and the loading windows. The player
// must always get the screen back.
#include "CommonScreen.h"
#include "core/HookOverride.h"
#include "core/tasks/VtTaskGroupManager.h"
#include "engine/asset/ObjectPool.h"
#include "engine/ui/Panel.h"
#include "ui/common/VtTask_Common.h"

using testing::ElementsAre;
using Option = eVtLoadingOption;

namespace {

// Checks that whatever locks, covers or fills the screen lets go of it again, also when it is
// stopped halfway. The first tests use this fixture to read the lock panel and the fade panel
// directly. The loading tests extend it and serve as the loading model too: a test sets the
// model's values, starts a run with tasks that write into `steps`, and calls Finish to run frames
// until the loading is over. The order of the steps and the seconds passed then show what the
// player saw and for how long.
struct VtUIGlobalCommonTest : CommonScreen {
    bool IsBlocked() const { return common->m_GlobalInputLockPanel->GetNode().IsActive(); }
    bool IsCovered() const { return common->FadeInOut_Panel->GetNode().IsActiveInScene(); }
    float Cover() const { return common->FadeInOut_Image->GetAlpha(); }
};

// Records each step of a loading run, with what the screen shows at that moment.
struct LoadingTest : VtUIGlobalCommonTest, LoadingModel {
    Ref_FieldGroup from = Ref_FieldGroup::Max, to = Ref_FieldGroup::Max;
    List<VtUIWindowPrefab> custom;
    std::vector<std::string> steps;
    double spritesAt = 0;  // the time at which the last sprite is loaded
    // Makes this fixture the model that the loading code asks. It is the last member, so it is
    // destroyed first, while the lists above still exist.
    const HookOverride model{Hooks::loadingModel, [this] { return this; }};

    Ref_FieldGroup VisitFromFieldGroupType() const override { return from; }
    Ref_FieldGroup VisitToFieldGroupType() const override { return to; }
    void SetTipStringByRandom() override { steps.push_back("Tip"); }
    void SetTipStringByPriority(float) override {}
    // Hands the list over once. Later calls get an empty list until a test fills it again.
    List<VtUIWindowPrefab> TakeCustomLoadingWindows() override { return std::exchange(custom, {}); }
    // With the default of 0 the sprites count as loaded from the start.
    bool IsLoadingSprites() const override { return Clock::UnscaledTime() < spritesAt; }
    void ResumeGameTime() override {}

    // The name is taken by value because the routine lives on after the call. A reference could
    // point to a string that is already gone.
    Routine Work(std::string name, int frames) {
        // There may be no loading window yet, in which case the step gets no " shown".
        const auto* window = common->GetNode().GetBelow<VtUIWindowLoading>();
        // Written when the task starts, before its first wait. An example is "Before shown
        // covered": the window is open and the fade lies over the screen.
        steps.push_back(name + (window && window->CurUIState() == UIState::Show ? " shown" : "") +
                        (IsCovered() ? " covered" : ""));
        for (int i = 0; i < frames; ++i) co_await NextFrame();
    }
    VtTaskPtr Task(const std::string& name, int frames = 1) {
        return std::make_shared<VtTask_Enumerator>(Work(name, frames), 100, 0);
    }
    // Waits until loading has ended. Returns the seconds that it took.
    float Finish(float most = 30) {
        float passed = 0;
        // Each pass runs one frame and counts 0.05 seconds, so 40 frames give about 2. A run that
        // hangs ends at about `most`, and the callers notice it by that large number.
        for (; passed < most && (common->IsLoadingMode() || VtTask::CanAddTask()); passed += 0.05f) Run(1);
        return passed;
    }
};

}  // namespace

TEST_F(VtUIGlobalCommonTest, WaitingSignsStayForTheirKeys) {
    const auto isShown = [&] { return common->PacketWaitWindow.IsShowWindow(); };
    common->GlobalInputLock(eVtLock::_RoomSwap, true);
    VtUIGlobalCommon::SetPacketWait(eVtLock::CheckOnce, true);
    // Two keys now hold the same window, so releasing one of them must not close it.
    VtUIGlobalCommon::SetPacketWait(eVtLock::_User_Visit, true);
    {
        // The sign belongs to this object and disappears at the end of the block.
        const VtUIPlatformWait platform(eVtLock::_PlatformLogin);
        EXPECT_TRUE(common->PacketWaitPlatform.IsShowWindow());
    }
    EXPECT_FALSE(common->PacketWaitPlatform.IsShowWindow());
    VtUIGlobalCommon::SetPacketWait(eVtLock::CheckOnce, false);
    EXPECT_TRUE(isShown() && common->IsPacketWaitWindow(eVtLock::_User_Visit));
    VtUIGlobalCommon::SetPacketWait(eVtLock::_User_Visit, false);
    EXPECT_FALSE(isShown());
    // The window is gone, but the lock taken at the start has its own key and still holds.
    EXPECT_TRUE(IsBlocked());
    // Also releases a lock that was taken with GlobalInputLock, since both calls work on the same
    // keys.
    common->SetActivePacketWaitWindow(eVtLock::_RoomSwap, false);
    EXPECT_FALSE(IsBlocked());

    VtTask::AddTaskAtNext(std::make_shared<VtTask_PacketWaitShow>());
    EXPECT_TRUE(isShown());
    common->ClearPacketWaitWindow();
    EXPECT_FALSE(isShown());
    EXPECT_TRUE(IsBlocked());  // the waiting window is closed, but the input stays locked
    common->ClearGlobalInputLock();
    EXPECT_FALSE(IsBlocked());
}

TEST_F(VtUIGlobalCommonTest, ALockEndsWithItsRoutineUnlessAHandlerTakesItOver) {
    const auto request = [](std::shared_ptr<std::optional<ScreenLock::Offer>> offer) -> Routine {
        // The lock lives in the routine's frame, so it is released when the routine ends and also
        // when it is stopped.
        const VtUIInputLock lock(eVtLock::CheckOnce);
        *offer = lock.ForHandler();
        co_await Seconds(1);
    };
    // The parameter has no name, but it stays in the routine's frame and so keeps the lock for the
    // whole second.
    const auto showResult = [](ScreenLock) -> Routine { co_await Seconds(1); };
    const auto offer = std::make_shared<std::optional<ScreenLock::Offer>>();

    RoutineHandle routine = common->Start(request(offer));
    // No frame has run yet: a routine runs up to its first wait as soon as it is started.
    EXPECT_TRUE(IsBlocked());
    // The lock must be taken over before the request is stopped. Afterwards the offer has nothing
    // left to give.
    common->Start(showResult((*offer)->Take()));
    routine.Stop();
    EXPECT_TRUE(IsBlocked());
    // 30 frames are 1.5 seconds, longer than the second for which showResult holds the lock.
    Run(30);
    EXPECT_FALSE(IsBlocked());

    // The request has ended, so Take returns an empty lock.
    common->Start(showResult((*offer)->Take()));
    EXPECT_FALSE(IsBlocked());
    const VtUIInputLock other(eVtLock::CheckOnce);
    common->Start(request(offer)).Stop();  // the request releases only its own lock, not `other`
    EXPECT_TRUE(IsBlocked());
}

TEST_F(VtUIGlobalCommonTest, FadesEndFree) {
    common->_FadeOutCoroutine(0.2f, {0, 0, 0, 0.5f});
    Run(3);
    EXPECT_NEAR(Cover(), 0.5f, 0.3f);
    // Seven frames are 0.35 seconds, past the end of the fade. The cover stays and is full,
    // although the given colour has an alpha of 0.5.
    Run(4);
    EXPECT_TRUE(IsCovered());
    EXPECT_EQ(Cover(), 1);
    common->_FadeInCoroutine(0.2f);
    Run(6);
    EXPECT_FALSE(IsCovered());

    common->Start(common->ScreenShotFadeInOut(1));
    // Half of the second goes to covering and half to uncovering. After 11 frames, or 0.55
    // seconds, the screen is covered, and after 21 it is free.
    Run(11);
    EXPECT_EQ(Cover(), 1);
    EXPECT_TRUE(IsCovered());
    Run(10);
    EXPECT_FALSE(IsCovered());

    common->_FadeOutCoroutine(0.1f, {0, 0, 0, 1});
    Run(4);
    common->_FadeInCoroutine(0);  // at once
    EXPECT_FALSE(IsCovered());
    // A fade-out that is stopped halfway must not leave a half-dark screen, as nobody would fade
    // it in again.
    RoutineHandle dropped = common->_FadeOutCoroutine(1, {0, 0, 0, 1});
    Run(4);
    dropped.Stop();
    EXPECT_FALSE(IsCovered());
    // A fade that is stopped doesn't disturb the fade that follows it.
    dropped = common->_FadeOutCoroutine(1, {0, 0, 0, 1});
    // The second fade takes over the cover, so stopping the first one below must not remove it.
    common->_FadeOutCoroutine(0.1f, {1, 0, 0, 1});
    dropped.Stop();
    Run(4);
    EXPECT_TRUE(IsCovered());
}

TEST_F(VtUIGlobalCommonTest, TemplatesHangAboveTheirPanel) {
    Panel& host = Node::Create("Host", &common->MyCamera()->GetNode()).Add<Panel>();
    host.SetDepth(10);
    Node& widget = Node::Create("Widget", &host.GetNode());
    const Ref<Template> balloon = Template::Read(
        "Balloon", "Panel\n  Depth 3\nobject A\n  Panel\n    Depth 5\nobject B\n  off\n  Panel\n    Depth 5\n");
    // The second round may get the copy that the first one gave back. Its depths must come out the
    // same and not add up.
    for (int use = 0; use < 2; ++use) {
        Panel* copy = common->Spawn_UIPrefab<Panel>(balloon.Get(), &widget, {1, 2, 0}, {0, 0, 0}, {1, 1, 1}, 2);
        ASSERT_TRUE(copy);
        std::vector<int> depths;
        // The argument includes inactive nodes, so the panel of B, which is off, is counted as
        // well.
        for (const Panel* panel : copy->GetNode().GetAllBelow<Panel>(true)) depths.push_back(panel->GetDepth());
        // The lowest panel gets the host's 10 plus the 2 from the call, and the others keep their
        // distance to it: 3 becomes 12, and 5 becomes 12 + (5 - 3) = 14.
        EXPECT_THAT(depths, ElementsAre(12, 14, 14));
        EXPECT_EQ(copy->GetNode().GetLocalPosition(), glm::vec3(1, 2, 0));
        common->Despawn_UIPrefab(copy->GetNode());
    }
    // The template's root has no Label, so there is nothing to return. The count below shows that
    // neither failed call keeps a copy in use.
    EXPECT_FALSE(common->Spawn_UIPrefab<Label>(balloon.Get(), &widget, {}, {}, {1, 1, 1}, 2));
    EXPECT_FALSE(common->Spawn_UIPrefab<Panel>(balloon.Get(), &common->GetNode(), {}, {}, {1, 1, 1}, 2));
    EXPECT_EQ(common->m_UICommonPool->CountUsed(), 0);
}

TEST_F(LoadingTest, ARunGoesFromScreenToScreen) {
    struct Case {
        Option options;
        std::vector<std::string> steps;
        float least, most;  // seconds
    };
    // FadeInOut keeps the screen covered while the tasks run. The pair for showing and hiding
    // covers it only around those two moments, so its tasks see no cover. MinSeconds stretches a
    // run that would be shorter to at least 2 seconds.
    const Case cases[] = {
        {Option::MainLoadingWindow | Option::Tip_Priority, {"Before shown", "After shown"}, 0.3f, 2},
        {Option::MainLoadingWindow | Option::MinSeconds, {"Before shown", "After shown"}, 2, 3},
        {Option::FadeInOut | Option::Tip_Random, {"Tip", "Before shown covered", "After shown covered"}, 0.5f, 2},
        {Option::FadeInOutOnShowWindow | Option::FadeInOutOnHideWindow, {"Before shown", "After shown"}, 0.5f, 2}};
    for (const Case& test : cases) {
        steps.clear();
        VtUIWindowLoading::told.clear();
        common->Loading(eVtSceneType::None, test.options, {Task("Before")}, {Task("After")});
        // Loading mode is on as soon as the call returns, before the first frame.
        EXPECT_TRUE(common->IsLoadingMode());
        const float seconds = Finish();
        EXPECT_EQ(steps, test.steps);
        // One line for the opening and one for the hiding, so the window went through a single
        // round in each case.
        EXPECT_THAT(VtUIWindowLoading::told,
                    ElementsAre(steps[0] == "Tip" ? "Init visit" : "Init start", "Before hide"));
        EXPECT_TRUE(seconds >= test.least && seconds <= test.most) << seconds;
        EXPECT_EQ(common->LoadingStatus(), VtUIGlobalCommon::eLoadingStatus::Complete);
        EXPECT_FALSE(IsCovered() || common->MainLoadingWindowPrefab.IsShowWindow());
    }
}

TEST_F(LoadingTest, TheWindowStaysUntilThereAreSpritesButNotForGood) {
    // Sprites that take 2 seconds are waited for. With 60 seconds the run gives up after 3 to 5.
    for (const auto& [spriteSeconds, least, most] : {std::array{2.0f, 2.0f, 3.0f}, {60.0f, 3.0f, 5.0f}}) {
        spritesAt = Clock::UnscaledTime() + spriteSeconds;
        common->Loading(eVtSceneType::None, Option::MainLoadingWindow);
        const float seconds = Finish();
        EXPECT_TRUE(seconds >= least && seconds <= most) << seconds;
    }
}

TEST_F(LoadingTest, ScenesChangeBehindTheWindow) {
    Engine::DefineScene("MainRoom", [] { Node::Create("Home"); });
    common->Loading(eVtSceneType::MainRoom, Option::LoadLevel | Option::MainLoadingWindow);
    Finish();
    EXPECT_EQ(Engine::GetScene(), "MainRoom");
    // The common object has to survive the change of scene, since the loading window belongs to
    // it.
    EXPECT_TRUE(common && Engine::FindNode("Home"));
}

TEST_F(LoadingTest, WhatComesDuringARunJoinsIt) {
    // The ten frames of "1" leave time to start a second loading while the first is still at work.
    common->Loading(eVtSceneType::None, Option::MainLoadingWindow, {Task("1", 10)}, {Task("3")});
    while (steps.empty()) Run(1);
    common->Loading(eVtSceneType::None, Option::None, {Task("2")});
    Finish();
    // The joined task comes after the one that was running but before the tasks that the first
    // call keeps for its end.
    EXPECT_THAT(steps, ElementsAre("1 shown", "2 shown", "3 shown"));
    EXPECT_THAT(VtUIWindowLoading::told, ElementsAre("Init start", "Before hide"));
    EXPECT_FALSE(common->MainLoadingWindowPrefab.IsShowWindow());
}

TEST_F(LoadingTest, NothingKeepsTheScreenFromThePlayer) {
    // The loading window is locked against closing, but it still disappears after the loading.
    common->Loading(eVtSceneType::None, Option::MainLoadingWindow);
    // Set while the run is going on, so the loading has to close a window that refuses to close.
    common->MainLoadingWindowPrefab.GetWindow(common->MyCamera())->SetWindowCloseLock(true);
    EXPECT_LT(Finish(), 8);
    EXPECT_FALSE(common->MainLoadingWindowPrefab.IsShowWindow());
    common->MainLoadingWindowPrefab.GetWindow(common->MyCamera())->SetWindowCloseLock(false);

    // The task queue is stopped at different points of a run, for example while a fade covers the screen.
    for (const int frames : {1, 3, 20}) {
        // A thousand frames are 50 seconds, so the task can't end by itself before it is stopped.
        common->Loading(eVtSceneType::None, Option::MainLoadingWindow | Option::FadeInOut, {Task("Long", 1000)});
        Run(frames);
        VtTaskGroupManager::Get()->StopAllTaskGroup();
        Run(2);
        EXPECT_FALSE(IsCovered() || common->IsLoadingMode() || common->MainLoadingWindowPrefab.IsShowWindow())
            << frames;
    }
    // A new login interrupts the loading, either while the loading window opens or when it is already open.
    for (const int frames : {5, 15}) {
        common->Loading(eVtSceneType::None, Option::MainLoadingWindow | Option::FadeInOut, {Task("Short", 20)});
        Run(frames);
        // Drops the run. The status must then be None, because Complete would report a loading
        // that never finished.
        common->InitLoading();
        Finish();
        // Waits another 7.5 seconds, so that anything left of the interrupted run would show
        // itself.
        Run(150);
        EXPECT_FALSE(IsCovered() || common->MainLoadingWindowPrefab.IsShowWindow()) << frames;
        EXPECT_EQ(common->LoadingStatus(), VtUIGlobalCommon::eLoadingStatus::None);
    }
    // After all these interruptions an ordinary run still gets to its end.
    common->Loading(eVtSceneType::None, Option::MainLoadingWindow);
    Finish();
    EXPECT_EQ(common->LoadingStatus(), VtUIGlobalCommon::eLoadingStatus::Complete);
}

TEST_F(LoadingTest, AVisitHasItsOwnWindow) {
    const Ref<Template> villa = Template::Read("Villa", "Panel\nVtUIWindowLoading\n");
    custom.emplace_back().PrefabObject = villa;
    // Makes the common object fetch the custom windows, so the list must be filled before.
    common->Init();
    // Starts the loading screen for a pair of places, sets the progress and returns the name of
    // the window that received it.
    const auto choose = [&](Ref_FieldGroup a, Ref_FieldGroup b) {
        from = a, to = b;
        common->InitLoadingUI(eVtSceneType::None, Option::FieldLoadingWindow);
        common->SetMainLoadingProgressValue(0.5f, true);
        common->SetResourceLoadingProgressValue(7);
        std::string chosen;
        // Also looks at inactive windows, so a hidden one that wrongly got the progress would be
        // noticed.
        for (VtUIWindowLoading* window : common->GetNode().GetAllBelow<VtUIWindowLoading>(true)) {
            // The layout names no places. The copy is told here that it stands for the way from
            // Home to Villa.
            if (window->GetNode().name == "Villa(Clone)")
                window->from = Ref_FieldGroup::Home, window->to = Ref_FieldGroup::Villa;
            if (window->model->CurPercent() > 0) {
                chosen += window->GetNode().name;
                EXPECT_NEAR(window->model->CurPercent(), 60, 0.01f);
            }
            // Back to 0, because the next call recognises the chosen window by a value above 0.
            window->model->SetCurPercent(0);
        }
        return chosen;
    };
    // The villa's window is chosen only if both ends match. Here the start differs, and in the
    // next line the destination does.
    EXPECT_EQ(choose(Ref_FieldGroup::Max, Ref_FieldGroup::Villa), "Loading(Clone)");
    EXPECT_EQ(choose(Ref_FieldGroup::Home, Ref_FieldGroup::Square), "Loading(Clone)");
    EXPECT_EQ(choose(Ref_FieldGroup::Home, Ref_FieldGroup::Villa), "Villa(Clone)");
}

TEST_F(LoadingTest, ResourcesLoadBesideTheRun) {
    EXPECT_FALSE(common->ResourceLoadingTaskGroup({}));
    EXPECT_TRUE(common->ResourceLoadingTaskGroup({Task("1", 3), Task("3")}));
    // The groups run side by side: "2" starts while "1" takes its three frames, and "3" has to
    // wait for "1".
    EXPECT_TRUE(common->ResourceLoadingTaskGroup({Task("2")}));
    EXPECT_TRUE(common->IsResourceLoadingDoing());
    Run(20);
    EXPECT_THAT(steps, ElementsAre("1", "2", "3"));
    EXPECT_FALSE(common->IsResourceLoadingDoing());
}
