// Where the game's own files lie on the device.
#pragma once

#include <string>
#include <string_view>

namespace VtUtil {

// The folder of downloaded content. A change of it while the game runs is reported.
std::string pathForDocuments();
// A file of the player's: options, histories, notes. They lie above the content, which may be emptied.
std::string pathForDocumentsFile(std::string_view fileName);
// The same for the options, which must stay also where a device empties the folder of the other files.
std::string pathForDocumentsFileNew(std::string_view fileName);

}  // namespace VtUtil
