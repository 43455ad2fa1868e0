// The menu of the developers' tools. F1 or a long press with three fingers shows or hides the menu. F2 to F9 open the
// tools directly.
#pragma once

namespace DeveloperMenu {

void Toggle();

}  // namespace DeveloperMenu
