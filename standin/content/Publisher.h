// Lays out content as a content server offers it:
//
//     android.2.5.0.index      for this version of the game; holds the folder's name, Patch_3
//     Patch_3/Patch.xml        the list of the folder's files
//     Patch_3/field.lzma       a compressed bundle
#pragma once

#include <string>

namespace Publisher {

// Makes a patch number from the current time, so that later patches have higher numbers.
int NumberOfNow();

// Publishes the bundles of the folder `packs` for a version of the game, such as "android.2.5.0". Makes a new patch
// folder if a bundle has changed. Returns the name of the latest patch folder. Throws a std::runtime_error if a file
// can't be read or written.
std::string Publish(const std::string& packs, const std::string& target, const std::string& version,
                    int leastNumber = NumberOfNow());

// Compresses data into the format that the game reads.
std::string PackLzma(const std::string& data);

}  // namespace Publisher
