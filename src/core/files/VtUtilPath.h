// Where the game's own files lie on the device.
#pragma once

#include <string>
#include <string_view>

namespace VtUtil {

// The folder of downloaded content. Sends an error report if the folder has changed since the last call.
std::string pathForDocuments();
// The path of a player's file (options, histories, notes). It is outside the content folder, which may be emptied.
std::string pathForDocumentsFile(std::string_view fileName);
// The same as pathForDocumentsFile. Used for the file with the player's options.
std::string pathForDocumentsFileNew(std::string_view fileName);

}  // namespace VtUtil
