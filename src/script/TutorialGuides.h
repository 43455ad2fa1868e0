// Finds the script steps with which a player follows a tutorial's guides, such as its arrows.
#pragma once

#include <string>

namespace TutorialGuides {

// A script step that does what the tutorial's guides show now; empty if they show nothing. If the player may choose
// among several objects, `tries` selects one.
std::string FindStep(size_t tries);
// The running step of the tutorial, for debugging; empty when none runs.
std::string NameStep();

}  // namespace TutorialGuides
