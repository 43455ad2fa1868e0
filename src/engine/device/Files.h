// Reads and writes whole files. The function Write fills a temporary file and then renames it, so a reader never sees
// half a file. The content can be text or any other bytes. Any thread may use files. No function throws exceptions.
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
// Creates or replaces a file, and makes missing parent folders. If the result isn't Done, the old file is unchanged.
FileResult Write(const std::string& path, std::string_view content);
FileResult Delete(const std::string& path);
// Removes a folder with everything in it.
FileResult DeleteFolder(const std::string& path);
// Renames a file, replacing any file that has the new name.
FileResult Rename(const std::string& from, const std::string& to);
FileResult MakeFolder(const std::string& path);
// After Flush, a power cut can't undo earlier writes, renames and deletions in the folder. Write doesn't call Flush.
FileResult Flush(const std::string& folder);
bool Exists(const std::string& path);
bool IsFolder(const std::string& path);
// The length of a file in bytes; none if there is no such file.
std::optional<int64_t> Length(const std::string& path);
// The sorted names (not paths) of the files and folders in `folder`. Empty if `folder` doesn't exist.
std::vector<std::string> List(const std::string& folder);

// A path without its last part: "/a/b" of "/a/b/c".
std::string Parent(const std::string& path);

// The free bytes on a path's file system, 0 if unknown.
int64_t FreeSpace(const std::string& path);

const DeviceFolders& Folders();
// Changes the DeviceFolders to subfolders of `root`. Call this only while no other thread uses files, as at start-up.
void UseFolders(const std::string& root);
// For tests: pretends that only this many bytes are free, so that larger writes fail. Passing nullopt restores the real
// value.
void PretendFreeSpace(std::optional<int64_t> bytes);

}  // namespace Files
