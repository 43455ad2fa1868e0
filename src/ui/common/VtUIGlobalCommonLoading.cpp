// Shows the loading screens of the common overlay and runs the tasks behind them.
#include "core/Hooks.h"
#include "core/scene/VtUtilTemplate.h"
#include "core/tasks/AsTask.h"
#include "core/tasks/VtTaskGroup.h"
#include "core/text/VtEnum.h"
#include "engine/base/Flags.h"
#include "engine/base/Random.h"
#include "engine/gfx/Sight.h"
#include "engine/scene/Asset.h"
#include "engine/scene/Clock.h"
#include "generated/enums/Ref_FieldGroup.h"
#include "generated/enums/Type_LoadingType.h"
#include "ui/common/VtTask_Common.h"
#include "ui/common/VtUIGlobalCommon.h"

// Turns one request into a list of tasks: cover the screen, open a window, do the caller's work,
// close the window, uncover the screen. Loading builds the list and either plays it as the group
// MainKey or adds it to the tasks already there. The steps around the window share a LoadingRun
// and are skipped once loadingRuns has moved past the run's number. The main tasks and the
// resource tasks report through two print objects, whose values SetProgressValue merges into one
// bar. m_LoadingStatus goes from Start through FadeIn, Doing and FadeOut to Complete, and the
// waiting routines check it to notice a reset.
DESCRIBE_EMPTY(VtUILoadingWindow, VtUIWindow)
ENUM_VALUES(eVtLoadingOption, {"None", 0}, {"LoadLevel", 1}, {"MainLoadingWindow", 2}, {"MinSeconds", 4},
            {"FadeInOut", 8}, {"Tip_Priority", 16}, {"Tip_Random", 32}, {"FieldLoadingWindow", 64},
            {"FadeInOutOnShowWindow", 128}, {"FadeInOutOnHideWindow", 256})

namespace {

constexpr const char* MainKey = "VtUIGlobalCommon.LoadingScene";
constexpr const char* ResourceKey = "Global.ResourceLoadingTask";
constexpr float MainLoadingRatio = 0.8f, ResourceLoadingRatio = 0.2f;
// How long the loading window may take to open or close. All further tasks wait for the window.
constexpr double MostWaitSeconds = 5;
// Before the loading window closes, it waits until all sprites are loaded, but at most this long.
constexpr double MostSpriteSeconds = 3;

bool IsLoadingSprites() {
    const LoadingModel* model = Hooks::loadingModel();
    return model && model->IsLoadingSprites();
}

}  // namespace

// One loading run, during which the screen is covered. The run's tasks own this object. If the tasks are dropped early,
// for instance because of a new login, the destructor uncovers the screen.
class VtUIGlobalCommon::LoadingRun {
public:
    // Taking the next number ends the run before it: if loadingRuns was 3, this run gets 4, and a
    // run with the number 3 fails IsPresent from now on.
    explicit LoadingRun(VtUIGlobalCommon& common) : common(common), number(++common.loadingRuns) {}
    // Only the current run may close the window. An older run whose tasks are dropped late would
    // otherwise take away the window of its successor.
    ~LoadingRun() {
        if (IsPresent() && common->IsLoadingMode()) {
            VtUIWindow::ForceCloseWindow(common->m_LoadingWindow.Get());
            common->m_LoadingWindow = nullptr;
            common->m_LoadingStatus = eLoadingStatus::Complete;
        }
        // Doesn't ask for IsPresent: if a run ends between FadeOut and FadeIn, WithinRun skips its
        // FadeIn, and the screen would stay black.
        if (common && isCovered) common->ClearFade();
    }
    LoadingRun(const LoadingRun&) = delete;

    // Whether this is still the current run. A new run or a new login ends the current run.
    bool IsPresent() const { return common && common->loadingRuns == number; }

    // Shows the loading window. It covers the game world, which then needn't be drawn.
    Routine ShowWindow() {
        co_await common->_Waiting_LoadingWindow_Show();
        if (common && common->m_LoadingWindow) cover.emplace(*common->MyCamera());
    }
    Routine HideWindow() {
        cover.reset();
        const double until = Clock::UnscaledTime() + MostSpriteSeconds;
        while (IsLoadingSprites() && Clock::UnscaledTime() < until) co_await NextFrame();
        // The wait for the sprites spans frames in which InitLoading may have ended the run.
        if (IsPresent()) co_await common->_Waiting_LoadingWindow_Hide();
    }

    Routine FadeOut() {
        // Set before the fade begins, and cleared in FadeIn only after the fade is over, so that
        // the destructor also clears a fade that was cut off halfway.
        isCovered = true;
        co_await common->_FadeOut(common->FadeInOut_DefaultDuration * 0.5f, {0, 0, 0, 1});
    }
    Routine FadeIn() {
        co_await common->_FadeIn(common->FadeInOut_DefaultDuration * 0.5f);
        isCovered = false;
    }

private:
    Ref<VtUIGlobalCommon> common;
    uint32_t number;
    std::optional<Sight::Cover> cover;
    bool isCovered = false;
};

// The step is a member coroutine of the run and reaches it through a plain `this`, so the shared
// pointer in this coroutine's frame must keep the run alive until the step is done. If the run has
// ended before the step's turn, the task finishes without doing anything.
Routine VtUIGlobalCommon::WithinRun(std::shared_ptr<LoadingRun> run, Routine step) {
    if (run->IsPresent()) co_await std::move(step);
}

void VtUIGlobalCommon::Init() {
    LoadingModel* model = VtUtil::CanUseBundles() ? Hooks::loadingModel() : nullptr;
    List<VtUIWindowPrefab> fresh = model ? model->TakeCustomLoadingWindows() : List<VtUIWindowPrefab>();
    if (fresh.IsNone()) return;
    // Destroys the old instances before their holders are replaced. A window on screen is left
    // out, since it may belong to a loading that is still going on.
    for (VtUIWindowPrefab& old : AssetBundleLoadingWindowPrefabs)
        if (old.IsHaveWindow() && !old.IsShowWindow()) old.GetWindow(nullptr)->GetNode().Destroy();
    AssetBundleLoadingWindowPrefabs = std::move(fresh);
}

// The order of the tasks depends on the flags. For LoadLevel | FadeInOut (1 + 8 = 9), it is
// FadeOut, ShowWindow, prevTasks, the level, nextTasks, HideWindow, FadeIn. With
// FadeInOutOnShowWindow instead of FadeInOut (1 + 128 = 129), FadeIn follows directly after
// ShowWindow. If a loading is already going on, `run` stays null, and only the tasks between
// ShowWindow and HideWindow are added.
void VtUIGlobalCommon::Loading(eVtSceneType sceneType, eVtLoadingOption loadingOption,
                               const std::vector<VtTaskPtr>& prevTasks, const std::vector<VtTaskPtr>& nextTasks) {
    using Option = eVtLoadingOption;
    if (!MainLoading_ProgressPrint)
        MainLoading_ProgressPrint =
            std::make_shared<VtProgressPrint>([common = Ref<VtUIGlobalCommon>(this)](float value, bool ignoreTip) {
                if (common) common->SetMainLoadingProgressValue(value, ignoreTip);
            });
    m_LoadingOption = loadingOption;
    if (LoadingModel* model = Hooks::loadingModel()) {
        if (HasFlag(loadingOption, Option::Tip_Random)) model->SetTipStringByRandom();
        model->ResumeGameTime();
    }
    // A call during a running loading moves the start too, so a _Waiting_MinSeconds that is still
    // queued counts from the latest call.
    LoadingStartTime = Clock::RealTime();

    std::vector<VtTaskPtr> tasks;
    std::shared_ptr<LoadingRun> run;
    const auto add = [&](Routine step, int amount = 0) {
        tasks.push_back(AsTask(WithinRun(run, std::move(step)), amount));
    };
    if (!IsLoadingMode()) {
        run = std::make_shared<LoadingRun>(*this);
        m_LoadingStatus = eLoadingStatus::Start;
        InitLoadingUI(sceneType, loadingOption);
        // Must follow InitLoadingUI, which sets m_LoadingWindow, or the new window wouldn't get
        // the value. The resource share is kept: if it is 1, the bar starts at 0.2.
        SetMainLoading_ProgressPrintZero();
        if (HasFlag(loadingOption, Option::FadeInOut | Option::FadeInOutOnShowWindow)) add(run->FadeOut());
        add(run->ShowWindow(), 10);
        if (HasFlag(loadingOption, Option::FadeInOutOnShowWindow)) add(run->FadeIn());
    }
    tasks.insert(tasks.end(), prevTasks.begin(), prevTasks.end());
    if (HasFlag(loadingOption, Option::LoadLevel) && sceneType != eVtSceneType::None)
        tasks.push_back(
            std::make_shared<VtTask_LoadingScene>(VtEnum::eVtSceneType_GetName(sceneType), false, 1000, 10000));
    tasks.insert(tasks.end(), nextTasks.begin(), nextTasks.end());
    if (HasFlag(loadingOption, Option::MinSeconds)) tasks.push_back(AsTask(_Waiting_MinSeconds()));
    if (run) {
        if (HasFlag(loadingOption, Option::FadeInOutOnHideWindow)) add(run->FadeOut());
        add(run->HideWindow());
        if (HasFlag(loadingOption, Option::FadeInOut | Option::FadeInOutOnHideWindow)) add(run->FadeIn());
    }
    run = nullptr;  // from now on, only the tasks keep the run alive
    if (tasks.empty()) return;
    if (VtTask::BeginTaskGroup(MainKey, MainLoading_ProgressPrint)) {
        VtTask::AddTaskAtLastList(tasks);
        // The tasks own the run, so this vector would keep it alive throughout PlayTaskGroup, even
        // if the group dropped its tasks in the meantime.
        tasks.clear();
        VtTask::PlayTaskGroup(MainKey);
    } else {
        VtTask::AddTaskAtNextList(tasks);
        VtTask::ApplyProgressPrint(MainLoading_ProgressPrint);
    }
}

// Raising the counter ends the current run, so its remaining steps are skipped, and its destructor
// leaves the window alone. The status None tells a show or hide routine that is still waiting not
// to set its own final status.
void VtUIGlobalCommon::InitLoading() {
    ++loadingRuns;
    m_LoadingStatus = eLoadingStatus::None;
    VtUIWindow::ForceCloseWindow(m_LoadingWindow.Get());
}

// Keeps a series of tasks in order. Start with a null `lastTask` and pass the same variable each
// time: for A, B and C, A is added next, B is inserted after A, and C after B.
bool VtUIGlobalCommon::AddTaskAtNext_Or_Insert(VtTaskPtr& lastTask, VtTaskPtr currentTask) {
    const bool isTaken =
        lastTask ? VtTask::InsertTaskAtNext(lastTask, currentTask) : VtTask::AddTaskAtNext(currentTask);
    lastTask = std::move(currentTask);
    return isTaken;
}

VtUIWindowPrefab* VtUIGlobalCommon::FindFieldLoadingWindow() {
    const LoadingModel* model = Hooks::loadingModel();
    if (!model) return nullptr;
    const Ref_FieldGroup from = model->VisitFromFieldGroupType(), to = model->VisitToFieldGroupType();
    if (from == Ref_FieldGroup::Max || to == Ref_FieldGroup::Max) return nullptr;
    for (VtUIWindowPrefab& holder : AssetBundleLoadingWindowPrefabs) {
        const VtUILoadingWindow* window = holder.GetWindow<VtUILoadingWindow>(MyCamera());
        if (window && window->IsForVisit(from, to)) return &holder;
    }
    return nullptr;
}

// Without a window flag, picks a random prefab, or returns null if there are none.
// MainLoadingWindow (2) gives the main prefab. FieldLoadingWindow (64) gives the window made for
// the trip and falls back to the main prefab if no window fits, also when both flags are set (66).
VtUILoadingWindow* VtUIGlobalCommon::FindLoadingWindow(eVtLoadingOption loadingOption) {
    VtUIWindowPrefab* holder = &MainLoadingWindowPrefab;
    if (!HasFlag(loadingOption, eVtLoadingOption::MainLoadingWindow | eVtLoadingOption::FieldLoadingWindow)) {
        if (LoadingWindowPrefabs.empty()) return nullptr;
        holder = &LoadingWindowPrefabs[Random::Index(LoadingWindowPrefabs.size())];
    } else if (HasFlag(loadingOption, eVtLoadingOption::FieldLoadingWindow)) {
        if (VtUIWindowPrefab* forVisit = FindFieldLoadingWindow()) holder = forVisit;
    }
    return holder->GetWindow<VtUILoadingWindow>(MyCamera());
}

void VtUIGlobalCommon::InitLoadingUI(eVtSceneType sceneType, eVtLoadingOption loadingOption) {
    VtUILoadingWindow* window = FindLoadingWindow(loadingOption);
    if (!window) return;
    m_LoadingWindow = window;
    window->InitByLoadingScene(sceneType, HasFlag(loadingOption, eVtLoadingOption::Tip_Random)
                                              ? Type_LoadingType::VISITFILED
                                              : Type_LoadingType::STARTAPP);
}

// If `comes` is set, waits until the window has opened, otherwise until it has closed. Waits for at most
// MostWaitSeconds.
Routine VtUIGlobalCommon::WaitForWindow(Ref<VtUIWindow> window, bool comes) {
    using UIState = VtUIWindow::UIState;
    // The two directions differ. When opening, any state but ShowAction counts as arrived; when
    // closing, only Hide does. A window that no longer exists counts as arrived too, so the code
    // below doesn't touch it.
    const auto isMoving = [&] {
        return window && (comes ? window->CurUIState() == UIState::ShowAction : window->CurUIState() != UIState::Hide);
    };
    for (const double until = Clock::UnscaledTime() + MostWaitSeconds; isMoving() && Clock::UnscaledTime() < until;)
        co_await NextFrame();
    if (!isMoving()) co_return;
    if (comes)
        window->ForceShowWindow();
    else
        window->ForceCloseWindow();
}

Routine VtUIGlobalCommon::_Waiting_LoadingWindow_Show() {
    m_LoadingStatus = eLoadingStatus::FadeIn;
    if (const Ref<VtUILoadingWindow> window = m_LoadingWindow) {
        window->ShowWindow();
        // WaitForWindow would take a window that hasn't reached ShowAction yet as open, so two
        // frames pass before its first look.
        co_await EndOfFrame();
        co_await EndOfFrame();
        co_await WaitForWindow(window, true);
    }
    if (m_LoadingStatus == eLoadingStatus::FadeIn) m_LoadingStatus = eLoadingStatus::Doing;
}

Routine VtUIGlobalCommon::_Waiting_MinSeconds() {
    while (Clock::RealTime() - LoadingStartTime < LoadingMinSeconds) co_await NextFrame();
}

Routine VtUIGlobalCommon::_Waiting_LoadingWindow_Hide() {
    m_LoadingStatus = eLoadingStatus::FadeOut;
    if (const Ref<VtUILoadingWindow> window = m_LoadingWindow) {
        // Started on its own instead of awaited, so that the wait can be cut off. With the
        // sprites, the animation and the closing, HideWindow takes about 3 + 5 + 5 = 13 seconds at
        // most.
        const RoutineHandle closing = window->Start(window->OnAfterLoadingBeforeHide());
        const double until = Clock::UnscaledTime() + MostWaitSeconds;
        while (closing.IsRunning() && Clock::UnscaledTime() < until) co_await NextFrame();
        VtUIWindow::CloseWindow(window.Get());
        co_await WaitForWindow(window, false);
    }
    // Another status means that the loading was reset during the waits. The window and the status
    // then belong to someone else.
    if (m_LoadingStatus != eLoadingStatus::FadeOut) co_return;
    m_LoadingWindow = nullptr;
    m_LoadingStatus = eLoadingStatus::Complete;
}

void VtUIGlobalCommon::SetProgressValue() {
    // For example, a main progress of 0.5 and a finished resource group give 0.5 * 0.8 + 1 * 0.2 =
    // 0.6. Without any resource progress, the bar ends at 0.8.
    mainLoadingProgress = std::clamp(mainLoadingProgress, 0.0f, 1.0f);
    resourceLoadingProgress = std::clamp(resourceLoadingProgress, 0.0f, 1.0f);
    if (m_LoadingWindow)
        m_LoadingWindow->SetProgressValue(mainLoadingProgress * MainLoadingRatio +
                                          resourceLoadingProgress * ResourceLoadingRatio);
}

void VtUIGlobalCommon::SetMainLoadingProgressValue(float percentage, bool IgnoreTip) {
    mainLoadingProgress = percentage;
    SetProgressValue();
    LoadingModel* model = Hooks::loadingModel();
    if (model && !IgnoreTip && HasFlag(m_LoadingOption, eVtLoadingOption::Tip_Priority))
        model->SetTipStringByPriority(percentage);
}

void VtUIGlobalCommon::SetResourceLoadingProgressValue(float percentage, bool) {
    resourceLoadingProgress = percentage;
    SetProgressValue();
}

void VtUIGlobalCommon::SetMainLoading_ProgressPrintZero() {
    mainLoadingProgress = 0;
    SetProgressValue();
}

void VtUIGlobalCommon::SetMainLoading_ProgressPrintMax() {
    if (MainLoading_ProgressPrint) MainLoading_ProgressPrint->Output(1);
}

void VtUIGlobalCommon::SettingLoadingImage() {
    if (m_LoadingWindow) m_LoadingWindow->SettingLoadingImage();
}

void VtUIGlobalCommon::OnLoadingEnd() { Asset::DestroyUnused(); }

bool VtUIGlobalCommon::ResourceLoadingTaskGroup(const std::vector<VtTaskPtr>& tasks) {
    if (tasks.empty()) return false;
    if (!m_ResourceLoading_ProgressPrint)
        m_ResourceLoading_ProgressPrint =
            std::make_shared<VtProgressPrint>([common = Ref<VtUIGlobalCommon>(this)](float value, bool ignoreTip) {
                if (common) common->SetResourceLoadingProgressValue(value, ignoreTip);
            });
    if (!m_ResourceLoadingTaskGroup)
        m_ResourceLoadingTaskGroup = VtTaskGroup::MakeTaskGroup(ResourceKey, m_ResourceLoading_ProgressPrint, true);
    if (!m_ResourceLoadingTaskGroup) return false;
    const bool isNew = m_ResourceLoadingTaskGroup->Begin(ResourceKey, m_ResourceLoading_ProgressPrint);
    bool areTaken = true;
    // `&=` evaluates its right side even after a refusal, so each task is offered to the group,
    // and the result is false if one was refused.
    for (const VtTaskPtr& task : tasks)
        areTaken &=
            isNew ? m_ResourceLoadingTaskGroup->AddTaskAtLast(task) : m_ResourceLoadingTaskGroup->AddTaskAtNext(task);
    if (isNew) m_ResourceLoadingTaskGroup->Play(ResourceKey);
    return areTaken;
}
