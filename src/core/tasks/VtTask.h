// The game's global task queue: server requests, loading sequences and result windows run through it one at a time.
// AddTaskAtNext puts tasks right after the running one.
#pragma once

#include "core/tasks/VtTaskGroup.h"

class VtTaskGroupManager;

class VtTask {
public:
    // Weights in the progress bar, for a task itself or for all tasks that it adds.
    static constexpr int TICK_TASK_AMOUNT = 1;
    static constexpr int MINI_TASK_AMOUNT = 10;
    static constexpr int SMALL_TASK_AMOUNT = 100;
    static constexpr int MEDIUM_TASK_AMOUNT = 500;
    static constexpr int DEFAULT_TASK_AMOUNT = 1000;
    static constexpr int LARGE_TASK_AMOUNT = 10000;
    // Pass this to Request as allowSameName, so that the request is never dropped.
    static constexpr bool ALLOW_SAME_NAME = true;

    static VtTask& Get();
    // The queue, or null if the queue was destroyed. The next call of BeginTaskGroup or Request makes a new queue.
    VtTaskGroup* RequestTaskGroup() const { return TaskGroup.Get(); }

    // Queues a server request. If allowSameName is false and the queue already has a request with the same function and
    // addName, drops the new request. Always returns true, even for a dropped request.
    static bool Request(Routine RequestEnumerator, bool allowSameName = false, std::string_view addName = {},
                        int myAmount = SMALL_TASK_AMOUNT, int childAmount = 0);

    // To run several tasks, call BeginTaskGroup, add the tasks, and call PlayTaskGroup. Both functions fail while tasks
    // are running.
    static bool BeginTaskGroup(const std::string& beginKey, VtProgress print);
    static bool PlayTaskGroup(const std::string& beginKey);
    static void ApplyProgressPrint(VtProgress print);
    static bool CanAddTask();  // despite its name, tells whether the queue is busy

    // Add a task to the queue, like the functions of VtTaskGroup. An idle queue starts the task at once.
    static bool AddTaskAtNext(VtTaskPtr task);
    static bool AddTaskAtLast(VtTaskPtr task);
    static bool AddTaskAtFirst(VtTaskPtr task);
    static bool InsertTaskAtNext(const VtTaskPtr& targetTask, VtTaskPtr task);  // returns false if the queue is idle
    // Add several tasks in order. Return true if all were accepted. If AddTaskAtNextList({a, b, c}) is followed by
    // AddTaskAtNext(d), the order is a, d, b, c.
    static bool AddTaskAtNextList(const std::vector<VtTaskPtr>& taskList);
    static bool AddTaskAtLastList(const std::vector<VtTaskPtr>& taskList);

    // Runs a routine, or a task's routine, outside the queue.
    static RoutineHandle StartRoutine(Routine routine);
    static RoutineHandle StartRoutine(const VtTaskPtr& task);

private:
    using Add = bool (VtTaskGroup::*)(VtTaskPtr);
    void InitTask();
    static bool AddOrStart(VtTaskPtr task, Add add, Add addWhenIdle, const char* onceName);

    Ref<VtTaskGroupManager> home;  // the manager for which TaskGroup was made
    Ref<VtTaskGroup> TaskGroup;
};
