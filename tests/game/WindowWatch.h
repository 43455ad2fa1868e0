// Calls a function when a window of one type opens. Then closes the window, so that it covers nothing.
#pragma once

#include "ui/window/VtUIWindow.h"

class WindowWatch {
public:
    WindowWatch(eVtWindowType watched, std::function<void()> onOpened)
        : listener([=](VtUIWindow& window, eVtWindowType type, VtUIWindow::UIState, VtUIWindow::UIState state) {
              if (type != watched || state != VtUIWindow::UIState::ShowAction) return;
              onOpened();
              window.ForceCloseWindow();
          }) {
        VtUIWindow::OnWindowStateChanged.Add(listener);
    }
    WindowWatch(const WindowWatch&) = delete;
    ~WindowWatch() { VtUIWindow::OnWindowStateChanged.Remove(listener); }

private:
    const Callback<VtUIWindow&, eVtWindowType, VtUIWindow::UIState, VtUIWindow::UIState> listener;
};
