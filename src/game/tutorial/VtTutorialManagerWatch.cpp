// Restarts a tutorial that waits for something that can't happen any more, such as a tap in a window that was closed.
#include "core/tasks/VtTaskGroup.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Engine.h"
#include "engine/ui/Touch.h"
#include "game/edit/VtUIRoomEditHandler.h"
#include "game/farm/VtLocalFarming.h"
#include "game/farm/VtUIWindowMenuGatherTool.h"
#include "game/field/objects/ObjectManager.h"
#include "game/field/objects/VtPlacementObject.h"
#include "game/tutorial/steps/VtTask_TutorialStep.h"
#include "game/tutorial/VtTutorialManager.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/eVtUIMode.h"
#include "net/VtNetwork.h"
#include "ui/common/VtUIGlobalCommon.h"
#include "ui/layout/VtUIIndicator.h"
#include "ui/widgets/VtTutorialState.h"
#include "ui/window/VtUIMode.h"

namespace {

constexpr float LongestSecondsWithoutGuide = 8;
// The player is considered stuck in a step after more than MostTouches touches and more than LongestTry seconds.
constexpr int MostTouches = 30;
constexpr float LongestTry = 60;

// If there is a ripe plot, shows the sickle over it again. The sickle disappears when the player lets go of it.
void BringBackSickle() {
    VtUIWindowMenuGatherTool* sickle = VtUIMode::WindowMenuGatherTool();
    VtPlacementObject* ripe = VtLocalFarming::FindRipe();
    if (sickle && !sickle->IsShowWindow() && ripe) sickle->ShowFarmGatherTool(*ripe);
}

}  // namespace

bool VtTutorialManager::IsGameBusy() {
    VtUIGlobalCommon* common = VtUIGlobalCommon::IsInstancing() ? VtUIGlobalCommon::Get() : nullptr;
    return VtNetwork::IsRequesting() || !common || !common->GetMsgBox().empty() || common->IsShowPacketWaitWindow();
}

bool VtTutorialManager::IsGuideShown() {
    // If the player has to move an object, the guide only helps while the player holds this object.
    const VtPlacementObject* held = ObjectManager::instance ? ObjectManager::instance->attachObject() : nullptr;
    const bool isTargetHeld = held && held->dbcItemData() && held->dbcItemData()->ItemId == TargetItemId;
    if (CurrentCompleteType == TCompleteType::MOVE_OBJECT && !isTargetHeld) return false;
    const auto isActive = [](const auto& arrow) { return arrow.second && arrow.second->IsActiveInScene(); };
    return (mDragIndicator && mDragIndicator->IsActive()) || std::ranges::any_of(ArrowObjectList, isActive) ||
           std::ranges::any_of(Engine::FindAll<VtUIIndicator>(), &VtUIIndicator::IsTargetActive);
}

void VtTutorialManager::WatchGuide() {
    const VtTask_Base* step = TutorialTaskGroup ? TutorialTaskGroup->GetCurrentTask() : nullptr;
    if (std::exchange(watchedStep, step) != step) {
        secondsWithoutGuide = secondsOfStep = 0;
        touchesOfStep = 0;
    }
    // No guide is needed if the step doesn't wait for an action, if the game is busy, or if all buttons can be clicked.
    if (CurrentCompleteType == TCompleteType::None || IsGameBusy() || !VtTutorialState::IsStopClick) {
        secondsWithoutGuide = 0;
        return;
    }
    secondsOfStep += Clock::FrameTime();
    for (const std::shared_ptr<TouchPoint>& touch : Touch::GetAll())
        touchesOfStep += touch->phase == TouchPoint::Phase::Began;
    if (touchesOfStep > MostTouches && secondsOfStep > LongestTry) return LeadBack();
    const float before = std::exchange(secondsWithoutGuide, secondsWithoutGuide + Clock::FrameTime());
    if (int(before) == int(secondsWithoutGuide)) return;  // the rest runs once a second
    if (CurrentCompleteType == TCompleteType::HARVEST) BringBackSickle();
    if (IsGuideShown())
        secondsWithoutGuide = 0;
    else if (secondsWithoutGuide >= LongestSecondsWithoutGuide)
        LeadBack();
}

// Helps a player who is stuck in a tutorial. A main tutorial restarts. If the player gets stuck in the same tutorial
// again, the tutorial continues at the next save point. A window's tutorial ends, and can start again later.
void VtTutorialManager::LeadBack() {
    const auto* step =
        dynamic_cast<const VtTask_TutorialStep*>(TutorialTaskGroup ? TutorialTaskGroup->GetCurrentTask() : nullptr);
    if (!step) return FinishTutorial();
    const int32_t tutorialId = step->TutorialId, stepId = step->TutorialStepId;
    const bool isMain = step->TutorialBaseId == MainTutorialBaseID;
    StopRuns();
    VtLocalFarming::Uproot();
    if (!isMain) return FinishTutorial();
    ResetProgress();
    if (VtUtil::IsExistModeNow({eVtUIMode::RoomEdit})) VtUIRoomEditHandler::EditModeCancel();
    VtUIMode::Begin(VtUIMode::Default(), VtUIMode::useWindowTask);
    VtUtil::CloseAllBut(VtUIMode::Default());
    const VtTask_TutorialStep* save =
        std::exchange(ledBackTo, tutorialId) == tutorialId ? FindNextSave(stepId) : nullptr;
    if (!PlayNextStep(save ? save->TutorialStepId : tutorialId + 1)) FinishTutorial();
}
