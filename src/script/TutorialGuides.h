// Turns a tutorial's guides, such as arrows, into script steps that do what they ask for.
#pragma once

#include <string>

namespace TutorialGuides {

// A script step that does what the tutorial's guides show now; empty if they show nothing. If several objects match,
// each value of `tries` taps another one.
std::string FindStep(size_t tries);
// The running step of the tutorial, for debugging; empty when none runs.
std::string NameStep();

}  // namespace TutorialGuides
