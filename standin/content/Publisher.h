// Lays out content as a content server offers it:
//
//     android.2.5.0.index      for this version of the game; holds the folder's name, Patch_3
//     Patch_3/Patch.xml        the list of the folder's files
//     Patch_3/field.lzma       a compressed bundle
#pragma once

#include <string>

namespace Publisher {

// Makes a patch number from the current time. A later patch thus has a higher number, even in a new build folder.
int NumberOfNow();

// Publishes a folder of packed bundles for a version of the game ("android.2.5.0") and returns the patch folder's name.
// If no bundle has changed since the last call, keeps the last patch folder. Otherwise, creates a new folder, but
// compresses only the changed bundles. Throws a std::runtime_error if a file can't be read or written.
std::string Publish(const std::string& packs, const std::string& target, const std::string& version,
                    int leastNumber = NumberOfNow());

// Compresses data into the format that the game reads.
std::string PackLzma(const std::string& data);

}  // namespace Publisher
