// The window as widgets and lists see it, which lie in one and know no more of it. VtUIWindow is one:
//
//     if (VtUIHostWindow* window = GetAbove<VtUIHostWindow>()) window->CloseWindow();
#pragma once

#include <string>

class VtUIListViewItem;

class VtUIHostWindow {
public:
    virtual ~VtUIHostWindow() = default;

    // Hides the window with its animation, unless it is locked.
    virtual void CloseWindow() = 0;
    virtual bool IsShowWindow() const = 0;
    // The look that the window takes when it is shown next (see VtUISubState).
    virtual void SetCustomSubState(std::string name) = 0;
    // A list view of the window has another item in the middle.
    virtual void OnListViewItemChanged(VtUIListViewItem* item) {}
};
