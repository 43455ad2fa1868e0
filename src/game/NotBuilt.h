// The body of an operation whose feature is still to be written. Its callers already use the real name, so
// `git grep NotBuilt src` lists all that is open, and whoever builds the feature only replaces the body:
//
//   void CDQuest::UpdateByNimbo(const UserQuest& quest) { NotBuilt(); }
//   bool VtTutorialManager::IsPlaying() const { return NotBuilt(false); }
#pragma once

#include <source_location>
#include <string_view>

template <class... Args>
class Event;

// Logs the calling function's name, once and not as an error.
void NotBuilt(std::source_location caller = std::source_location::current());

// The same, for an operation that has to answer something.
template <class T>
T NotBuilt(T neutral, std::source_location caller = std::source_location::current()) {
    NotBuilt(caller);
    return neutral;
}

// For tests: raised by each of these calls, with a name such as "CDQuest::UpdateByNimbo".
Event<std::string_view>& OnNotBuilt();
