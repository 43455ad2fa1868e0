/*
 * Saves the progress unless NeedSave is off or the player's tutorial already counts SavePointId as
 * complete. A live game first ends the tutorial if isTutorialFinish is set, then waits for the
 * save. Developer mode only starts the save and goes on after one frame. The next step starts
 * last, whether or not anything was saved.
 */
#include "game/tutorial/steps/VtTask_TutorialStep_SavePoint.h"

#include "core/tasks/VtTask.h"
#include "core/tasks/VtTaskGroupManager.h"
#include "game/player/CDUser.h"
#include "game/server/IsLive.h"
#include "game/tutorial/CDTutorial.h"
#include "game/tutorial/VtTutorialManager.h"

DESCRIBE(VtTask_TutorialStep_SavePoint, VtTask_TutorialStep, FIELD(isTutorialFinish), FIELD(Next_StepId))
VT_TASK_TITLE(VtTask_TutorialStep_SavePoint, "Save Point")

Routine VtTask_TutorialStep_SavePoint::_DoTask(VtProgress) {
    const Ref<VtTutorialManager> manager = VtTutorialManager::GET();
    const CDUser* me = CDUser::Mine();
    if (!manager || !me) co_return;
    if (NeedSave && !me->Tutorial->CheckSavePointComplete(SavePointId)) {
        if (IsLive()) {
            if (isTutorialFinish) Finish(*manager);
            co_await RequestSave(true);
        } else if (IsDeveloperMode()) {
            VtTask::Request(manager->SaveTutorial(TutorialBaseId, SavePointId, isTutorialFinish), false);
            co_await NextFrame();
        }
        EndSkipping();
    }
    // The waits above let other code run, so the manager is checked again. A Next_StepId of 0
    // starts nothing.
    if (manager && Next_StepId > 0) manager->PlayNextStep(Next_StepId);
    co_await PhysicsStep();
}

// Ends the tutorial and frees the player's input. This runs before the save, and doesn't depend on its result.
void VtTask_TutorialStep_SavePoint::Finish(VtTutorialManager& manager) const {
    manager.FinishTutorial();
    CDUser::Mine()->Tutorial->AddTutorialBaseComplete(TutorialBaseId);
    manager.CheckMainRoomComplete(TutorialBaseId);
}
