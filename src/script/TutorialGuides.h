// Converts a tutorial's guides, such as arrows, into script steps that follow the guides.
#pragma once

#include <string>

namespace TutorialGuides {

// Returns the script step that does what the current guide shows, such as a tap. Without a guide, returns an empty
// text. `tries` is the number of earlier tries. If an arrow can mean several objects, each try takes the next object.
std::string FindStep(size_t tries);
// The running step of the tutorial, for debugging; empty when none runs.
std::string NameStep();

}  // namespace TutorialGuides
