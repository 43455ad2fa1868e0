// Makes up for a device's clock that was set back between two starts of the server: what grows, is built or is under
// way goes on from where it was, instead of taking so much longer.
#pragma once

#include <string>

class PlayerFiles;

// Notes the time at the server's end.
void NoteTime(const std::string& folder);
// At its start: changes the players' records if the noted time is ahead of the clock.
void MakeUpForSetBack(const std::string& folder, PlayerFiles& players);
