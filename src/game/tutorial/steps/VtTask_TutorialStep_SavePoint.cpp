#include "game/tutorial/steps/VtTask_TutorialStep_SavePoint.h"

#include "core/tasks/VtTaskGroupManager.h"
#include "game/NotBuilt.h"

DESCRIBE(VtTask_TutorialStep_SavePoint, VtTask_TutorialStep, FIELD(isTutorialFinish), FIELD(Next_StepId))
VT_TASK_TITLE(VtTask_TutorialStep_SavePoint, "Save Point")

Routine VtTask_TutorialStep_SavePoint::_DoTask(VtProgress) {
    NotBuilt();
    co_return;
}
