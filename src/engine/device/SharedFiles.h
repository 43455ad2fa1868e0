// Writes files for all users of the machine, such as the game's content. Any other file can only be read by the user
// who plays, since most of them hold the player's data.
#pragma once

#include "engine/device/Files.h"

namespace Files {

// The same as Write, but every user may read the file.
FileResult WriteShared(const std::string& path, std::string_view content);

}  // namespace Files
