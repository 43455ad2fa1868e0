// Packs assets for the game: the content baker's last step. Equal files always give equal packs.
#pragma once

#include <string>
#include <vector>

namespace Packer {

// Packs each folder in `source` into a file in `target`, which gets the folder's name in lower case. The folder
// "builtin" holds the built-in resources, all others are bundles. One more bundle, named `manifest`, has a single asset
// "AssetBundleManifest", the list of bundles. Returns the problems found; if the sources have any, nothing is written.
std::vector<std::string> Pack(const std::string& source, const std::string& target, const std::string& manifest);

}  // namespace Packer
