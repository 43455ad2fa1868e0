// Lays out content as a content server offers it: an index for each version of the game, which names a folder with the
// list of its files and the compressed bundles.
//
//     android.2.5.0.index      Patch_3
//     Patch_3/Patch.xml
//     Patch_3/field.lzma
#pragma once

#include <string>

namespace Publisher {

// Publishes the bundles of a folder, as the packer writes them, for a version of the game ("android.2.5.0"), and
// answers the folder's name. Unchanged content keeps its folder; a new one takes over the files that are the same.
// Throws a std::runtime_error when a file can't be read or written.
std::string Publish(const std::string& packs, const std::string& target, const std::string& version);

// Compresses data as the game reads it.
std::string PackLzma(const std::string& data);

}  // namespace Publisher
