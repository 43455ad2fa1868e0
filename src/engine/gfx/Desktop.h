// Functions for the game's window, for desktop computers only.
#pragma once

#include <functional>
#include <string>

class Texture;

namespace Desktop {

// Sets the picture that the desktop shows for the open window.
void SetIcon(const Texture& picture);
// Brings the open window to the front, even if it is minimised. Some desktops only mark it in the taskbar.
void RaiseWindow();
// Sets whether the desktop may darken and lock the screen while nobody touches anything.
void AllowScreenSaver(bool isAllowed);
// When the X server ends, as at a logout, Xlib normally ends the program at once. This gives the program ten seconds to
// save. Then a timer ends it, since a library call that waits for the X server may never return.
void SurviveDisconnect();
// Whether the X server has ended. From then on the window can't be used any more.
bool IsGone();
// Runs an action for which this machine may have no driver. If the X server reports an error, only the action fails;
// normally, such an error ends the program.
void Try(const std::function<void()>& action);
// Shows a message box that says why the game can't start. It needs no window; without a desktop nothing happens. If the
// desktop has no program for such boxes, only Latin letters can be shown, so the box has the English text.
void ShowError(const std::string& title, const std::string& text, const std::string& english);

}  // namespace Desktop
