// Owns all task groups, and hosts the routines that run outside any group.
#pragma once

#include "core/state/Singleton.h"
#include "core/tasks/VtTaskGroup.h"

class VtTaskGroupManager : public VtSingleton<VtTaskGroupManager> {
    CLASS_TYPE(VtTaskGroupManager)

public:
    // Makes the group's node a child of the manager's. False if it is already registered.
    bool Register(VtTaskGroup* taskGroup);
    // Unregisters a group and destroys it; with UsePool, a group that has UseOnce set goes to the pool instead. False
    // if the group isn't registered.
    bool Remove(VtTaskGroup* taskGroup);
    // Takes a group from the pool. Null if the pool is empty.
    VtTaskGroup* GetUnUsedTaskGroup();
    // Stops every run and routine and destroys the single-use groups. Called before a fatal exit.
    void StopAllTaskGroup();
    bool ClearAllRoutines();

    static bool UsePool;

private:
    std::map<int32_t, Ref<VtTaskGroup>> TaskGroupDic;
    std::map<int32_t, Ref<VtTaskGroup>> UnUsedTaskGroupDic;
};

// A task class and its names. A stored tutorial names the class of each of its steps.
struct VtTaskAssemInfo {
    std::string TaskClassName;
    const Type* TaskType = nullptr;
    std::string TaskTitle;
};

// The title of a tutorial's step in the tool that makes lists of tasks.
struct VtTaskTitleAttribute {
    VtTaskTitleAttribute(const Type& type, const char* title);
};

class VtTaskUtils {
public:
    // Every task class by its name, and the steps of tutorials by class name and by title. A step gets its title from a
    // line below its DESCRIBE: VT_TASK_TITLE(VtTutorial_Wait, "...")
    static const std::map<std::string, VtTaskAssemInfo>& AllTaskDic();
    static const std::map<std::string, VtTaskAssemInfo>& TutorialTaskClassNameDic();
    static const std::map<std::string, VtTaskAssemInfo>& TutorialTaskTitleDic();

private:
    struct Tables;
    static const Tables& InitTaskAssemInfo();
};
#define VT_TASK_TITLE(NAME, TITLE) static const VtTaskTitleAttribute NAME##_title(NAME::type, TITLE);
