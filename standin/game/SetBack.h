// Makes up for a device's clock that was set back between two starts of the server: whatever its files say of a time
// that is still to come now happened, or will, as long before or after this start as it did before or after the last
// end. So crops and waits go on from where they were, and nobody waits for a date that was only on the clock.
#pragma once

#include <string>

// Notes the time at the server's end.
void NoteTime(const std::string& folder);
// At its start, before anything is read: changes the files if the noted time is ahead of the clock.
void MakeUpForSetBack(const std::string& folder);
