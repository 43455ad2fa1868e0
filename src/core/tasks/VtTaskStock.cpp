/*
 * Implements small tasks that wait, switch an object or move a progress bar. Each does its work in
 * _DoTask, a coroutine that ends when the task is done.
 */
#include "core/tasks/VtTaskStock.h"

#include "engine/base/Format.h"
#include "engine/base/Random.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Node.h"

DESCRIBE(VtTask_WaitTime, VtTask_Base, FIELD(Duration))
DESCRIBE(VtTask_CheckFlag, VtTask_Base, FIELD(CalculateKind), FIELD(CheckFlagList))
DESCRIBE_EMPTY(VtTask_ObjectActive, VtTask_Base)
DESCRIBE_EMPTY(VtTask_FakeProgressPrint, VtTask_Base)

Routine VtTask_WaitTime::_DoTask(VtProgress) { co_await Seconds(Duration); }
std::string VtTask_WaitTime::DebugString() const { return Format("VtTask_WaitTime(), FuncName={0}", Duration); }
std::string VtTask_WaitTime::GuiDesc() const { return Format("{0}초 동안 대기", Duration); }

Routine VtTask_CheckFlag::_DoTask(VtProgress) {
    // Checks once per frame, and also ends if the task has no owner group.
    while (VtTaskGroup* group = OwnerGroup()) {
        if (group->IsCheckFlag(CalculateKind, CheckFlagList)) break;
        co_await NextFrame();
    }
}

std::string VtTask_CheckFlag::GuiDesc() const {
    std::string flags;
    for (const std::string& flag : CheckFlagList) flags += (flags.empty() ? "" : ", ") + flag;
    return flags + " 조건이 모두 참일때까지 대기";
}

Routine VtTask_ObjectActive::_DoTask(VtProgress) {
    // The object may be gone by the time the task runs; the task then just takes its one frame.
    if (m_Object) m_Object->SetActive(m_Active);
    co_await NextFrame();
}

std::string VtTask_ObjectActive::DebugString() const {
    return "VtTask_AlphaChange(), m_Object=" + (m_Object ? m_Object->name : "");
}

VtTask_FakeProgressPrint::VtTask_FakeProgressPrint(float duration, int amount)
    : m_duration(duration), m_start(float(Clock::RealTime())) {
    m_MyTaskAmount = amount;
}

Routine VtTask_FakeProgressPrint::_DoTask(VtProgress print) {
    while (true) {
        // Time spent in the queue counts too: with a duration of 10, a task that starts 4 seconds
        // after construction first reports 0.4.
        float elapsed = float(Clock::RealTime()) - m_start;
        if (m_duration <= elapsed) break;
        if (print) print->Output(elapsed / m_duration);
        float pause = Random::Range(0.5f, 2.0f);
        // The last pause is cut to the time left: at 9.5 of 10 seconds, it is 0.5.
        co_await Seconds(std::min(pause, m_duration - elapsed));
    }
    co_await EndOfFrame();
}
