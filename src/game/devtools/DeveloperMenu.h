// How the developers' tools are opened: F1, or three fingers held on the screen, shows a row of buttons, and F2 to F8
// open each tool directly.
#pragma once

#include <string_view>

namespace DeveloperMenu {

void Toggle();
// Opens a tool, or closes it: "Log", "Objects", "Memory", "Console", "Cheats", "Figures" or "Login".
void ToggleTool(std::string_view name);

}  // namespace DeveloperMenu
