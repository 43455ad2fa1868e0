// Makes up for a device's clock that was set back since the server last ran: whatever its files say of a time that is
// still to come now happened, or will, as long before or after this start as it did before or after the last end. So
// crops and waits go on from where they were, and nobody waits for a date that was only on the clock.
#pragma once

#include <string>

// Notes the time, unless a later one is noted: then the clock was set back while the server ran. It does so at its end,
// and now and then before, as it may be killed.
void NoteTime(const std::string& folder);
// At its start, before anything is read: changes the files if the noted time is ahead of the clock.
void MakeUpForSetBack(const std::string& folder);
