// A named list of tasks, as stored by the tool that edits such lists. The game itself loads no such lists.
#pragma once

#include "core/tasks/VtTaskStock.h"
#include "engine/scene/Asset.h"
#include "ui/window/VtTask_Windows.h"

// A stored task: the name of its class (see VtTaskUtils) and its fields as JSON.
struct VtTaskSaveData {
    std::string TaskClassName;
    std::string TaskJsonData;
    RECORD_TYPE(VtTaskSaveData)
};

class VtTaskListAsset final : public Asset {
    CLASS_TYPE(VtTaskListAsset)

public:
    std::string TaskListName;
    List<VtTaskSaveData> TaskSaveDatas = List<VtTaskSaveData>::Empty();
    VtTask_WaitTime WaitTime;
    VtTask_WindowShow WindowShow;
    std::vector<VtTaskPtr> TaskList;
};
