/*
 * Runs queued tasks from a single coroutine and divides a progress range among them. Begin empties
 * the group and sets the key, the add functions fill AddTaskList, and Play with the same key
 * starts _PlayTaskGroup. That loop takes the front task, runs it, records its CompleteFlag, and
 * then gives progress ranges to tasks that were added meanwhile. CurrentTaskInfo stays set until
 * the next task replaces it or the run ends, and AddTaskAtNext uses its depth to find the place
 * for new tasks.
 */
#include "core/tasks/VtTaskGroup.h"

#include "core/diagnostics/VtDebug.h"
#include "core/files/VtUtilPath.h"
#include "core/tasks/VtTaskGroupManager.h"
#include "engine/base/XmlRecord.h"
#include "engine/device/Files.h"
#include "engine/scene/Clock.h"

DESCRIBE_EMPTY(VtTaskGroup, Component)
ENUM_VALUES(eTaskCheckFlag, {"Or", 0}, {"And", 1})

namespace {
struct VtTaskDebugXml {
    List<std::string> logStrings;
    RECORD_TYPE(VtTaskDebugXml)
};
}  // namespace
DESCRIBE(VtTaskDebugXml, void, FIELD(logStrings))

template <class... Values>
void VtTaskGroup::TaskLog(std::string_view msg, const Values&... args) {
    // CurrentTaskLogList is null until the first Begin and after Clear, so nothing is logged then.
    if (CurrentTaskLogList && VtDebug::IsDraw(eVtDebug::Task))
        CurrentTaskLogList->push_back("TaskGroup[" + GetNode().name + "]" + Format(msg, args...));
}

VtTaskGroup* VtTaskGroup::MakeTaskGroup(const std::string& name, VtProgress print, bool useOnce) {
    VtTaskGroupManager* manager = VtTaskGroupManager::Get();
    if (!manager) return nullptr;
    // Only one-time groups come from the pool. A reused group still has its old node name, so an
    // empty name leaves that in place.
    VtTaskGroup* group = useOnce ? manager->GetUnUsedTaskGroup() : nullptr;
    if (!group) group = &Node::Create("VtTaskGroup").Add<VtTaskGroup>();
    if (!name.empty()) group->GetNode().name = name;
    group->ProgressPrint = std::move(print);
    group->UseOnce = useOnce;
    manager->Register(group);
    return group;
}

// Stops the routines before their tasks leave the list. The flags go too, so IsCheckFlag sees only
// the tasks of one run.
void VtTaskGroup::Forget() {
    StopAll();
    AddTaskList.clear();
    CompleteFlagDic.clear();
    CurrentTaskInfo = {};
}

bool VtTaskGroup::Begin(const std::string& beginKey, VtProgress print) {
    if (beginKey.empty())
        VtDebug::Crash_Critical_Exception("VtTaskGroup.Begin < name = {0}, beginKey is null or empty. >",
                                          GetNode().name);
    if (m_CurrentState == eState::Doing) return false;
    Forget();
    BeginKey = beginKey;
    ProgressPrint = std::move(print);
    m_CurrentState = eState::Begin;
    // Points into TaskLogDic, so Clear must reset the pointer when it empties the dictionary. A
    // new run replaces the log of an earlier run with the same key.
    CurrentTaskLogList = &(TaskLogDic[beginKey] = List<std::string>::Empty());
    TaskLog("VtTaskGroup.Begin < name = {0}, beginKey = {1} >", GetNode().name, beginKey);
    return true;
}

bool VtTaskGroup::Play(const std::string& beginKey) {
    if (beginKey.empty())
        VtDebug::Crash_Critical_Exception("VtTaskGroup.Play < name = {0}, beginKey is null or empty. >",
                                          GetNode().name);
    // The end of a run clears BeginKey, so a second Play needs a new Begin.
    if (beginKey != BeginKey || m_CurrentState == eState::Doing) return false;
    TaskLog("PlayTask [ TaskCount = {0} ]", int(AddTaskList.size()));
    StopAll();
    Start(_PlayTaskGroup());
    return true;
}

bool VtTaskGroup::Clear() {
    Forget();
    TaskLogDic.clear();
    CurrentTaskLogList = nullptr;
    BeginKey.clear();
    ProgressPrint = nullptr;
    return std::exchange(m_CurrentState, eState::None) != eState::None;
}

bool VtTaskGroup::Accept(const VtTaskPtr& task) {
    // A group that has not begun accepts tasks too, but Play refuses to run them and the next
    // Begin removes them.
    if (!task || m_CurrentState == eState::Finish) return false;
    task->SetOwnerGroup(this);
    return true;
}

bool VtTaskGroup::AddTaskAtNext(VtTaskPtr task) {
    if (!Accept(task)) return false;
    TaskLog("AddTaskAtNext [ CurrentTask => {0}, NewTask => {1} ]",
            GetCurrentTask() ? GetCurrentTask()->DebugString() : "", task->DebugString());
    // Before the run there is no current task to follow, so tasks line up in the order of the
    // calls.
    if (!CurrentTaskInfo.mTask) {
        AddTaskList.push_back({std::move(task), nullptr, nullptr, 0});
        return true;
    }
    // The new task goes behind deeper tasks and before the first one at the current depth or less.
    // Say A (depth 0) runs and B (0) is queued. A adds x and y, which gives x(1), y(1), B(0). Then
    // x runs and adds z with depth 2, which gives z(2), y(1), B(0).
    int depth = CurrentTaskInfo.mAddDepth;
    auto place = std::find_if(AddTaskList.begin(), AddTaskList.end(),
                              [depth](const VtTaskInfo& info) { return info.mAddDepth <= depth; });
    AddTaskList.insert(place, {std::move(task), nullptr, nullptr, depth + 1});
    return true;
}

bool VtTaskGroup::AddTaskAtFirst(VtTaskPtr task) {
    if (!Accept(task)) return false;
    TaskLog("AddTaskAtFirst [ CurrentTask => {0}, NewTask => {1} ]",
            GetCurrentTask() ? GetCurrentTask()->DebugString() : "", task->DebugString());
    // With depth 0, this task comes first only for now: a later AddTaskAtNext during the current
    // task goes before it.
    AddTaskList.push_front({std::move(task), nullptr, nullptr, 0});
    return true;
}

bool VtTaskGroup::AddTaskAtLast(VtTaskPtr task) {
    if (!Accept(task)) return false;
    TaskLog("AddTaskAtLast [ NewTask => {0} ]", task->DebugString());
    AddTaskList.push_back({std::move(task), nullptr, nullptr, 0});
    return true;
}

bool VtTaskGroup::InsertTaskAtNext(const VtTaskPtr& targetTask, VtTaskPtr task) {
    if (!Accept(task)) return false;
    auto place = AddTaskList.begin();
    // The current task is no longer in the list, so its successor goes to the front. A null target
    // must not match an empty CurrentTaskInfo; the search finds no null task either, so the call
    // returns false.
    if (targetTask != CurrentTaskInfo.mTask || !targetTask) {
        place = std::find_if(AddTaskList.begin(), AddTaskList.end(),
                             [&](const VtTaskInfo& info) { return info.mTask == targetTask; });
        if (place == AddTaskList.end()) return false;
        TaskLog("InsertTaskAtNext [ TargetTask => {0}, NewTask => {1} ]", targetTask->DebugString(),
                task->DebugString());
        ++place;
    }
    // Depth 0 lets a later AddTaskAtNext stop in front of this task, even when the target has a
    // greater depth.
    AddTaskList.insert(place, {std::move(task), nullptr, nullptr, 0});
    return true;
}

void VtTaskGroup::ApplyProgressPrint(VtProgress print) {
    if (ProgressPrint) return;
    TaskLog("ApplyProgressPrint");
    ProgressPrint = std::move(print);
    std::vector<VtTaskInfo*> all;
    for (VtTaskInfo& info : AddTaskList) all.push_back(&info);
    // The current task isn't in the list, so it gets no range and the queued tasks share the whole
    // bar.
    SettingProgressPrint(ProgressPrint, all);
}

bool VtTaskGroup::IsHaveSameRequestName(std::string_view name) const {
    auto isSame = [name](const VtTaskInfo& info) { return info.mTask && info.mTask->RequestString() == name; };
    return isSame(CurrentTaskInfo) || std::any_of(AddTaskList.begin(), AddTaskList.end(), isSame);
}

bool VtTaskGroup::IsCheckFlag(eTaskCheckFlag calculateKind, const List<std::string>& flagList) const {
    auto isDone = [this](const std::string& flag) { return CompleteFlagDic.contains(flag); };
    // With an empty flagList, And gives true and Or gives false.
    return calculateKind == eTaskCheckFlag::And ? std::all_of(flagList.begin(), flagList.end(), isDone)
                                                : std::any_of(flagList.begin(), flagList.end(), isDone);
}

void VtTaskGroup::OnFrame() {
    // The local copy keeps the task alive during the call, even if CurrentTaskInfo changes.
    if (VtTaskPtr task = CurrentTaskInfo.mTask) task->ProgressUpdate();
}

// Divides the progress bar among the tasks, in proportion to their TotalTaskAmount.
void VtTaskGroup::SettingProgressPrint(const VtProgress& print, const std::vector<VtTaskInfo*>& taskInfoList) {
    if (!print || taskInfoList.empty()) return;
    TaskLog("SettingProgressPrint [ CurrentTask = {0}, taskInfoList.Count = {1}, Min = {2}, Max = {3} ]",
            GetCurrentTask() ? GetCurrentTask()->DebugString() : "null", int(taskInfoList.size()), print->Min(),
            print->Max());
    float total = 0, before = 0;
    for (VtTaskInfo* info : taskInfoList) total += float(info->mTask->TotalTaskAmount());
    for (VtTaskInfo* info : taskInfoList) {
        float own = float(info->mTask->MyTaskAmount()), children = float(info->mTask->ChildTaskAmount()),
              all = own + children;
        // Take a task with amounts 100 and 0, then one with 100 and 300, and a total of 500. They
        // get Split(0, 100, 500) and Split(100, 500, 500). The second range is split again: 0 to
        // 100 of 400 for the task itself, and 100 to 400 for the tasks it adds.
        VtProgress range = print->Split(before, before + all, total);
        before += all;
        // Without a child amount, the task gets the whole range and the tasks it adds get none
        // from it.
        bool hasChildren = range && children >= 1;
        info->mPrint = hasChildren ? range->Split(0, own, all) : range;
        info->mChildPrint = hasChildren ? range->Split(own, all, all) : nullptr;
    }
}

Routine VtTaskGroup::_PlayTaskGroup() {
    TaskLog("_PlayTaskGroup()");
    double runStart = Clock::RealTime();
    float taskAddSeconds = 0;
    m_CurrentState = eState::Doing;
    CurrentTaskInfo = {};
    if (ProgressPrint) {
        ProgressPrint->Output(0);
        std::vector<VtTaskInfo*> all;
        for (VtTaskInfo& info : AddTaskList) all.push_back(&info);
        SettingProgressPrint(ProgressPrint, all);
    }
    while (!AddTaskList.empty()) {
        // The task leaves the list before it runs, so AddTaskList holds only what comes after it.
        VtTaskInfo info = std::move(AddTaskList.front());
        AddTaskList.pop_front();
        CurrentTaskInfo = info;
        double taskStart = Clock::RealTime();
        info.mTask->DoTaskBefore();
        if (info.mPrint) {
            info.mPrint->Output(0);
            TaskLog("## Start DoTask [ {0} ][ Progress = {1}~{2} ]", info.mTask->DebugString(), info.mPrint->Min(),
                    info.mPrint->Max());
        } else {
            TaskLog("## Start DoTask [ {0} ]", info.mTask->DebugString());
        }
        // Read before the task starts, so a change during its run has no effect. When false, the
        // flag is set and DoTaskAfter is called while the task's routine may still be running.
        bool waits = info.mTask->IsWaitComplete;
        RoutineHandle running = Start(VtTask_Base::Run(info.mTask, info.mPrint));
        if (waits) co_await running;

        if (info.mPrint) info.mPrint->Output(1);
        if (!info.mTask->CompleteFlag.empty()) CompleteFlagDic.insert(info.mTask->CompleteFlag);
        info.mTask->DoTaskAfter();
        float seconds = float(Clock::RealTime() - taskStart);
        if (info.mPrint) {
            taskAddSeconds += seconds;
            TaskLog("## End DoTask [ {0} ][ Seconds = {1}][ Progress = {2}][ ProgressPerSecond = {3}]",
                    info.mTask->DebugString(), seconds, info.mPrint->Max(),
                    (info.mPrint->Max() - info.mPrint->Min()) / std::max(seconds, 1e-6f) * 1000);
        } else {
            TaskLog("## End DoTask [ {0} ][ Seconds = {1}]", info.mTask->DebugString(), seconds);
        }
        // The task remains the current one during this frame, so AddTaskAtNext still places tasks
        // behind it and its request name still counts as taken.
        co_await NextFrame();
        std::vector<VtTaskInfo*> added;
        // A queued task without a range was added after the last division. If the child range is
        // null, it stays without one and is considered again after the next task.
        for (VtTaskInfo& queued : AddTaskList)
            if (!queued.mPrint) added.push_back(&queued);
        SettingProgressPrint(info.mChildPrint, added);
    }
    if (ProgressPrint) ProgressPrint->Output(1);
    m_CurrentState = eState::Finish;
    TaskLog("CurrentState = Finish [ Seconds = {0}, taskAddSeconds = {1} ]", float(Clock::RealTime() - runStart),
            taskAddSeconds);
    BeginKey.clear();
    AddTaskList.clear();
    CurrentTaskInfo = {};
    m_CurrentState = eState::None;
    TaskLog("CurrentState = None");
    // This must come last, because Remove either destroys the group's node or clears the group for
    // the pool.
    if (VtTaskGroupManager* manager = UseOnce ? VtTaskGroupManager::Get() : nullptr) manager->Remove(this);
}

void VtTaskGroup::SaveDebugXml(const std::string& beginKey, const List<std::string>& logs) {
    VtTaskDebugXml record{logs};
    Files::Write(VtUtil::pathForDocumentsFile("TaskGroup_" + beginKey + ".xml"), ToXml(record));
}
