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
// Lets the game save when the X server ends, for example at a logout. Without this, Xlib would end the game at once.
// A timer ends the game after ten seconds, since a library call may wait for the X server forever.
void SurviveDisconnect();
// Whether the X server has ended. From then on the window can't be used any more.
bool IsGone();
// Runs an action that may cause an X server error, for example because a driver is missing. Normally, such an error
// ends the program. This function ignores the error.
void Try(const std::function<void()>& action);
// Shows a message box that says why the game can't start. If neither zenity nor kdialog is installed, the box shows the
// English text, since SDL's own message box can show only Latin letters.
void ShowError(const std::string& title, const std::string& text, const std::string& english);

}  // namespace Desktop
