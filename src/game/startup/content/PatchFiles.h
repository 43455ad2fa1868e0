// Reads and writes the lists of content files: of those that the content server offers, and of those that the device
// has. Both are a JSON list inside the XML of a VtLocalUserConfigData.
#pragma once

#include <map>
#include <set>
#include <string_view>

#include "core/files/LocalRecords.h"

struct FileWriting;

namespace PatchFiles {

using PatchList = std::vector<PatchInfo>;

// Reads the content server's list. Throws on invalid XML or JSON, or a std::runtime_error when there is no list in it.
PatchList Read(std::string_view document);

// Keeps one entry per file: the highest version, in the place of the file's first entry. Strips ".lzma" from the names.
// Names that could escape the content folder or overwrite the patcher's own files are reported and dropped; `key` names
// the list in the report.
PatchList PatchInfo_ReSetting(const PatchList& list, std::string_view key);

// The list of files on the device, and the server folder that it was last updated from. A missing or unreadable file
// reads as empty.
PatchList LoadLocalPatch();
std::shared_ptr<FileWriting> SaveLocalPatch(const PatchList& list);
std::string LoadLocalPatchVersion();
void SaveLocalPatchVersion(const std::string& folder);
void DeleteLocalPatchVersion();

// The checksums that the stored files had when they were downloaded, by file name.
using Checksums = std::map<std::string, std::string>;
std::string ChecksumOf(std::string_view content);
Checksums LoadChecksums();
void SaveChecksums(const Checksums& checksums);

// Finds the files of a list that are missing from a folder or differ from their checksum. Call this on a worker thread,
// since it reads every file.
std::set<std::string> FindDamaged(const std::string& folder, const PatchList& list, const Checksums& checksums);

}  // namespace PatchFiles
