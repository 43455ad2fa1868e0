// Turns a tutorial's guides, such as arrows, into script steps that follow the guides.
#pragma once

#include <string>

namespace TutorialGuides {

// Returns a script step that follows the current guide. Without a guide, returns an empty text. If an arrow stands for
// several objects, `tries` chooses the object.
std::string FindStep(size_t tries);
// The running step of the tutorial, for debugging; empty when none runs.
std::string NameStep();

}  // namespace TutorialGuides
