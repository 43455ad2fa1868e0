// Checks the interface, as it is drawn now, for faults that a program can detect reliably. Every `shot` of a script
// runs this check. docs/scripts.md lists the rules.
#pragma once

#include <string>
#include <vector>

namespace LayoutCheck {

// One line for each fault, beginning with the path of its widget. `picture` is the file of a screenshot taken just now.
std::vector<std::string> FindFaults(const std::string& picture);

}  // namespace LayoutCheck
