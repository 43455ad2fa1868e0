// Ready-made tasks that need no window. The others are in ui/window/VtTask_Windows.h and ui/common/VtTask_Common.h.
#pragma once

#include "core/tasks/VtTaskGroup.h"

// Waits for a number of seconds in game time.
class VtTask_WaitTime : public VtTask_Base, public ITaskTutorial {
    CLASS_TYPE(VtTask_WaitTime)
public:
    VtTask_WaitTime() = default;
    explicit VtTask_WaitTime(float duration) : Duration(duration) {}
    Routine _DoTask(VtProgress print) override;
    std::string DebugString() const override;
    std::string GuiDesc() const override;

    float Duration = 0;
};

// Waits until the tasks whose CompleteFlag is in CheckFlagList have ended.
class VtTask_CheckFlag : public VtTask_Base, public ITaskTutorial {
    CLASS_TYPE(VtTask_CheckFlag)
public:
    Routine _DoTask(VtProgress print) override;
    std::string GuiDesc() const override;

    eTaskCheckFlag CalculateKind = eTaskCheckFlag::And;
    List<std::string> CheckFlagList;
};

// Switches an object on or off.
class VtTask_ObjectActive : public VtTask_Base {
    CLASS_TYPE(VtTask_ObjectActive)
public:
    VtTask_ObjectActive(Node* obj, bool active) : m_Object(obj), m_Active(active) { m_MyTaskAmount = 0; }
    Routine _DoTask(VtProgress print) override;
    std::string DebugString() const override;

private:
    Ref<Node> m_Object;
    bool m_Active;
};

// Advances a loading bar during work whose progress is unknown. The duration begins when the task is constructed.
class VtTask_FakeProgressPrint : public VtTask_Base {
    CLASS_TYPE(VtTask_FakeProgressPrint)
public:
    VtTask_FakeProgressPrint(float duration, int amount);
    Routine _DoTask(VtProgress print) override;

private:
    float m_duration;
    float m_start;
};
