// Tells a window whether it reappears because the mode that covered it has ended. The window can then keep the state
// in which the player left it, such as the position of a list:
//
//     list->AutoSettingLayout(WindowReturn::IsNow(), int(rows.size()), rows);     // in OnShowBefore or OnShowAfter
#pragma once

class WindowReturn {
public:
    static bool IsNow() { return isNow; }

    // As long as this object exists, IsNow returns `hasModeEnded`.
    explicit WindowReturn(bool hasModeEnded) { isNow = hasModeEnded; }
    ~WindowReturn() { isNow = false; }
    WindowReturn(const WindowReturn&) = delete;

private:
    static inline bool isNow = false;
};
