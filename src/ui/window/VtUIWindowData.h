// A row of the window table in "UI_Main", with a window's layout and options. Creates the window on first use.
#pragma once

#include "ui/window/VtUIWindow.h"

struct VtUIWindowData {
    std::string WindowName = "None";  // if this is empty, it becomes the name of WindowType
    eVtWindowType WindowType{};
    std::string PrefabName;          // the path of the window's layout in the UI bundle
    std::string GroupName = "None";  // for editing the table only
    eVtWindowGroup GroupType{};
    eVtUILimitOption LimitOptionOr = eVtUILimitOption::None;              // where the window can't open, such as IOS
    eVtPerformanceOption PerformanceOption = eVtPerformanceOption::None;  // things hidden or stopped behind the window
    bool UseAutoDestroyWhenHide = false;

    VtUIWindow* Inst() const { return Instance.Get(); }
    void ReSettingInstance(VtUIWindow* window) { Instance = window; }
    // Creates the window below a camera's node. Returns null if the layout is missing, if the window isn't a
    // windowClass, or if the window is already being created.
    VtUIWindow* MakeInst(Camera* camera, const Type& windowClass = VtUIWindow::type);
    // Shows the window with the requested sub-states, or closes it. An empty name or "None" requests no sub-state.
    void Show(bool show, const std::string& customSubState, const std::string& customSubStateByUIMode,
              Camera* targetCamera);
    void Toggle(const std::string& customSubState, const std::string& customSubStateByUIMode, Camera* targetCamera);
    void Destroy();

private:
    Ref<VtUIWindow> Instance;
    bool bMakeProcess = false;
    RECORD_TYPE(VtUIWindowData)
};
