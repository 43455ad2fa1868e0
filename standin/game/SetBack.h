// Makes up for a device clock that was set back since the server last ran: moves the future times in the server's
// files, so that they are as far ahead now as they were when the server ended. Otherwise a crop sown under the wrong
// clock, for example, would only ripen when the right clock reaches that date.
#pragma once

#include <string>

// Writes the current time into a file, unless the file has a later one. Called when the server ends, and now and then
// before, since the server may be killed.
void NoteTime(const std::string& folder);
// Called when the server starts, before it reads anything. Moves the times in its files back if the time that NoteTime
// last wrote is ahead of the clock.
void MakeUpForSetBack(const std::string& folder);
