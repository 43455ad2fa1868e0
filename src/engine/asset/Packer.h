// Packs assets for the game: the content baker's last step. Equal files always give equal packs.
#pragma once

#include <string>
#include <vector>

namespace Packer {

// Packs each folder in `source` into a file in `target`. The folder "builtin" holds the built-in resources. All other
// folders become bundles, and the file `manifest` lists them. If there are problems, returns them and writes nothing.
std::vector<std::string> Pack(const std::string& source, const std::string& target, const std::string& manifest);

}  // namespace Packer
