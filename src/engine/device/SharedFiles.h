// Files are written for their user alone, since most of them know the player. Content is for whoever may use the
// machine.
#pragma once

#include "engine/device/Files.h"

namespace Files {

// The same as Write, but every user may read the file.
FileResult WriteShared(const std::string& path, std::string_view content);

}  // namespace Files
