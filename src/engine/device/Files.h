// Whole-file access. Writes go to a temporary file that is then renamed, so a reader never sees half a file. Both bytes
// and text are held in std::string. Thread-safe; nothing throws.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

enum class FileResult {
    Done,
    Missing,
    StorageFull,
    Failed  // no permission, not a file, or an I/O error
};

// Where the device lets the game keep its files. The paths don't end with "/".
struct DeviceFolders {
    std::string persistent;   // kept until the game is removed
    std::string application;  // the installed game's own data
    std::string cache;        // the device may empty it at any time
};

namespace Files {

FileResult Read(const std::string& path, std::string& content);
// Replaces the file, or leaves it as it was when the result isn't Done. Makes missing folders above it.
FileResult Write(const std::string& path, std::string_view content);
FileResult Delete(const std::string& path);
// Removes a folder with everything in it.
FileResult DeleteFolder(const std::string& path);
// Renames a file, replacing any file that has the new name.
FileResult Rename(const std::string& from, const std::string& to);
FileResult MakeFolder(const std::string& path);
// Flushes a folder's changes (files written, renamed or deleted) to the disk, so that they survive a power cut. Write
// doesn't flush the folder, which would double its time. So after a power cut, a file is whole, but may be the old one.
FileResult Flush(const std::string& folder);
bool Exists(const std::string& path);
bool IsFolder(const std::string& path);
// The length of a file in bytes; none if there is no such file.
std::optional<int64_t> Length(const std::string& path);
// The names (not paths) of what a folder holds, sorted; empty if there is no such folder.
std::vector<std::string> List(const std::string& folder);

// A path without its last part: "/a/b" of "/a/b/c".
std::string Parent(const std::string& path);

// The free bytes on a path's file system, 0 if unknown.
int64_t FreeSpace(const std::string& path);

const DeviceFolders& Folders();
// Puts all DeviceFolders under one root. Called at start-up and by tests that write files, while no other thread uses
// files.
void UseFolders(const std::string& root);
// For tests: fakes the free space, so that larger writes fail. None restores the real value.
void PretendFreeSpace(std::optional<int64_t> bytes);

}  // namespace Files
