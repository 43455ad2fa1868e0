// Makes up for a device clock that was set back since the server last ran: moves the future times in its files, so that
// they are as far ahead now as they were when the server ended. Crops and waits thus go on from where they were, and
// nobody waits for a date that only the wrong clock had reached.
#pragma once

#include <string>

// Notes the time, unless a later one is noted. Called at the server's end, and now and then before, since it may be
// killed.
void NoteTime(const std::string& folder);
// Called at the server's start, before anything is read: changes the files if the noted time is ahead of the clock.
void MakeUpForSetBack(const std::string& folder);
