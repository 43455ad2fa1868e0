// The interface through which widgets and lists reach their window. VtUIWindow implements it:
//
//     if (VtUIHostWindow* window = GetAbove<VtUIHostWindow>()) window->CloseWindow();
#pragma once

#include <string>

class VtUIListViewItem;

class VtUIHostWindow {
public:
    virtual ~VtUIHostWindow() = default;

    // Hides the window with an animation. Does nothing if the window is locked.
    virtual void CloseWindow() = 0;
    virtual bool IsShowWindow() const = 0;
    // The sub-state that the window takes when it is next shown (see VtUISubState).
    virtual void SetCustomSubState(std::string name) = 0;
    // Called when a slot of a list view in the window shows another entry.
    virtual void OnListViewItemChanged(VtUIListViewItem* item) {}
};
