/*
 * Keeps the task groups by node id and builds lookup tables of the task classes. A group enters
 * through Register and leaves through Remove, which destroys it or puts it in the pool from which
 * GetUnUsedTaskGroup takes it. The tables combine the type registry with the titles that
 * VtTaskTitleAttribute collects.
 */
#include "core/tasks/VtTaskGroupManager.h"

DESCRIBE_EMPTY(VtTaskGroupManager, Component)

bool VtTaskGroupManager::UsePool = false;

bool VtTaskGroupManager::Register(VtTaskGroup* taskGroup) {
    if (!taskGroup) return false;
    Ref<VtTaskGroup>& entry = TaskGroupDic[taskGroup->GetNode().GetId()];
    // An entry whose group is gone counts as free and is filled again.
    if (entry) return false;
    entry = taskGroup;
    taskGroup->GetNode().SetParent(&GetNode());
    return true;
}

bool VtTaskGroupManager::Remove(VtTaskGroup* taskGroup) {
    if (!taskGroup) return false;
    auto entry = TaskGroupDic.find(taskGroup->GetNode().GetId());
    // An entry whose group is gone may be erased, but one that holds a different group is left
    // alone.
    if (entry == TaskGroupDic.end() || (entry->second && !(entry->second == taskGroup))) return false;
    TaskGroupDic.erase(entry);
    if (taskGroup->UseOnce && UsePool) {
        taskGroup->Clear();
        UnUsedTaskGroupDic[taskGroup->GetNode().GetId()] = taskGroup;
    } else {
        taskGroup->GetNode().Destroy();
    }
    return true;
}

VtTaskGroup* VtTaskGroupManager::GetUnUsedTaskGroup() {
    VtTaskGroup* found = nullptr;
    // Pooled groups may have been destroyed meanwhile, so the loop drops empty references until it
    // finds a live group.
    while (!found && !UnUsedTaskGroupDic.empty()) {
        found = UnUsedTaskGroupDic.begin()->second.Get();
        UnUsedTaskGroupDic.erase(UnUsedTaskGroupDic.begin());
    }
    return found;
}

void VtTaskGroupManager::StopAllTaskGroup() {
    // Loops over a copy, because Remove erases from TaskGroupDic.
    for (auto& [id, group] : std::map(TaskGroupDic)) {
        if (!group) continue;
        group->Clear();
        // A one-time group is normally removed at the end of its run, which Clear has just cut
        // off.
        if (group->UseOnce) Remove(group.Get());
    }
    StopAll();
}

bool VtTaskGroupManager::ClearAllRoutines() {
    StopAll();
    return true;
}

namespace {
std::vector<std::pair<const Type*, const char*>>& Titles() {
    // Created on first use, so static title objects in other source files can register in whatever
    // order they are initialized.
    static std::vector<std::pair<const Type*, const char*>> titles;
    return titles;
}
}  // namespace

VtTaskTitleAttribute::VtTaskTitleAttribute(const Type& type, const char* title) { Titles().emplace_back(&type, title); }

struct VtTaskUtils::Tables {
    std::map<std::string, VtTaskAssemInfo> mAllTaskTypeDic, mTutorialTaskClassNameDic, mTutorialTaskTitleDic;
};

const VtTaskUtils::Tables& VtTaskUtils::InitTaskAssemInfo() {
    // Built once, on the first call. Titles registered after that don't appear in the tables.
    static const Tables tables = [] {
        Tables made;
        const Type* step = Type::ByName("VtTask_TutorialStep");
        for (const Type* type : Type::AllOf(VtTask_Base::type)) {
            VtTaskAssemInfo info{type->name, type, ""};
            if (step && type != step && type->Is(*step)) {
                // Walks from the class up through its bases, so its own title wins over an
                // inherited one.
                for (const Type* at = type; at && info.TaskTitle.empty(); at = at->base)
                    for (auto& [titled, title] : Titles())
                        if (titled == at) info.TaskTitle = title;
                if (info.TaskTitle.empty()) {
                    LogError("Need VtTaskTitle Attribute!!! [ " + info.TaskClassName + " ]");
                } else {
                    made.mTutorialTaskClassNameDic[info.TaskClassName] = info;
                    // If two classes have the same title, the later one replaces the earlier one
                    // here.
                    made.mTutorialTaskTitleDic[info.TaskTitle] = info;
                }
            }
            made.mAllTaskTypeDic[info.TaskClassName] = info;
        }
        return made;
    }();
    return tables;
}

const std::map<std::string, VtTaskAssemInfo>& VtTaskUtils::AllTaskDic() { return InitTaskAssemInfo().mAllTaskTypeDic; }
const std::map<std::string, VtTaskAssemInfo>& VtTaskUtils::TutorialTaskClassNameDic() {
    return InitTaskAssemInfo().mTutorialTaskClassNameDic;
}
const std::map<std::string, VtTaskAssemInfo>& VtTaskUtils::TutorialTaskTitleDic() {
    return InitTaskAssemInfo().mTutorialTaskTitleDic;
}
