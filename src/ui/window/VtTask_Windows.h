// Ready-made tasks that create, show and hide windows, or wait for them.
#pragma once

#include "core/tasks/VtTask_Base.h"

class VtUIWindow;
enum class eVtUIMode : int32_t;
enum class eVtWindowGroup : int32_t;
enum class eVtWindowType : int32_t;

// Shows windows, and can wait for their show animations.
class VtTask_WindowShow : public VtTask_Base, public ITaskTutorial {
    CLASS_TYPE(VtTask_WindowShow)
public:
    VtTask_WindowShow() = default;
    VtTask_WindowShow(int amount, bool waitAnimationComplete, List<eVtWindowType> winTypes);
    Routine _DoTask(VtProgress print) override;
    std::string DebugString() const override;
    std::string GuiDesc() const override;

    std::string WindowTypeName;  // if set, the task shows the window with this name instead of m_WindowTypes
    List<eVtWindowType> m_WindowTypes;
    bool m_IsWaitAnimationComplete = false;
};

// Hides windows. Skips those that haven't been created yet.
class VtTask_WindowHide : public VtTask_Base, public ITaskTutorial {
    CLASS_TYPE(VtTask_WindowHide)
public:
    VtTask_WindowHide() = default;
    VtTask_WindowHide(int amount, bool waitAnimationComplete, List<eVtWindowType> winTypes);
    Routine _DoTask(VtProgress print) override;
    std::string DebugString() const override;
    std::string GuiDesc() const override;
    std::string GuiTitle() const { return "윈도우 닫기"; }

    std::string WindowTypeName;
    List<eVtWindowType> m_WindowTypes;
    bool m_IsWaitAnimationComplete = false;
};

// Creates windows in advance, one per frame.
class VtTask_MakeWindow : public VtTask_Base {
    CLASS_TYPE(VtTask_MakeWindow)
public:
    VtTask_MakeWindow(int amount, std::vector<eVtWindowType> winTypes);
    Routine _DoTask(VtProgress print) override;
    std::string DebugString() const override;

private:
    std::vector<eVtWindowType> m_MakeWindowTypes;
};

// Makes all windows of the given groups, five windows per frame. Each group adds `amountForGroup` to the task's share
// of the progress.
class VtTask_MakeWindowGroup : public VtTask_Base {
    CLASS_TYPE(VtTask_MakeWindowGroup)
public:
    VtTask_MakeWindowGroup(int amountForGroup, std::vector<eVtWindowGroup> groups);
    Routine _DoTask(VtProgress print) override;
    std::string DebugString() const override;

private:
    std::vector<eVtWindowGroup> m_MakeWindowGroups;
};

// Waits until the UI mode Craft_Result has ended.
class VtTask_WaitEndMode : public VtTask_Base {
    CLASS_TYPE(VtTask_WaitEndMode)
public:
    explicit VtTask_WaitEndMode(eVtUIMode CurrentMode);  // CurrentMode is only for the logs
    Routine _DoTask(VtProgress print) override;
    std::string DebugString() const override { return "VtTask_WaitEndMode() = " + m_Name; }

private:
    std::string m_Name;
};

// Waits until a window is closed or destroyed.
class VtTask_WaitCloseWindow : public VtTask_Base {
    CLASS_TYPE(VtTask_WaitCloseWindow)
public:
    explicit VtTask_WaitCloseWindow(VtUIWindow* UIWindow);
    Routine _DoTask(VtProgress print) override;
    std::string DebugString() const override { return "VtTask_WaitCloseWindow() = " + m_Name; }

private:
    std::string m_Name;
    Ref<VtUIWindow> m_UIWindow;
};

// Waits until a batch (see VtUIBatch) has shown its windows.
class VtTask_CheckUIBatchingNumber : public VtTask_Base {
    CLASS_TYPE(VtTask_CheckUIBatchingNumber)
public:
    explicit VtTask_CheckUIBatchingNumber(int64_t batchingNumber) : CheckBatchingNumber(batchingNumber) {
        m_MyTaskAmount = 100;
    }
    Routine _DoTask(VtProgress print) override;
    std::string DebugString() const override;

private:
    int64_t CheckBatchingNumber;
};
