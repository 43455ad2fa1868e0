// Corrects the times in the server's files after the device's clock was set back. Suppose that a player sows a crop
// while the clock is a year ahead. Without the correction, the crop would then be ripe a year too late.
#pragma once

#include <string>

// Writes the current time into a file, but never replaces a later time. The server calls this every few minutes and
// when it ends.
void NoteTime(const std::string& folder);
// If the clock was set back, subtracts the difference from all future times in the server's files. Call this before the
// server reads the files.
void MakeUpForSetBack(const std::string& folder);
