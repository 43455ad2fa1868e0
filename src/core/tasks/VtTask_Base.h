// A task is one step of a long operation. For example, it sends a server request, loads a scene or waits for a window.
// A task group (VtTaskGroup) runs its tasks one after another, and each task fills a part of the progress bar.
#pragma once

#include "core/tasks/VtProgressPrint.h"
#include "engine/scene/Component.h"

class VtTaskGroup;
using VtProgress = std::shared_ptr<VtProgressPrint>;  // null if no progress is shown

// A task that can describe itself in one line, for tools that edit tutorials.
class ITaskTutorial {
public:
    virtual ~ITaskTutorial() = default;
    virtual std::string GuiDesc() const = 0;
};

class VtTask_Base {
    CLASS_TYPE(VtTask_Base)

public:
    using Enumerator_Func = std::function<Routine(VtProgress print)>;
    using Void_Func = std::function<void()>;

    virtual ~VtTask_Base() = default;

    // The task's hooks, in the order in which its group calls them.
    virtual void DoTaskBefore();
    virtual Routine _DoTask(VtProgress print) = 0;
    virtual void ProgressUpdate() {}  // called each frame while the task is the group's current one
    virtual void DoTaskAfter();

    virtual std::string DebugString() const { return GetType().name; }
    // The name by which duplicate requests are detected.
    virtual std::string RequestString() const { return DebugString(); }

    bool IsWaitComplete = true;  // whether the group waits for the task's routine before it goes on
    std::string CompleteFlag;    // lets a VtTask_CheckFlag wait until this task has ended

    // Weights in the progress bar: MyTaskAmount for the task itself, ChildTaskAmount for the tasks that it adds.
    int MyTaskAmount() const { return m_MyTaskAmount; }
    int ChildTaskAmount() const { return m_ChildTaskAmount; }
    int TotalTaskAmount() const { return m_MyTaskAmount + m_ChildTaskAmount; }

    VtTaskGroup* OwnerGroup() const { return m_OwnerGroup.Get(); }
    void SetOwnerGroup(VtTaskGroup* group);

    // Starts a routine, which is stopped together with the task's group.
    RoutineHandle StartRoutine(Routine routine);
    // Makes the routine that runs the task. The routine keeps the task alive.
    static Routine Run(std::shared_ptr<VtTask_Base> task, VtProgress print);

protected:
    int m_MyTaskAmount = 1000;
    int m_ChildTaskAmount = 0;

private:
    float doStartTime = 0;
    Ref<VtTaskGroup> m_OwnerGroup;
};

// A task that runs one routine. VtTask::Request makes such a task for each server request.
class VtTask_Enumerator : public VtTask_Base {
    CLASS_TYPE(VtTask_Enumerator)

public:
    VtTask_Enumerator(Routine routine, int amount, int childAmount = 0)
        : VtTask_Enumerator(std::move(routine), "", amount, childAmount) {}
    VtTask_Enumerator(Routine routine, std::string_view addName, int amount, int childAmount);

    Routine _DoTask(VtProgress print) override;
    std::string DebugString() const override { return "VtTask_Enumerator() = " + m_Name; }
    std::string RequestString() const override { return m_RequestName; }

    // The progress display of the running task, or null.
    VtProgress CurrentPrint() const { return mWeakCurrentPrint.lock(); }
    void Output(float value) const;

private:
    std::weak_ptr<VtProgressPrint> mWeakCurrentPrint;
    Routine m_Routine;
    std::string m_Name;
    std::string m_RequestName;
};

// Calls the functions in a list one after another, and runs the routine that each function returns. Each routine fills
// an equal part of the task's progress. Null functions are skipped.
class VtTask_EnumeratorFunc : public VtTask_Base {
    CLASS_TYPE(VtTask_EnumeratorFunc)

public:
    explicit VtTask_EnumeratorFunc(std::vector<Enumerator_Func> funcs);
    VtTask_EnumeratorFunc(int myAmount, std::vector<Enumerator_Func> funcs);

    Routine _DoTask(VtProgress print) override;
    std::string DebugString() const override { return "VtTask_EnumeratorFunc(), FuncName=" + m_FuncName; }

private:
    std::vector<Enumerator_Func> m_EnumeratorFunc;
    std::string m_FuncName;
};

// Calls plain functions, one per frame.
class VtTask_ExecuteFunc : public VtTask_Base {
    CLASS_TYPE(VtTask_ExecuteFunc)

public:
    VtTask_ExecuteFunc(int amount, std::string funcName, std::vector<Void_Func> funcs);

    Routine _DoTask(VtProgress print) override;
    std::string DebugString() const override { return "VtTask_ExecuteFunc(), FuncName=" + m_FuncName; }

private:
    std::string m_FuncName;
    std::vector<Void_Func> m_VoidFunc;
};
