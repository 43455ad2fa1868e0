// Packs assets for the game: the content baker's last step. Equal files always give equal packs.
#pragma once

#include <string>
#include <vector>

namespace Packer {

// Packs each folder of `source` into a file of `target` that has its name in lower case; the folder "builtin" holds the
// built-in resources, all others are bundles. One more bundle, named `manifest`, has the list of them as its asset
// "AssetBundleManifest". Returns the problems found; if the sources have any, nothing is written.
std::vector<std::string> Pack(const std::string& source, const std::string& target, const std::string& manifest);

}  // namespace Packer
