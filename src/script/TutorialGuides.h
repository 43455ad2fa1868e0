// Plays a tutorial like somebody who only follows its guides.
#pragma once

#include <string>

namespace TutorialGuides {

// A script step that does what the tutorial's guides show now; empty if they show nothing. If several objects will do,
// `tries` chooses among them.
std::string FindStep(size_t tries);
// The running step of the tutorial, for debugging; empty when none runs.
std::string NameStep();

}  // namespace TutorialGuides
