// Plays a tutorial like somebody who only follows its guides.
#pragma once

#include <string>

namespace TutorialGuides {

// The step of a script that does what the guides show now; empty when they show nothing. Of several objects of a kind
// it takes another one at each try.
std::string FindStep(size_t tries);
// The running step of the tutorial, for people who look for a fault; empty when none runs.
std::string NameStep();

}  // namespace TutorialGuides
