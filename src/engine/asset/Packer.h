// Packs assets for the game: the content baker's last step. Equal files always give equal packs.
#pragma once

#include <string>
#include <vector>

namespace Packer {

// Packs each folder in `source` into a file in `target` with the folder's name in lower case. The folder "builtin"
// holds the built-in resources. All other folders become bundles. One more bundle, named `manifest`, lists them in its
// asset "AssetBundleManifest". Returns the problems found. If the sources have problems, nothing is written.
std::vector<std::string> Pack(const std::string& source, const std::string& target, const std::string& manifest);

}  // namespace Packer
