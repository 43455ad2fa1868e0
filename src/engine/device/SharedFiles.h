// Writes files that all users of the machine may read, such as the game's content. Everything else is written for the
// current user alone, since it is mostly the player's data.
#pragma once

#include "engine/device/Files.h"

namespace Files {

// The same as Write, but every user may read the file.
FileResult WriteShared(const std::string& path, std::string_view content);

}  // namespace Files
