/*
 * Implements the shared behaviour of tasks and three kinds of task. A group's calls bracket each
 * task: the start time is stored before and the duration is logged after. In between, Run awaits
 * _DoTask, whose routines go through StartRoutine, so that they belong to the owning group or,
 * without one, to the manager.
 */
#include "core/tasks/VtTask_Base.h"

#include "core/tasks/VtTaskGroup.h"
#include "core/tasks/VtTaskGroupManager.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/scene/Clock.h"

DESCRIBE(VtTask_Base, void, FIELD(IsWaitComplete), FIELD(CompleteFlag))
DESCRIBE_EMPTY(VtTask_Enumerator, VtTask_Base)
DESCRIBE_EMPTY(VtTask_EnumeratorFunc, VtTask_Base)
DESCRIBE_EMPTY(VtTask_ExecuteFunc, VtTask_Base)

void VtTask_Base::DoTaskBefore() { doStartTime = float(Clock::RealTime()); }

void VtTask_Base::DoTaskAfter() {
    LogInfo(Format("    TaskEnd [ {0} = {1} ]", DebugString(), float(Clock::RealTime()) - doStartTime));
}

void VtTask_Base::SetOwnerGroup(VtTaskGroup* group) { m_OwnerGroup = group; }

// With neither a group nor a manager, the routine isn't started and the handle is empty.
RoutineHandle VtTask_Base::StartRoutine(Routine routine) {
    if (VtTaskGroup* group = m_OwnerGroup.Get()) return group->Start(std::move(routine));
    VtTaskGroupManager* manager = VtTaskGroupManager::Get();
    return manager ? manager->Start(std::move(routine)) : RoutineHandle();
}

// `task` is taken by value, so the coroutine's frame owns a reference until _DoTask has ended.
Routine VtTask_Base::Run(std::shared_ptr<VtTask_Base> task, VtProgress print) {
    co_await task->_DoTask(std::move(print));
}

// Members are initialized in the order of their declaration: m_Routine, m_Name, m_RequestName.
// Each reads the one before it, so keep that order in the class.
VtTask_Enumerator::VtTask_Enumerator(Routine routine, std::string_view addName, int amount, int childAmount)
    : m_Routine(std::move(routine)), m_Name(m_Routine.GetKind()), m_RequestName(m_Name + std::string(addName)) {
    m_MyTaskAmount = amount;
    m_ChildTaskAmount = childAmount;
}

void VtTask_Enumerator::Output(float value) const {
    if (VtProgress print = CurrentPrint()) print->Output(value);
}

Routine VtTask_Enumerator::_DoTask(VtProgress print) {
    mWeakCurrentPrint = print;
    // The routine is moved out, so a task object serves for one run only.
    co_await StartRoutine(std::move(m_Routine));
    if (print) print->Output(1);
    mWeakCurrentPrint.reset();
}

VtTask_EnumeratorFunc::VtTask_EnumeratorFunc(std::vector<Enumerator_Func> funcs) : m_EnumeratorFunc(std::move(funcs)) {
    m_MyTaskAmount = int(m_EnumeratorFunc.size());
    if (!m_EnumeratorFunc.empty() && m_EnumeratorFunc[0]) m_FuncName = m_EnumeratorFunc[0].target_type().name();
}

VtTask_EnumeratorFunc::VtTask_EnumeratorFunc(int myAmount, std::vector<Enumerator_Func> funcs)
    : VtTask_EnumeratorFunc(std::move(funcs)) {
    m_MyTaskAmount = myAmount;
}

Routine VtTask_EnumeratorFunc::_DoTask(VtProgress print) {
    float count = float(m_EnumeratorFunc.size());
    for (size_t i = 0; i < m_EnumeratorFunc.size(); ++i) {
        if (!m_EnumeratorFunc[i]) continue;
        // Null functions still count. With three functions, the second one null, the others fill 0
        // to 1 and 2 to 3 of 3.
        VtProgress part = print && count > 1 ? print->Split(float(i), float(i + 1), count) : print;
        co_await StartRoutine(m_EnumeratorFunc[i](part));
    }
    co_await NextFrame();
}

VtTask_ExecuteFunc::VtTask_ExecuteFunc(int amount, std::string funcName, std::vector<Void_Func> funcs)
    : m_FuncName(std::move(funcName)), m_VoidFunc(std::move(funcs)) {
    m_MyTaskAmount = amount;
}

// A null function still takes its frame, so three entries take four waits.
Routine VtTask_ExecuteFunc::_DoTask(VtProgress) {
    for (const Void_Func& func : m_VoidFunc) {
        if (func) func();
        co_await NextFrame();
    }
    co_await NextFrame();
}
