// Owns all task groups, and hosts the routines that run outside any group.
#pragma once

#include "core/state/Singleton.h"
#include "core/tasks/VtTaskGroup.h"

class VtTaskGroupManager : public VtSingleton<VtTaskGroupManager> {
    CLASS_TYPE(VtTaskGroupManager)

public:
    // Adds a group, and makes its node a child of the manager's node. False if the group is already registered.
    bool Register(VtTaskGroup* taskGroup);
    // Removes a group, and destroys it. If both UsePool and the group's UseOnce are true, the group goes to the pool
    // instead. Returns false if the group isn't registered.
    bool Remove(VtTaskGroup* taskGroup);
    // Takes a group from the pool. Null if the pool is empty.
    VtTaskGroup* GetUnUsedTaskGroup();
    // Stops all task groups, and the routines outside any group.
    void StopAllTaskGroup();
    bool ClearAllRoutines();

    static bool UsePool;

private:
    std::map<int32_t, Ref<VtTaskGroup>> TaskGroupDic;
    std::map<int32_t, Ref<VtTaskGroup>> UnUsedTaskGroupDic;
};

// A task class with its name and its title. Only the classes of tutorial steps have titles.
struct VtTaskAssemInfo {
    std::string TaskClassName;
    const Type* TaskType = nullptr;
    std::string TaskTitle;
};

// Registers the title of a class of tutorial steps, for tools that edit tutorials. Use the macro VT_TASK_TITLE.
struct VtTaskTitleAttribute {
    VtTaskTitleAttribute(const Type& type, const char* title);
};

class VtTaskUtils {
public:
    // All task classes by class name. The other two maps have only the classes of tutorial steps, by class name and by
    // title.
    static const std::map<std::string, VtTaskAssemInfo>& AllTaskDic();
    static const std::map<std::string, VtTaskAssemInfo>& TutorialTaskClassNameDic();
    static const std::map<std::string, VtTaskAssemInfo>& TutorialTaskTitleDic();

private:
    struct Tables;
    static const Tables& InitTaskAssemInfo();
};
#define VT_TASK_TITLE(NAME, TITLE) static const VtTaskTitleAttribute NAME##_title(NAME::type, TITLE);
