// Runs a queue of tasks one after another, and shows their progress on a progress bar. A running task can call
// AddTaskAtNext to add tasks that run before the rest of the queue.
//
// Each group is a component on a node of its own below the VtTaskGroupManager, and hosts the routines of its tasks.
#pragma once

#include <deque>

#include "core/tasks/VtTask_Base.h"

using VtTaskPtr = std::shared_ptr<VtTask_Base>;

enum class eTaskCheckFlag : int32_t { Or, And };
ENUM_TYPE(eTaskCheckFlag)

class VtTaskGroup : public Component {
    CLASS_TYPE(VtTaskGroup)

public:
    // The state of the run. After Finish, it is None again.
    enum class eState : int32_t { None, Begin, Doing, Finish };

    // Makes a task group. With useOnce, the group is removed when its run ends.
    static VtTaskGroup* MakeTaskGroup(const std::string& name, VtProgress print, bool useOnce);

    // Begins a new run under a key and clears the queue. Fails while a run is in progress.
    bool Begin(const std::string& beginKey, VtProgress print);
    // Runs the tasks queued since Begin was called with the same key. The first one starts within this call.
    bool Play(const std::string& beginKey);
    // Stops the run and all other routines of the group. False when there was nothing to stop.
    bool Clear();

    // AddTaskAtNext puts tasks right after the current task, in the order of the calls. InsertTaskAtNext puts a task
    // right after targetTask, or returns false if the group has no such task.
    bool AddTaskAtNext(VtTaskPtr task);
    bool AddTaskAtFirst(VtTaskPtr task);
    bool AddTaskAtLast(VtTaskPtr task);
    bool InsertTaskAtNext(const VtTaskPtr& targetTask, VtTaskPtr task);
    bool CanAddTask() const { return m_CurrentState == eState::Begin || m_CurrentState == eState::Doing; }

    // Sets the progress reporter if the group has none, and divides the progress among the queued tasks.
    void ApplyProgressPrint(VtProgress print);
    // Whether the current task or a queued task has this RequestString.
    bool IsHaveSameRequestName(std::string_view name) const;
    // Whether all (And) or any (Or) of the tasks with these CompleteFlags have ended in this run.
    bool IsCheckFlag(eTaskCheckFlag calculateKind, const List<std::string>& flagList) const;

    eState CurrentState() const { return m_CurrentState; }
    VtTask_Base* GetCurrentTask() const { return CurrentTaskInfo.mTask.get(); }
    size_t GetQueuedCount() const { return AddTaskList.size(); }
    const std::string& GetBeginKey() const { return BeginKey; }
    VtProgress ProgressPrint;
    bool UseOnce = false;

    // The log of the run with this key, or null. Runs are only logged while the log category Task is on.
    const List<std::string>* GetTaskLog(const std::string& beginKey) const { return TaskLogDic.Find(beginKey); }
    static void SaveDebugXml(const std::string& beginKey, const List<std::string>& logs);

protected:
    void OnFrame() override;

private:
    struct VtTaskInfo {
        VtTaskPtr mTask;
        VtProgress mPrint;
        VtProgress mChildPrint;
        // AddTaskAtNext gives the new task the current task's depth plus 1. All other tasks have the depth 0.
        int mAddDepth = 0;
    };

    Routine _PlayTaskGroup();
    void SettingProgressPrint(const VtProgress& print, const std::vector<VtTaskInfo*>& taskInfoList);
    bool Accept(const VtTaskPtr& task);
    void Forget();
    template <class... Values>
    void TaskLog(std::string_view msg, const Values&... args);

    eState m_CurrentState = eState::None;
    std::string BeginKey;
    VtTaskInfo CurrentTaskInfo;
    std::deque<VtTaskInfo> AddTaskList;  // the queue, without the current task
    std::set<std::string> CompleteFlagDic;
    Dict<std::string, List<std::string>> TaskLogDic;
    List<std::string>* CurrentTaskLogList = nullptr;
};
