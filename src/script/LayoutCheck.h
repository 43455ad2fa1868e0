// Looks at the interface as it is drawn now, for faults that a machine can tell for sure. Every `shot` of a script runs
// it. docs/scripts.md lists the rules.
#pragma once

#include <string>
#include <vector>

namespace LayoutCheck {

// One line for each fault, which begins with the object's path. The file is a picture of the screen, taken just now.
std::vector<std::string> FindFaults(const std::string& picture);

}  // namespace LayoutCheck
