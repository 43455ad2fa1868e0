// Tells a window whether it reappears because the mode that covered it has ended. Its lists then keep their position.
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
