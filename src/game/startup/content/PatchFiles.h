// Reads the content server's list of files, and reads and writes the device's own list. Each list is JSON text inside
// the XML of a VtLocalUserConfigData.
#pragma once

#include <map>
#include <set>
#include <string_view>

#include "core/files/LocalRecords.h"

struct FileWriting;

namespace PatchFiles {

using PatchList = std::vector<PatchInfo>;

// Reads the content server's list. Throws an exception if the document is invalid or has no list.
PatchList Read(std::string_view document);

// Keeps only the highest version of each file, and strips ".lzma" from the file names. Reports and drops files whose
// names could lead out of the content folder or overwrite the patcher's own files. `key` names the list in the report.
PatchList PatchInfo_ReSetting(const PatchList& list, std::string_view key);

// LocalPatch is the list of the files on the device. LocalPatchVersion is the server folder that the files came from,
// such as "Patch_12/". The Load functions return an empty value if the data is missing or unreadable.
PatchList LoadLocalPatch();
std::shared_ptr<FileWriting> SaveLocalPatch(const PatchList& list);
std::string LoadLocalPatchVersion();
void SaveLocalPatchVersion(const std::string& folder);
void DeleteLocalPatchVersion();

// The checksum of each stored file at the time of its download. The keys are the file names.
using Checksums = std::map<std::string, std::string>;
std::string ChecksumOf(std::string_view content);
Checksums LoadChecksums();
void SaveChecksums(const Checksums& checksums);

// Finds the listed files that are missing from the folder or don't match their checksums. Call this on a worker thread,
// since it reads every file.
std::set<std::string> FindDamaged(const std::string& folder, const PatchList& list, const Checksums& checksums);

}  // namespace PatchFiles
