/*
 * Puts server requests and other tasks into one lasting task group. The queue functions reach it
 * through Get, which makes the group once a manager exists. On an idle queue, a request or a
 * single added task begins and plays a run at once; on a busy one, it joins the run. Request also
 * drops repeated names. Two counters follow QueuedRequest objects from construction through
 * DoTaskBefore to DoTaskAfter, for IsRequestWaitingForAnother.
 */
#include "core/tasks/VtTask.h"

#include "core/diagnostics/VtDebug.h"
#include "core/tasks/VtTaskGroupManager.h"
#include "core/tasks/WaitingRequests.h"
#include "engine/scene/RunningFor.h"

namespace {
const std::string strRequestBeginKey = "Request";
const std::string mainName = "Global.MainTaskGroup", onceKey = "Global.MainTaskGroup.Once";

// Raises a count for as long as the object exists. It can't be copied, because a copy wouldn't
// raise the count, but its destructor would lower it.
struct Counted {
    explicit Counted(int& count) : count(count) { ++count; }
    ~Counted() { --count; }
    Counted(const Counted&) = delete;
    int& count;
};
int waitingRequests = 0, runningRequests = 0;

// A server request in the queue. It keeps the counts of waiting and running requests up to date.
class QueuedRequest final : public VtTask_Enumerator {
public:
    QueuedRequest(Routine routine, bool mayRepeat, std::string_view addName, int amount, int childAmount)
        : VtTask_Enumerator(std::move(routine), addName, amount, childAmount) {
        // Only a request that may not repeat and has no addName counts as waiting. It counts from
        // construction, so even a dropped request counts until it is destroyed.
        if (!mayRepeat && addName.empty()) waits.emplace(waitingRequests);
    }
    void DoTaskBefore() override {
        // The waiting count drops before the running count rises, so one request is never in both.
        waits.reset();
        runs.emplace(runningRequests);
        VtTask_Enumerator::DoTaskBefore();
    }
    void DoTaskAfter() override {
        runs.reset();
        VtTask_Enumerator::DoTaskAfter();
    }

private:
    // Destroying the task releases whichever count it still holds, so a run that stops before
    // DoTaskAfter leaves no count behind once its task is gone.
    std::optional<Counted> waits, runs;
};

}  // namespace

bool IsRequestWaitingForAnother() { return waitingRequests > 0 && runningRequests > 0; }

VtTask& VtTask::Get() {
    static VtTask task;
    task.InitTask();
    return task;
}

// Makes the queue, once for each manager. The queue outlives scenes.
void VtTask::InitTask() {
    VtTaskGroupManager* manager = VtTaskGroupManager::Get();
    // Get calls this each time, so a known manager must return early. A group destroyed under the
    // same manager is not replaced here, but in BeginTaskGroup.
    if (!manager || home == manager) return;
    home = manager;
    TaskGroup = VtTaskGroup::MakeTaskGroup(mainName, nullptr, false);
}

bool VtTask::CanAddTask() {
    VtTaskGroup* group = Get().RequestTaskGroup();
    return group && group->CanAddTask();
}

bool VtTask::BeginTaskGroup(const std::string& beginKey, VtProgress print) {
    VtTask& task = Get();
    if (!task.TaskGroup) task.TaskGroup = VtTaskGroup::MakeTaskGroup(mainName, print, false);
    return task.TaskGroup && task.TaskGroup->Begin(beginKey, std::move(print));
}

bool VtTask::PlayTaskGroup(const std::string& beginKey) {
    if (VtTaskGroup* group = Get().RequestTaskGroup()) return group->Play(beginKey);
    VtDebug::Crash_Critical_Exception("Global.PlayTaskGroup < TaskGroup is null !!!>");
    return false;
}

void VtTask::ApplyProgressPrint(VtProgress print) {
    if (VtTaskGroup* group = Get().RequestTaskGroup()) group->ApplyProgressPrint(std::move(print));
}

// Passes the task to a busy queue with add, or starts a run for it on an idle queue. Without a
// queue, the task runs in a one-time group if there is a manager, and the result is still false.
bool VtTask::AddOrStart(VtTaskPtr task, Add add, Add addWhenIdle, const char* onceName) {
    VtTaskGroup* group = Get().RequestTaskGroup();
    if (!group) {
        if (VtTaskGroup* once = VtTaskGroup::MakeTaskGroup(onceName, nullptr, true)) {
            once->Begin(onceName, nullptr);
            once->AddTaskAtNext(std::move(task));
            once->Play(onceName);
        }
        return false;
    }
    if (group->CanAddTask()) return (group->*add)(std::move(task));
    // Begin empties the list, so the task will be alone in it and its position doesn't matter.
    if (!group->Begin(onceKey, nullptr)) return false;
    (group->*addWhenIdle)(std::move(task));
    group->Play(onceKey);
    return true;
}

bool VtTask::AddTaskAtNext(VtTaskPtr task) {
    return AddOrStart(std::move(task), &VtTaskGroup::AddTaskAtNext, &VtTaskGroup::AddTaskAtNext,
                      "Global.AddTaskAtNext Once");
}

bool VtTask::AddTaskAtLast(VtTaskPtr task) {
    return AddOrStart(std::move(task), &VtTaskGroup::AddTaskAtLast, &VtTaskGroup::AddTaskAtLast,
                      "Global.AddTaskAtLast Once");
}

bool VtTask::AddTaskAtFirst(VtTaskPtr task) {
    return AddOrStart(std::move(task), &VtTaskGroup::AddTaskAtFirst, &VtTaskGroup::AddTaskAtNext,
                      "Global.AddTaskAtFirst Once");
}

bool VtTask::InsertTaskAtNext(const VtTaskPtr& targetTask, VtTaskPtr task) {
    return CanAddTask() && Get().RequestTaskGroup()->InsertTaskAtNext(targetTask, std::move(task));
}

bool VtTask::AddTaskAtNextList(const std::vector<VtTaskPtr>& taskList) {
    bool all = true;
    // Each later task goes behind its predecessor. On an idle queue, the first task is already the
    // current one when the second is inserted, and InsertTaskAtNext accepts the current task as a
    // target.
    for (size_t i = 0; i < taskList.size(); ++i)
        all &= i == 0 ? AddTaskAtNext(taskList[0]) : InsertTaskAtNext(taskList[i - 1], taskList[i]);
    return all;
}

bool VtTask::AddTaskAtLastList(const std::vector<VtTaskPtr>& taskList) {
    bool all = true;
    for (const VtTaskPtr& task : taskList) all &= AddTaskAtLast(task);
    return all;
}

bool VtTask::Request(Routine RequestEnumerator, bool allowSameName, std::string_view addName, int myAmount,
                     int childAmount) {
    auto task =
        std::make_shared<QueuedRequest>(std::move(RequestEnumerator), allowSameName, addName, myAmount, childAmount);
    if (BeginTaskGroup(strRequestBeginKey, nullptr)) {
        LogInfo("VtTask.Request [ BeginTaksGroup = " + strRequestBeginKey + " ]");
        AddTaskAtLast(task);
        PlayTaskGroup(strRequestBeginKey);
        return true;
    }
    std::string name = task->RequestString();
    VtTaskGroup* group = Get().RequestTaskGroup();
    if (!group) return true;  // the application is quitting
    // The check covers the running task as well as the queued ones, so without allowSameName a
    // running request can't queue its own name again.
    if (!allowSameName && group->IsHaveSameRequestName(name)) {
        LogError("VtTask.Request [ Add Failed. SameName = " + name + " ]");
        return true;
    }
    // If the running task makes this request, the request runs next. Otherwise, the request runs last.
    const bool isFollowUp = IsRunningFor(*group);
    const std::string way = isFollowUp ? "AddTaskAtNext" : "AddTaskAtLast";
    LogInfo("VtTask.Request [ " + way + " = " + name + " ]");
    const bool added = isFollowUp ? group->AddTaskAtNext(task) : group->AddTaskAtLast(task);
    LogInfo("VtTask.Request [ " + way + (added ? " = True ]" : " = False ]"));
    return true;
}

RoutineHandle VtTask::StartRoutine(Routine routine) {
    VtTaskGroupManager* manager = VtTaskGroupManager::Get();
    return manager ? manager->Start(std::move(routine)) : RoutineHandle();
}

RoutineHandle VtTask::StartRoutine(const VtTaskPtr& task) {
    return task ? StartRoutine(VtTask_Base::Run(task, nullptr)) : RoutineHandle();
}
