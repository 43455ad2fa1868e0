// Only the user may read the game's files, since most of them hold the player's data. Content is for everybody who may
// use the machine.
#pragma once

#include "engine/device/Files.h"

namespace Files {

// The same as Write, but every user may read the file.
FileResult WriteShared(const std::string& path, std::string_view content);

}  // namespace Files
