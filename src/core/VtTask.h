// The one queue of the game: server requests, loading sequences and the windows that follow a result go through it one
// after another. What is asked for while a task runs comes right after it.
#pragma once

#include "core/VtTaskGroup.h"

class VtTaskGroupManager;

class VtTask {
public:
    // Weights that callers use for a task's own part of the progress and for that of the tasks it adds.
    static constexpr int TICK_TASK_AMOUNT = 1;
    static constexpr int MINI_TASK_AMOUNT = 10;
    static constexpr int SMALL_TASK_AMOUNT = 100;
    static constexpr int MEDIUM_TASK_AMOUNT = 500;
    static constexpr int DEFAULT_TASK_AMOUNT = 1000;
    static constexpr int LARGE_TASK_AMOUNT = 10000;

    static VtTask& Get();
    // The queue itself; null when its object is gone. Then tasks run in groups of their own, until a sequence or a
    // request begins and brings it back.
    VtTaskGroup* RequestTaskGroup() const { return TaskGroup.Get(); }

    // Queues a server request, which starts within the call when nothing else runs. One that the same function made is
    // dropped while another is queued or running, unless that is allowed. Always true: the caller's lock guards it.
    static bool Request(Routine RequestEnumerator, bool allowSameName = false, std::string_view addName = {},
                        int myAmount = SMALL_TASK_AMOUNT, int childAmount = 0);

    // A sequence of its own: begun under a key, filled, and played.
    static bool BeginTaskGroup(const std::string& beginKey, VtProgress print);
    static bool PlayTaskGroup(const std::string& beginKey);
    static void ApplyProgressPrint(VtProgress print);
    static bool CanAddTask();

    // Tasks as for a group; on a queue that rests they start it, within the call. False also for a task that runs in a
    // group of its own.
    static bool AddTaskAtNext(VtTaskPtr task);
    static bool AddTaskAtLast(VtTaskPtr task);
    static bool AddTaskAtFirst(VtTaskPtr task);
    static bool InsertTaskAtNext(const VtTaskPtr& targetTask, VtTaskPtr task);
    // Several in their order; true when each was taken.
    static bool AddTaskAtNextList(const std::vector<VtTaskPtr>& taskList);
    static bool AddTaskAtLastList(const std::vector<VtTaskPtr>& taskList);

    // Runs a routine, or a task's routine, outside the queue.
    static RoutineHandle StartRoutine(Routine routine);
    static RoutineHandle StartRoutine(const VtTaskPtr& task);

private:
    using Add = bool (VtTaskGroup::*)(VtTaskPtr);
    void InitTask();
    static bool AddOrStart(VtTaskPtr task, Add add, Add addWhenResting, const char* onceName);

    Ref<VtTaskGroupManager> home;  // under which the queue was made
    Ref<VtTaskGroup> TaskGroup;
};
