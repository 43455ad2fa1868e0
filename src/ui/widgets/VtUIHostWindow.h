// The interface through which widgets and lists reach their window. VtUIWindow implements it:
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
    // The sub-state that the window takes when it is next shown (see VtUISubState).
    virtual void SetCustomSubState(std::string name) = 0;
    // Called when a list view of the window has a new centre item.
    virtual void OnListViewItemChanged(VtUIListViewItem* item) {}
};
