/*
 * Turns a button's event into a call to the window manager. The methods without Do_ go through
 * Act, which runs the matching Do_ method at once or after WaitSeconds. The Do_ methods look up
 * the manager, and the parent window where they need it, only when they run, because either may
 * have changed during the wait. If one is missing, nothing happens.
 */
#include "ui/window/VtUIWindowHandler.h"

#include "ui/render/VtUIUtils.h"
#include "ui/window/VtUIGlobalWindowMgr.h"

DESCRIBE(VtUIWindowHandler, Component, FIELD(windowName), FIELD(WaitSeconds), FIELD(CustomSubState))
HANDLERS(VtUIWindowHandler, HANDLER(CurrentType_Show), HANDLER(CurrentType_Hide), HANDLER(CurrentType_Toggle),
         HANDLER(ParentWindow_Show), HANDLER(ParentWindow_Hide), HANDLER(ParentWindow_Toggle),
         HANDLER(Do_CurrentType_Show), HANDLER(Do_CurrentType_Hide), HANDLER(Do_CurrentType_Toggle),
         HANDLER(Do_ParentWindow_Show), HANDLER(Do_ParentWindow_Hide), HANDLER(Do_ParentWindow_Toggle))

void VtUIWindowHandler::Act(void (VtUIWindowHandler::*action)()) {
    // Without a wait, the action runs within the button's event, before Act returns.
    if (WaitSeconds <= 0) return (this->*action)();
    CallLater(WaitSeconds, [this, action] { (this->*action)(); });
}

void VtUIWindowHandler::CurrentType_Show() {
    const eVtWindowType type = VtUIUtils::eVtWindowType_GetValue(windowName);
    // The limit is checked at the press, so a blocked window starts no wait. If there is no
    // manager yet, the check is skipped, and Do_CurrentType_Show looks for the manager again.
    if (VtUIGlobalWindowMgr::IsInstancing() && VtUIGlobalWindowMgr::Get()->IsCheckLimitOption(type, true)) return;
    Act(&VtUIWindowHandler::Do_CurrentType_Show);
}
void VtUIWindowHandler::CurrentType_Hide() { Act(&VtUIWindowHandler::Do_CurrentType_Hide); }
void VtUIWindowHandler::CurrentType_Toggle() {
    const eVtWindowType type = VtUIUtils::eVtWindowType_GetValue(windowName);
    VtUIGlobalWindowMgr* windows = VtUIGlobalWindowMgr::Get();
    // Only a toggle that would open the window is checked, so a window that is already shown can
    // still be closed. What counts here is the state at the press, not the state after
    // WaitSeconds.
    if (windows && !windows->IsShowWindow(type) && windows->IsCheckLimitOption(type, true)) return;
    Act(&VtUIWindowHandler::Do_CurrentType_Toggle);
}

void VtUIWindowHandler::Do_CurrentType_Show() {
    if (VtUIGlobalWindowMgr* windows = VtUIGlobalWindowMgr::Get())
        windows->ShowWindow(windowName, true, CustomSubState);
}
void VtUIWindowHandler::Do_CurrentType_Hide() {
    if (VtUIGlobalWindowMgr* windows = VtUIGlobalWindowMgr::Get())
        windows->ShowWindow(windowName, false, CustomSubState);
}
void VtUIWindowHandler::Do_CurrentType_Toggle() {
    if (VtUIGlobalWindowMgr* windows = VtUIGlobalWindowMgr::Get()) windows->ToggleWindow(windowName, CustomSubState);
}

void VtUIWindowHandler::Do_ParentWindow_Show() {
    // The type comes from the window itself, so windowName isn't needed here.
    const VtUIWindow* window = GetAbove<VtUIWindow>();
    if (VtUIGlobalWindowMgr* windows = window ? VtUIGlobalWindowMgr::Get() : nullptr)
        windows->ShowWindow(window->MyWindowType, true, CustomSubState);
}
void VtUIWindowHandler::Do_ParentWindow_Hide() {
    const VtUIWindow* window = GetAbove<VtUIWindow>();
    if (VtUIGlobalWindowMgr* windows = window ? VtUIGlobalWindowMgr::Get() : nullptr)
        windows->ShowWindow(window->MyWindowType, false, CustomSubState);
}
void VtUIWindowHandler::Do_ParentWindow_Toggle() {
    const VtUIWindow* window = GetAbove<VtUIWindow>();
    if (VtUIGlobalWindowMgr* windows = window ? VtUIGlobalWindowMgr::Get() : nullptr)
        windows->ToggleWindow(window->MyWindowType, CustomSubState);
}
