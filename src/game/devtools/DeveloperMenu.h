// How the developers' tools are opened: F1, or three fingers held on the screen, shows a row of buttons, and F2 to F9
// open each tool directly.
#pragma once

namespace DeveloperMenu {

void Toggle();

}  // namespace DeveloperMenu
