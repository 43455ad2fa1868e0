// Batches, which show and hide many windows as one change of the screen.
#include <ranges>

#include "core/diagnostics/VtDebug.h"
#include "core/scene/VtGameLayer.h"
#include "core/settings/Constants.h"
#include "core/tasks/AsTask.h"
#include "core/tasks/VtTask.h"
#include "engine/scene/Clock.h"
#include "engine/ui/Touch.h"
#include "generated/enums/eVtUIMode.h"
#include "ui/window/VtTask_Windows.h"
#include "ui/window/VtUIMode.h"
#include "ui/window/WindowReturn.h"

Event<const std::string&, const VtUIModeArgs&> VtUIGlobalWindowMgr::OnEvent_ShowHideBatchProcessingBefore;
Event<const std::string&, const VtUIModeArgs&> VtUIGlobalWindowMgr::OnEvent_ShowHideBatchProcessingAfter;
Event<eVtPerformanceOption, eVtPerformanceOption> VtUIGlobalWindowMgr::OnEvent_PerformanceOption;

namespace {

// The windows that a batch hides and shows when its turn comes.
struct Plan {
    VtUIWindow::Windows hideWindows, showWindows;
    int64_t closedInFrame = Clock::FrameNumber();
    bool isWaiting = true, hasChangedWindows = false;

    static inline std::vector<std::weak_ptr<Plan>> all;  // in the order in which they were added
    static inline bool isShowingWindows = false;
};

// Prevents the waiting batches from hiding this window. Only works in the frame in which the latest batch was closed.
void KeepShown(int32_t windowId) {
    const std::shared_ptr<Plan> latest = Plan::all.empty() ? nullptr : Plan::all.back().lock();
    if (Plan::isShowingWindows || !latest || latest->closedInFrame != Clock::FrameNumber()) return;
    for (const std::weak_ptr<Plan>& listed : Plan::all)
        if (const std::shared_ptr<Plan> plan = listed.lock(); plan && plan->isWaiting)
            plan->hideWindows.Remove(windowId);
}

// Cancels clicks while the old windows close for a new UI mode. Such a click could open a window that would then cover
// the windows of the new mode.
struct NextScreen {
    NextScreen() {
        Touch::OnAnyPress().AddOnce(&CancelClick);
        ++due;
    }
    ~NextScreen() { --due; }

private:
    static void CancelClick(Node& touched, bool) {
        if (due > 0 && &touched != Touch::GetFallThrough() && touched.GetLayer() != VtGameLayer::UI_Common)
            Touch::Current().click = TouchPoint::Click::None;
    }
    static inline int due = 0;
};

}  // namespace

// If a batch is open, lets the batch show or hide the window, and returns true.
bool VtUIWindow::Collect(UIState state) {
    const bool show = state == UIState::ShowAction || state == UIState::Show;
    const int32_t key = GetNode().GetId();
    if (!mUseShowHideBatchProcessing || !ApplyShowHideBatchProcessing) {
        if (show) KeepShown(key);
        return false;
    }
    if (state == UIState::None) return true;
    (show ? mShowBatchWindows : mHideBatchWindows)[key] = this;
    (show ? mHideBatchWindows : mShowBatchWindows).Remove(key);
    return true;
}

bool VtUIWindow::BeginShowHideBatchProcessing(const std::string& keyName) {
    if (mUseShowHideBatchProcessing) return false;
    ClearShowHideBatchProcessing();
    mBatchProcessKeyName = keyName;
    mUseShowHideBatchProcessing = true;
    return true;
}
bool VtUIWindow::EndShowHideBatchProcessing(const std::string& keyName) {
    if (!mUseShowHideBatchProcessing || keyName != mBatchProcessKeyName) return false;
    StopShowHideBatchProcessing();
    return true;
}
void VtUIWindow::StopShowHideBatchProcessing() {
    mBatchProcessKeyName.clear();
    mUseShowHideBatchProcessing = false;
}
void VtUIWindow::ClearShowHideBatchProcessing() {
    StopShowHideBatchProcessing();
    mShowBatchWindows.clear();
    mHideBatchWindows.clear();
}

VtUIBatch::VtUIBatch(std::string keyName, VtUIModeArgs args, bool useTask)
    : args(args), useTask(useTask), keyName(std::move(keyName)) {
    VtUIGlobalWindowMgr* windows = VtUIGlobalWindowMgr::Get();
    isOpen = windows && windows->BeginShowHideBatchProcessing(this->keyName);
}
VtUIBatch::~VtUIBatch() {
    if (!isOpen || !VtUIGlobalWindowMgr::IsInstancing()) return;
    Engine::Guard("VtUIBatch",
                  [this] { VtUIGlobalWindowMgr::Get()->EndShowHideBatchProcessing(keyName, args, useTask); });
}

// A batch that waits for its turn or is changing the windows. Tasks can wait until the batch is complete.
struct VtUIGlobalWindowMgr::Batch : Plan {
    int64_t number = 0;
    std::string keyName;
    VtUIModeArgs args;
    std::optional<NextScreen> nextScreen;  // cancels clicks while the old windows close for a new UI mode

    ~Batch() { Complete(); }  // so that no task waits forever for a cancelled batch
    void Complete() { VtUIWindow::mUICompleteBatchingNumber = std::max(VtUIWindow::mUICompleteBatchingNumber, number); }
    // Looks for the latest batch that has yet to show or hide the window. Returns true if that batch will show the
    // window, false if it will hide the window, and nullopt if there is no such batch.
    static std::optional<bool> FindPlanFor(int32_t windowId);
    // Whether a waiting batch will hide the window. If so, the current batch needn't show the window.
    static bool IsAboutToHide(int32_t windowId);
};

std::optional<bool> VtUIGlobalWindowMgr::Batch::FindPlanFor(int32_t windowId) {
    for (const std::weak_ptr<Plan>& listed : all | std::views::reverse) {
        const std::shared_ptr<Plan> batch = listed.lock();
        if (!batch || batch->hasChangedWindows) continue;
        if (batch->showWindows.Contains(windowId)) return true;
        if (batch->hideWindows.Contains(windowId)) return false;
    }
    return std::nullopt;
}

bool VtUIGlobalWindowMgr::Batch::IsAboutToHide(int32_t windowId) {
    return std::ranges::any_of(all, [windowId](const std::weak_ptr<Plan>& listed) {
        const std::shared_ptr<Plan> batch = listed.lock();
        return batch && batch->isWaiting && batch->hideWindows.Contains(windowId);
    });
}

bool VtUIGlobalWindowMgr::IsShowWindowWithBatchProcessing(eVtWindowType type) const {
    for (const VtUIWindowData& data : WindowDatas) {
        const VtUIWindow* window = data.WindowType == type ? data.Inst() : nullptr;
        if (!window) continue;
        const int32_t key = window->GetNode().GetId();
        if (VtUIWindow::mShowBatchWindows.Contains(key)) return true;
        if (VtUIWindow::mHideBatchWindows.Contains(key)) return false;
        if (Batch::FindPlanFor(key).value_or(window->IsShowWindow())) return true;
    }
    return false;
}

bool VtUIGlobalWindowMgr::BeginShowHideBatchProcessing(const std::string& keyName) {
    const bool isOpened = VtUIWindow::BeginShowHideBatchProcessing(keyName);
    if (isOpened) IsBatchProcessDoing = true;
    return isOpened;
}

void VtUIGlobalWindowMgr::EndShowHideBatchProcessing(const std::string& keyName, const VtUIModeArgs& batchEventArgs,
                                                     bool useTask) {
    const std::string key = keyName;  // a copy, because the next call may clear keyName
    if (!VtUIWindow::EndShowHideBatchProcessing(key)) return;
    Engine::Guard("VtUIGlobalWindowMgr", [&] { OnEvent_ShowHideBatchProcessingBefore(key, batchEventArgs); });
    const auto batch = std::make_shared<Batch>();
    batch->keyName = key;
    batch->args = batchEventArgs;
    batch->hideWindows = std::exchange(VtUIWindow::mHideBatchWindows, {});
    batch->showWindows = std::exchange(VtUIWindow::mShowBatchWindows, {});
    IsBatchProcessDoing = false;
    if (!batch->hideWindows.empty() && batchEventArgs.EndMode == eVtUIMode::None &&
        batchEventArgs.CurrentMode != VtUIMode::Default())
        batch->nextScreen.emplace();
    std::erase_if(Batch::all, [](const std::weak_ptr<Plan>& listed) { return listed.expired(); });
    Batch::all.push_back(batch);
    batch->number = VtUIWindow::mUIStartBatchingNumber++;
    for (const auto& [id, window] : batch->showWindows)
        if (window) window->MyShowBatchingNumber = batch->number;

    const auto task = AsTask(_ShowHideBatchProcessing(batch));
    if (useTask && VtTask::CanAddTask())
        VtTask::AddTaskAtNext(std::make_shared<VtTask_CheckUIBatchingNumber>(batch->number));
    VtTaskGroup* group = UITaskGroup();
    if (!group) return;
    if (group->CanAddTask()) {
        group->AddTaskAtLast(task);
    } else if (group->Begin("UITaskGroup", nullptr)) {
        group->AddTaskAtLast(task);
        group->Play("UITaskGroup");
    }
}

// Closes a batch that was left open. Otherwise, all windows would wait for it from now on.
void VtUIGlobalWindowMgr::OnLateFrame() {
    if (!VtUIWindow::mUseShowHideBatchProcessing) return;
    VtDebug::Crash_Critical_Exception("VtUIGlobalWindowMgr : the batch [ {0} ] was left open",
                                      VtUIWindow::mBatchProcessKeyName);
    EndShowHideBatchProcessing(VtUIWindow::mBatchProcessKeyName, {VtUIMode::Current()}, false);
}

void VtUIGlobalWindowMgr::SetPerformanceOption(eVtPerformanceOption next) {
    const eVtPerformanceOption before = std::exchange(VtUtil::PerformanceOption, next);
    Engine::Guard("VtUIGlobalWindowMgr", [&] { OnEvent_PerformanceOption(before, next); });
}

Routine VtUIGlobalWindowMgr::_ShowHideBatchProcessing(std::shared_ptr<Batch> batch) {
    using UIState = VtUIWindow::UIState;
    struct Doing {
        Doing() { VtUIWindow::mUseShowHideBatchCoroutine = true; }
        ~Doing() { VtUIWindow::mUseShowHideBatchCoroutine = false; }
    };
    std::optional<Doing> doing(std::in_place);
    batch->isWaiting = false;
    struct Showing {
        Showing() { Plan::isShowingWindows = true; }
        ~Showing() { Plan::isShowingWindows = false; }
    };
    const auto isAnyIn = [](const VtUIWindow::Windows& windows, UIState state) {
        return std::any_of(windows.begin(), windows.end(),
                           [state](const auto& entry) { return entry.second && entry.second->CurUIState() == state; });
    };

    // Until the new windows have opened, use only the performance options that the old and the new windows share.
    eVtPerformanceOption next = eVtPerformanceOption::None;
    if (!Constants::IsStartTutorial)
        for (const auto& [id, window] : batch->showWindows)
            if (window) next = next | window->MyPerformanceOption;
    SetPerformanceOption(VtUtil::PerformanceOption & next);

    if (!batch->hideWindows.empty()) {
        for (const auto& [id, window] : batch->hideWindows) VtUIWindow::CloseWindow(window.Get());
        const bool isHiding = isAnyIn(batch->hideWindows, UIState::HideAction);
        co_await EndOfFrame();
        if (isHiding) {
            float waited = 0;
            do {
                co_await NextFrame();
                waited += Clock::FixedStep();
            } while (waited < ShowHideBatchProcessing_MaxWaitSeconds &&
                     isAnyIn(batch->hideWindows, UIState::HideAction));
        }
    }
    batch->nextScreen.reset();

    {
        const WindowReturn isReturn(batch->args.EndMode != eVtUIMode::None);
        const Showing showing;
        for (const auto& [id, window] : batch->showWindows)
            if (!Batch::IsAboutToHide(id)) VtUIWindow::ShowWindow(window.Get());
    }
    batch->hasChangedWindows = true;
    for (const auto& [id, window] : batch->showWindows)
        if (window && !Batch::IsAboutToHide(id))
            Engine::Guard("VtUIWindow", [&] { window->OnShowBatchProcessing(batch->keyName, batch->args); });
    Engine::Guard("VtUIGlobalWindowMgr", [&] { OnEvent_ShowHideBatchProcessingAfter(batch->keyName, batch->args); });
    doing.reset();
    batch->Complete();

    float waited = 0;
    do {
        co_await NextFrame();
        waited += Clock::FixedStep();
    } while (waited < ShowHideBatchProcessing_MaxWaitSeconds && isAnyIn(batch->showWindows, UIState::ShowAction));

    SetPerformanceOption(next);
    if (batch->args.CurrentMode == VtUIMode::Default() && m_Instance) m_Instance->AutoDestroyHideWindow(batch->number);
}
