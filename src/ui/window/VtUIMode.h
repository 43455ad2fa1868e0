// UI modes: the home with its HUD, editing a room, the shop, a friend's home and so on. Open modes form a stack, and
// the screen shows the top mode's windows, as listed in the mode table of "UI_Main".
//
//     VtUIMode::Begin(eVtUIMode::Shop_Main, VtUIMode::useWindowTask);
//     VtUIMode::End(eVtUIMode::Shop_Main, VtUIMode::useWindowTask);      // the previous mode's windows come back
//
// VtUIMode also gives access to windows. It creates a window if needed, but doesn't show it:
//
//     #include "game/items/VtUIWindowInventory.h"
//     if (VtUIWindowInventory* bag = VtUIMode::WindowInventory()) bag->OpenInventory();
//     if (VtUIWindowInventory* bag = VtUIMode::WindowInventory().IfShown()) bag->CloseWindow();
//     if (auto* well = VtUIWindowOf<VtUIWindowWell>(eVtWindowType::Well_Main).Get()) well->Fill();  // has no accessor
#pragma once

#include <span>

#include "ui/window/VtUIGlobalWindowMgr.h"

// A handle that looks up a window when you use it. Only code that uses the window needs the window's header. Don't
// store the handle. Store a Ref to the window instead.
template <class T>
class VtUIWindowOf {
public:
    explicit VtUIWindowOf(eVtWindowType type) : type(type) {}

    // Creates the window if needed. Returns null if the window can't be created, or if it isn't a T.
    T* Get() const {
        VtUIGlobalWindowMgr* windows = VtUIGlobalWindowMgr::Get();
        return windows ? windows->GetWindow<T>(type) : nullptr;
    }
    operator T*() const { return Get(); }
    T* operator->() const { return Get(); }
    // The next four functions never create the window. IfMade also returns a hidden window.
    bool IsShown() const {
        return VtUIGlobalWindowMgr::IsInstancing() && VtUIGlobalWindowMgr::Get()->IsShowWindow(type);
    }
    bool IsMade() const {
        return VtUIGlobalWindowMgr::IsInstancing() && VtUIGlobalWindowMgr::Get()->IsHaveWindow(type);
    }
    T* IfShown() const { return IsShown() ? Get() : nullptr; }
    T* IfMade() const { return IsMade() ? Get() : nullptr; }
    // The window as a VtUIWindow, for callers that don't know its class.
    VtUIWindow* GetWindow() const {
        VtUIGlobalWindowMgr* windows = VtUIGlobalWindowMgr::Get();
        return windows ? windows->GetWindow(type) : nullptr;
    }
    eVtWindowType GetWindowType() const { return type; }

private:
    eVtWindowType type;
};

#define VT_WINDOW(ACCESSOR, CLASS, TYPE) class CLASS;
#include "ui/window/VtUIWindowList.inc"
#undef VT_WINDOW

class VtUIMode {
public:
    enum eOption : int32_t {
        none = 0,
        useModeTask = 1,   // the change is queued on the global task queue
        useWindowTask = 2  // the global task queue waits until the windows open
    };
    friend constexpr eOption operator|(eOption a, eOption b) { return eOption(int32_t(a) | int32_t(b)); }

    // Ends all modes and closes all windows, even locked ones. Next, call Begin with the same mode.
    static void Init(eVtUIMode defaultMode);
    // The top mode (None if the stack is empty), and the bottom mode.
    static eVtUIMode Current() { return m_ModeStack.empty() ? eVtUIMode() : m_ModeStack.back(); }
    static eVtUIMode Default() { return m_DefaultMode; }
    static std::vector<eVtUIMode> Array();  // all modes on the stack, from the top down
    static eVtUIMode NameToMode(std::string_view keyName);

    // Whether a mode may begin in this build and with the current kind of login.
    static bool IsCanBegin(eVtUIMode mode);
    // Pushes a mode. If the mode is already open, pops the modes above it instead. Returns false if IsCanBegin returns
    // false for the mode.
    static bool Begin(eVtUIMode mode, eOption option = none);
    static bool Begin(std::string_view modeName, eOption option = none);
    // Pops a mode if it is on top of the stack. The bottom mode is never popped.
    static void End(eVtUIMode mode, eOption option = none);
    static void End(std::string_view modeName, eOption option = none);
    static void ForceEnd() { End(Current(), useWindowTask); }
    // Begin or end several modes in one batch.
    static bool BeginList(eOption option, const std::vector<eVtUIMode>& modes);
    static void EndList(eOption option, const std::vector<eVtUIMode>& modes);
    // Returns to the bottom mode, and begins `mode` on top of it.
    static bool SecondMode(eVtUIMode mode, eOption option = none) { return BeginList(option, {Default(), mode}); }

    static inline eVtUIMode EndMode{};           // the mode that was ended last
    static Event<eVtUIMode> OnEvent_UIModeInit;  // fired at the beginning of Init

#define VT_WINDOW(ACCESSOR, CLASS, TYPE) static VtUIWindowOf<CLASS> ACCESSOR();
#include "ui/window/VtUIWindowList.inc"
#undef VT_WINDOW

private:
    static bool Remove(eVtUIMode mode, eOption option);
    static void SetMode(eVtUIMode curMode, eVtUIMode endMode, eVtUIMode saveMode, eOption option);
    static void SetModeImmediate(eVtUIMode curMode, eVtUIMode endMode, eVtUIMode saveMode, eOption option);
    static std::string ListKey(const std::vector<eVtUIMode>& modes);

    static std::vector<eVtUIMode> m_ModeStack;  // the topmost last
    static inline eVtUIMode m_DefaultMode{};
};

namespace VtUtil {

// Whether any of these modes is on the stack.
bool IsExistModeNow(std::span<const eVtUIMode> modes);
inline bool IsExistModeNow(std::initializer_list<eVtUIMode> modes) {
    return IsExistModeNow(std::span(modes.begin(), modes.size()));
}
// Whether a popup is open, such as a question or a result. A popup that is closing no longer counts.
bool IsPopupShown();
// Keeps the windows that the mode shows when it begins, and closes all others, including popups.
void CloseAllBut(eVtUIMode mode);

}  // namespace VtUtil
