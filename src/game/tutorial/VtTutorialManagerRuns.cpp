// Starts tutorials, and runs their steps.
#include "core/settings/Constants.h"
#include "core/tasks/VtTaskGroup.h"
#include "game/field/objects/ObjectManager.h"
#include "game/platform/VtPlatformMgr.h"
#include "game/player/CDUser.h"
#include "game/server/IsLive.h"
#include "game/social/guestbook/VtUIWindowGuestBookWrite.h"
#include "game/startup/VtGlobalGameStatusMgr.h"
#include "game/tutorial/CDTutorial.h"
#include "game/tutorial/steps/VtTask_TutorialStep_SavePoint.h"
#include "game/tutorial/VtTutorialData.h"
#include "game/tutorial/VtTutorialManager.h"
#include "generated/enums/eActionLog.h"
#include "generated/enums/eVtWindowType.h"
#include "ui/window/VtUIMode.h"

namespace {

// Decides which tutorial starts and where, then hands its steps to a task group. A scene or window
// that opens leads through CheckStartTutorial and StartBase to PlayTutorialTask, while saved
// progress gets there through PlayNextStep. PlayTutorialTask reads PlayTutorialID and
// PlayTutorialStepID, so both must be set before it. The tutorial's id is the step's id rounded
// down to a multiple of 100, and several lookups depend on this numbering.
const std::string RunKey = "Tutorial";

// Returns null for a step of another class. Such a step can still have a SavePointId, so callers
// that need a real save step test both.
const VtTask_TutorialStep_SavePoint* AsSavePoint(const VtTask_TutorialStep& step) {
    return dynamic_cast<const VtTask_TutorialStep_SavePoint*>(&step);
}

}  // namespace

void VtTutorialManager::InitTutorial() {
    const CDUser* me = CDUser::Mine();
    if (!me) return;
    const bool isFromLogin = VtGlobalGameStatusMgr::Get()->IsStartFromLogin;
    // Without IsAutoStart, the tutorial only starts after a login, and only if there is one left
    // to complete.
    if (!IsAutoStart && (me->Tutorial->isCompletedAllTutorial() || !isFromLogin)) return;
    if (SetComplete_MainRoom) me->Tutorial->CompleteMainRoom();
    // The flag keeps a repeated call from starting the coroutine twice.
    if (!std::exchange(InitTutorial_Completed, true)) Start(_StartAtHome());
}

// Starts or continues the main tutorial. If the tutorial can't be played, marks the tutorial as complete.
Routine VtTutorialManager::_StartAtHome() {
    // The scene's tutorial is only checked if there was no saved progress to continue.
    if (!CheckSavedTutorial()) co_await CheckTutorial_OpenScene(Engine::GetScene());
    const CDUser* me = CDUser::Mine();
    // Leaves if a tutorial has started, so the lines below only mark the main tutorial as complete
    // when nothing is being played. The user is fetched again because the wait may have taken some
    // time.
    if (!me || isStarted) co_return;
    IsTutorialReady = true;
    if (me->Tutorial->isTutorialComplete_MainRoom()) co_return;
    // Only the log entry depends on this condition. CompleteMainRoom follows in either case.
    if (!TutorialDict.empty() && !me->Tutorial->CheckTutorialBaseComplete(MainTutorialBaseID))
        LogError("The main tutorial can't be played");
    me->Tutorial->CompleteMainRoom();
}

// Continues the main tutorial from the last save point. Returns false if there is nothing to continue.
bool VtTutorialManager::CheckSavedTutorial() {
    // Needs a user, which InitTutorial has checked. An id of 0 means that nothing was saved.
    const int32_t saved = CDUser::Mine()->Tutorial->Saved_SavePointId;
    if (saved == 0) return false;
    // If a step with the saved point has IgnoreNextSteps, the steps after it are skipped and play
    // continues at the next save point.
    const bool goesFurther = std::ranges::any_of(GetTutorialDataList(), [saved](const Ref<VtTutorialData>& tutorial) {
        return std::ranges::any_of(tutorial->TutorialStepDic, [saved](const auto& entry) {
            return entry.second->SavePointId == saved && entry.second->IgnoreNextSteps;
        });
    });
    const int32_t point = goesFurther ? GetNextSavePoint(saved) : saved;
    const VtTask_TutorialStep* step = FindMainSavePoint(point);
    if (!step) return false;
    IsTutorialReady = true;  // there is a save point, so the main tutorial has already begun
    // The next save point hasn't been reached yet, so its own step is played too. For the saved
    // point itself, play begins after its step.
    if (point != saved) return PlayNextStep(step->TutorialStepId);
    const VtTask_TutorialStep_SavePoint* savePoint = AsSavePoint(*step);
    int32_t next = savePoint && savePoint->Next_StepId > 0 ? savePoint->Next_StepId : step->TutorialStepId + 1;
    // With TutorialId 100 and a save at step 101 without a Next_StepId, next is 102, and 102 - 100
    // is 2, so step 101 is played again.
    if (next - step->TutorialId == 2) --next;  // restart at the first step, not at the second
    return PlayNextStep(next);
}

// Finds the step that has the given save point. Searches only the main tutorials, which come first.
const VtTask_TutorialStep* VtTutorialManager::FindMainSavePoint(int32_t savePointId) const {
    for (const auto& [id, tutorial] : TutorialDict) {
        // Stops at the first tutorial of another base, so a main tutorial placed after it wouldn't
        // be found.
        if (tutorial->baseTutorialID != MainTutorialBaseID) break;
        for (const auto& [stepId, step] : tutorial->TutorialStepDic)
            if (step->SavePointId == savePointId) return step.get();
    }
    return nullptr;
}

// Also selects the tutorial, even if the result is false: step 305 sets PlayTutorialID to 300.
bool VtTutorialManager::CheckPlayNextStepPossible(int32_t stepId) {
    PlayTutorialID = stepId / 100 * 100;
    const Ref<VtTutorialData>* tutorial = TutorialDict.Find(PlayTutorialID);
    return tutorial && (*tutorial)->GetStep(stepId);
}

// Takes the name by value, so that the coroutine owns it while it waits. A scene without a
// condition starts nothing.
Routine VtTutorialManager::CheckTutorial_OpenScene(std::string sceneName) {
    if (sceneName == HomeScene && CDUser::Mine()->Tutorial->isTutorialComplete_MainRoom()) co_return;
    const auto condition = std::ranges::find(TutorialCondition_OpenScene, sceneName, &TutorialOpenCondition::SceneName);
    if (condition != TutorialCondition_OpenScene.end()) co_await CheckStartTutorial(condition->BaseTutorialID);
}

// Starts the tutorial of a window when the window opens. The windows of the request board aren't handled here, because
// they call CheckTutorial_OpenUI themselves.
void VtTutorialManager::OnWindowStateChanged(VtUIWindow&, eVtWindowType type, VtUIWindow::UIState,
                                             VtUIWindow::UIState now) {
    const CDUser* me = CDUser::Mine();
    // A window can report both states while it opens. CheckTutorial_OpenUI drops the second report
    // by comparing lastWindowType.
    if (now != VtUIWindow::UIState::ShowAction && now != VtUIWindow::UIState::Show) return;
    if (!me || Constants::IsStartTutorial || !me->Tutorial->isTutorialComplete_MainRoom()) return;
    if (type == eVtWindowType::Request_main || type == eVtWindowType::Request_Ready) return;
    if (type == eVtWindowType::Dressroom_main && !(ObjectManager::instance && ObjectManager::instance->IsVelmora()))
        return;
    // The same window type serves several kinds of editing, and only writing a new entry has a
    // tutorial.
    if (type == eVtWindowType::Guestbook_user_write) {
        const VtUIWindowGuestBookWrite* window = VtUIMode::WindowGuestBookWrite();
        if (!window || window->EditType() != GuestBookEditType::WRITE) return;
    }
    // The name of the enum value is the key in TutorialCondition_OpenUI, so renaming a value
    // breaks the link to its tutorial.
    if (const char* name = TypeOf<eVtWindowType>().NameOf(int64_t(type))) CheckTutorial_OpenUI(name);
}

void VtTutorialManager::CheckTutorial_OpenUI(const std::string& windowType) {
    const CDUser* me = CDUser::Mine();
    if (!me || me->Tutorial->isCompletedAllTutorial() || lastWindowType == windowType) return;
    // Remembered even if no tutorial starts. Opening A twice in a row checks it once, while A, B,
    // A checks it again.
    lastWindowType = windowType;
    const TutorialOpenCondition* condition = TutorialCondition_OpenUI.Find(windowType);
    const bool isFriendHome = ObjectManager::instance && ObjectManager::instance->isFriendHome();
    // The place has to match: a friend tutorial starts only in a friend's home, and the others
    // only outside one.
    if (condition && condition->isFriendTutorial == isFriendHome) Start(CheckStartTutorial(condition->BaseTutorialID));
}

// A live game starts the tutorial at once. In developer mode the server is asked first, and its
// answer calls StartBase. Otherwise nothing starts.
Routine VtTutorialManager::CheckStartTutorial(int32_t baseId) {
    if (CDUser::Mine()->Tutorial->CheckTutorialBaseComplete(baseId)) co_return;
    if (IsLive())
        StartBase(baseId);
    else if (IsDeveloperMode())
        co_await CheckStartOnDevice(baseId);
    co_await PhysicsStep();
}

void VtTutorialManager::StartBase(int32_t baseId) {
    const TutorialOpenCondition* condition = TutorialConditions.Find(baseId);
    const CDUser* me = CDUser::Mine();
    if (!condition || !me) return;
    PlayTutorialID = condition->StartTutorialId;
    // Steps are numbered from 1 within a tutorial, so a StartTutorialId of 300 begins at step 301.
    PlayTutorialStepID = PlayTutorialID + 1;
    const VtTask_TutorialStep* first = FindStep(PlayTutorialStepID);
    // If the first step of a window's tutorial is a save point that is already complete, only the
    // step of the next save point is played, instead of the whole tutorial.
    if (first && condition->openCondition == TOpenCondition::OPEN_UI && AsSavePoint(*first) &&
        me->Tutorial->CheckSavePointComplete(first->SavePointId))
        return SaveFinishSavePoint(first->SavePointId);
    if (baseId == MainTutorialBaseID) VtPlatformMgr::Write_ActionLog(eActionLog::TutorialStart);
    PlayTutorialTask();
}

void VtTutorialManager::PlayTutorialTask() {
    const CDUser* me = CDUser::Mine();
    // Without tutorial data nothing could ever be completed, so all tutorials are marked as
    // complete.
    if (TutorialDict.empty()) {
        FinishTutorial();
        if (me) me->Tutorial->CompleteAll();
        return;
    }
    std::vector<std::shared_ptr<VtTask_TutorialStep>> steps;
    if (const Ref<VtTutorialData>* tutorial = TutorialDict.Find(PlayTutorialID))
        for (const auto& [id, step] : (*tutorial)->TutorialStepDic)
            if (id >= PlayTutorialStepID) steps.push_back(step);
    // Returns before StartTutorial, so that a tutorial without steps left doesn't change the state
    // or show the mask.
    if (steps.empty()) return;
    StartTutorial();
    if (me && !me->Tutorial->isTutorialComplete_MainRoom()) ShowClickMask();
    PlaySteps(steps);
}

// Begins a group, records it, fills it, and only then plays it. If the group can't begin, neither
// TutorialTaskGroup nor runs changes.
void VtTutorialManager::PlaySteps(const std::vector<std::shared_ptr<VtTask_TutorialStep>>& steps) {
    VtTaskGroup* group = VtTaskGroup::MakeTaskGroup(RunKey, nullptr, true);
    if (!group || !group->Begin(RunKey, nullptr)) return;
    TutorialTaskGroup = group;
    // Drops finished runs before adding the new one, so the list doesn't grow with each tutorial.
    // TutorialTaskGroup holds just the latest run, while this list also keeps older ones that
    // still go on.
    std::erase_if(runs, [](const Ref<VtTaskGroup>& run) { return !IsGoingOn(run.Get()); });
    runs.push_back(group);
    for (const auto& step : steps) group->AddTaskAtLast(step);
    group->Play(RunKey);
}

// Whether the task group still runs tutorial steps. Other tasks may reuse the group later, with another key.
bool VtTutorialManager::IsGoingOn(const VtTaskGroup* run) {
    return run && run->GetBeginKey() == RunKey && run->CurrentState() != VtTaskGroup::eState::None;
}

bool VtTutorialManager::IsRunGoingOn() const {
    return std::ranges::any_of(runs, [](const Ref<VtTaskGroup>& run) { return IsGoingOn(run.Get()); });
}

// Returns false if the step doesn't exist. PlayTutorialStepID then keeps its value, but
// PlayTutorialID has already changed.
bool VtTutorialManager::PlayNextStep(int32_t stepId) {
    if (!CheckPlayNextStepPossible(stepId)) return false;
    PlayTutorialStepID = stepId;
    PlayTutorialTask();
    return true;
}

// Plays a single step, and does nothing if no later save step is found.
void VtTutorialManager::SaveFinishSavePoint(int32_t savePointId) {
    if (const auto step = GetNextSavePointStep(savePointId)) PlaySteps({step});
}

// Looks for the next save step in the same tutorial that contains the given save point. Returns
// shared ownership, because the task group takes the step.
std::shared_ptr<VtTask_TutorialStep> VtTutorialManager::GetNextSavePointStep(int32_t savePointId) const {
    for (const auto& [id, tutorial] : TutorialDict) {
        const auto& steps = tutorial->TutorialStepDic;
        const auto savesAt = [](int32_t point) {
            return [point](const auto& one) { return one.second->SavePointId == point; };
        };
        if (std::ranges::none_of(steps, savesAt(savePointId))) continue;
        const int32_t next = GetNextSavePoint(savePointId);
        for (const auto& [stepId, step] : steps)
            if (step->SavePointId == next && AsSavePoint(*step)) return step;
    }
    return nullptr;
}

// The given step counts too: for 105, the result is the first save step of tutorial 100 whose id
// is 105 or higher.
const VtTask_TutorialStep* VtTutorialManager::FindNextSave(int32_t stepId) const {
    const Ref<VtTutorialData>* tutorial = TutorialDict.Find(stepId / 100 * 100);
    if (!tutorial) return nullptr;
    for (const auto& [id, step] : (*tutorial)->TutorialStepDic)
        if (id >= stepId && AsSavePoint(*step)) return step.get();
    return nullptr;
}

// Returns null if the tutorial or the step is unknown. The tutorial data owns the step, so the
// pointer is only valid as long as that data.
const VtTask_TutorialStep* VtTutorialManager::FindStep(int32_t stepId) const {
    const Ref<VtTutorialData>* tutorial = TutorialDict.Find(stepId / 100 * 100);
    return tutorial ? (*tutorial)->GetStep(stepId).get() : nullptr;
}
