// The home of all task groups, and the host of routines that run outside any group.
#pragma once

#include "core/Singleton.h"
#include "core/VtTaskGroup.h"

class VtTaskGroupManager : public VtSingleton<VtTaskGroupManager> {
    CLASS_TYPE(VtTaskGroupManager)

public:
    // Takes a group's object under its own. False for one that is registered already.
    bool Register(VtTaskGroup* taskGroup);
    // Lets a group go: it is destroyed, or kept for the next that is used once. False for one that isn't registered.
    bool Remove(VtTaskGroup* taskGroup);
    // A group that waits to be used again, or null.
    VtTaskGroup* GetUnUsedTaskGroup();
    // Ends every run and every routine, and destroys the groups that are used once: before a fatal end.
    void StopAllTaskGroup();
    bool ClearAllRoutines();

    static bool UsePool;

private:
    std::map<int32_t, Ref<VtTaskGroup>> TaskGroupDic;
    std::map<int32_t, Ref<VtTaskGroup>> UnUsedTaskGroupDic;
};

// The classes of tasks by name, for lists of tasks that are kept as data.
struct VtTaskAssemInfo {
    std::string TaskClassName;
    const Type* TaskType = nullptr;
    std::string TaskTitle;
};

class VtTaskUtils {
public:
    // Every task class, and the steps of tutorials by class and by title. A step names its title beside its
    // description: VT_TASK_TITLE(VtTutorial_Wait, "...")
    static const std::map<std::string, VtTaskAssemInfo>& AllTaskDic();
    static const std::map<std::string, VtTaskAssemInfo>& TutorialTaskClassNameDic();
    static const std::map<std::string, VtTaskAssemInfo>& TutorialTaskTitleDic();

    struct Title {
        Title(const Type& type, const char* title);
    };

private:
    struct Tables;
    static const Tables& InitTaskAssemInfo();
};
#define VT_TASK_TITLE(NAME, TITLE) static const VtTaskUtils::Title NAME##_title(NAME::type, TITLE);
