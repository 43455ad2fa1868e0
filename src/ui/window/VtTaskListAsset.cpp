/*
 * Describes the stored fields of a task list; TaskList isn't among them.
 */
#include "ui/window/VtTaskListAsset.h"

DESCRIBE(VtTaskSaveData, void, FIELD(TaskClassName), FIELD(TaskJsonData))
DESCRIBE(VtTaskListAsset, Asset, FIELD(TaskListName), FIELD(TaskSaveDatas), FIELD(WaitTime), FIELD(WindowShow))
