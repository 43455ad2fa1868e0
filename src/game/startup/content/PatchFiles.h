// The lists of content files: the one that the content server offers, and the one of what the device has. Both are a
// JSON list inside the XML of a VtLocalUserConfigData.
#pragma once

#include <map>
#include <set>
#include <string_view>

#include "core/LocalRecords.h"

namespace PatchFiles {

using PatchList = std::vector<PatchInfo>;

// Reads the content server's list. Throws what the readers of XML and JSON throw, or a std::runtime_error when there is
// no list in it.
PatchList Read(std::string_view document);

// One entry for each file: the one with the highest version, at the place where the name stands first. Names lose their
// ".lzma". Entries whose name could lead out of the content's folder, or to the patcher's own files, are reported and
// left out; `key` names the list in the report.
PatchList PatchInfo_ReSetting(const PatchList& list, std::string_view key);

// The name under which a file lies on the device.
std::string WithoutLzma(std::string name);

// What the device has, and the folder of the content server that it took over last. Missing or unreadable files are an
// empty list and an empty text; writing answers whether the device took it.
PatchList LoadLocalPatch();
bool SaveLocalPatch(const PatchList& list);
std::string LoadLocalPatchVersion();
bool SaveLocalPatchVersion(const std::string& folder);
void DeleteLocalPatchVersion();

// The checksum of each stored file as it was downloaded, by its name.
using Checksums = std::map<std::string, std::string>;
std::string ChecksumOf(std::string_view content);
Checksums LoadChecksums();
bool SaveChecksums(const Checksums& checksums);

// The files of a list that are missing from a folder or differ from their checksum. Reads them all: for a worker.
std::set<std::string> FindDamaged(const std::string& folder, const PatchList& list, const Checksums& checksums);

}  // namespace PatchFiles
