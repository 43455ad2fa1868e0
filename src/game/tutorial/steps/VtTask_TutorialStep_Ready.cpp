/*
 * Sets IsTutorialReady on the tutorial manager, if there is one, and waits for the end of the
 * frame in either case.
 */
#include "game/tutorial/steps/VtTask_TutorialStep_Ready.h"

#include "core/tasks/VtTaskGroupManager.h"
#include "game/tutorial/VtTutorialManager.h"

DESCRIBE_EMPTY(VtTask_TutorialStep_Ready, VtTask_TutorialStep)
VT_TASK_TITLE(VtTask_TutorialStep_Ready, "Ready To Start")

Routine VtTask_TutorialStep_Ready::_DoTask(VtProgress) {
    if (VtTutorialManager* tutorials = VtTutorialManager::GET()) tutorials->IsTutorialReady = true;
    co_await EndOfFrame();
}
