// The modes of the interface: the home with its displays, editing a room, the shop, a friend's home and so on. The open
// ones lie on a stack, and the screen shows the windows of the topmost, as the table of modes in "UI_Main" says.
//
//     VtUIMode::Begin(eVtUIMode::Shop_Main, VtUIMode::useWindowTask);
//     VtUIMode::End(eVtUIMode::Shop_Main, VtUIMode::useWindowTask);      // what was there before comes back
//
// This is also how code reaches a window. It is made if need be, and not shown by this:
//
//     #include "game/shop/VtUIWindowShop.h"
//     if (VtUIWindowShop* shop = VtUIMode::WindowShop()) shop->ShowShop(tab);
//     if (VtUIWindowShop* shop = VtUIMode::WindowShop().IfShown()) shop->Refresh();
#pragma once

#include "ui/window/VtUIGlobalWindowMgr.h"

// A window of a class that is only needed where the window is used. Don't keep it: take the pointer or a Ref.
template <class T>
class VtUIWindowOf {
public:
    explicit VtUIWindowOf(eVtWindowType type) : type(type) {}

    // Null when there is no such window, and when it has another class.
    T* Get() const {
        VtUIGlobalWindowMgr* windows = VtUIGlobalWindowMgr::Get();
        return windows ? windows->GetWindow<T>(type) : nullptr;
    }
    operator T*() const { return Get(); }
    T* operator->() const { return Get(); }
    // These two never make the window. The second is null unless it is shown.
    bool IsShown() const {
        return VtUIGlobalWindowMgr::IsInstancing() && VtUIGlobalWindowMgr::Get()->IsShowWindow(type);
    }
    T* IfShown() const { return IsShown() ? Get() : nullptr; }
    // For those who don't know its class.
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
        useModeTask = 1,   // the windows change when the global queue has come so far
        useWindowTask = 2  // the global queue goes on when the windows have been shown
    };
    friend constexpr eOption operator|(eOption a, eOption b) { return eOption(int32_t(a) | int32_t(b)); }

    // Enters a place of the game: its mode will be at the bottom. Closes every window, locked or not. Begin it next.
    static void Init(eVtUIMode defaultMode);
    // The topmost mode, None without any; and the one at the bottom.
    static eVtUIMode Current() { return m_ModeStack.empty() ? eVtUIMode::None : m_ModeStack.back(); }
    static eVtUIMode Default() { return m_DefaultMode; }
    static std::vector<eVtUIMode> Array();  // the topmost first
    static eVtUIMode NameToMode(std::string_view keyName);

    // Whether this build and login may begin a mode.
    static bool IsCanBegin(eVtUIMode mode);
    // Puts a mode on top. One that is on the stack already comes up, and what lay on it is gone. False when refused.
    static bool Begin(eVtUIMode mode, eOption option = none);
    static bool Begin(std::string_view modeName, eOption option = none);
    // Takes a mode off if it is the topmost. The mode at the bottom stays.
    static void End(eVtUIMode mode, eOption option = none);
    static void End(std::string_view modeName, eOption option = none);
    static void ForceEnd() { End(Current(), useWindowTask); }
    // Several in one change of the screen.
    static bool BeginList(eOption option, const std::vector<eVtUIMode>& modes);
    static void EndList(eOption option, const std::vector<eVtUIMode>& modes);
    // Puts a mode right above the one at the bottom.
    static bool SecondMode(eVtUIMode mode, eOption option = none) { return BeginList(option, {Default(), mode}); }

    static inline eVtUIMode EndMode = eVtUIMode::None;  // that was ended last
    static Event<eVtUIMode> OnEvent_UIModeInit;         // before a place is entered

#define VT_WINDOW(ACCESSOR, CLASS, TYPE) \
    static VtUIWindowOf<CLASS> ACCESSOR() { return VtUIWindowOf<CLASS>(eVtWindowType::TYPE); }
#include "ui/window/VtUIWindowList.inc"
#undef VT_WINDOW

private:
    static bool Remove(eVtUIMode mode, eOption option);
    static void SetMode(eVtUIMode curMode, eVtUIMode endMode, eVtUIMode saveMode, eOption option);
    static void SetModeImmediate(eVtUIMode curMode, eVtUIMode endMode, eVtUIMode saveMode, eOption option);
    static std::string ListKey(const std::vector<eVtUIMode>& modes);

    static inline std::vector<eVtUIMode> m_ModeStack;  // the topmost last
    static inline eVtUIMode m_DefaultMode = eVtUIMode::None;
};
