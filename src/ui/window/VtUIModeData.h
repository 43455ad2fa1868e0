// The windows that the interface shows in a certain mode. The layout "UI_Main" lists them for every mode.
#pragma once

#include "ui/window/VtUIWindowOptions.h"

struct VtUIModeWindowInfo {
    std::string WindowName = "None";
    eVtWindowType WindowType{};           // an entry with the type None is ignored
    bool IsDefaultShow = true;            // whether the window opens when the mode begins
    bool UseSubState = false;             // the game doesn't read it
    std::string CustomSubState;           // the window's sub-state when the mode begins
    std::string CustomSubStateByEndMode;  // the window's sub-state when a mode on top of this one ends

    // Whether the window is shown again when `prevMode` ends. `prevMode` is a mode that was opened on top of this one.
    void SetPrevModeShow(eVtUIMode prevMode, bool show) { PrevModeShowDic[prevMode] = show; }
    bool IsPrevModeShow(eVtUIMode prevMode) const {
        auto found = PrevModeShowDic.find(prevMode);
        return found != PrevModeShowDic.end() && found->second;
    }
    void ClearPrevModeShow() { PrevModeShowDic.clear(); }

private:
    std::map<eVtUIMode, bool> PrevModeShowDic;
    RECORD_TYPE(VtUIModeWindowInfo)
};

struct VtUIModeData {
    std::string ModeName;  // if this is empty, the name of ModeType is used
    eVtUIMode ModeType{};
    List<VtUIModeWindowInfo> ShowWindowInfos;
    eVtUILimitOption LimitOptionOr = eVtUILimitOption::None;

    VtUIModeWindowInfo& AddInfo() { return ShowWindowInfos.emplace_back(); }
    bool HaveWindowType() const;
    RECORD_TYPE(VtUIModeData)
};

// Tells windows and listeners how the mode has changed.
struct VtUIModeArgs {
    eVtUIMode CurrentMode{};  // the new top mode
    eVtUIMode EndMode{};      // the mode that has ended, if any
};
