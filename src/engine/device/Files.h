// Files of the device, always whole: read into memory, or written aside and renamed, so that a reader never
// finds half a file. Bytes and texts alike are held in std::string. Any thread may call these; nothing throws.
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
    Failed  // no right to it, not a file, broken device
};

// Where the device lets the game keep its files. None ends with "/".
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
// Removes a folder with all in it.
FileResult DeleteFolder(const std::string& path);
// Gives a file another name, replacing one that has it: to keep an unreadable file aside, for example.
FileResult Rename(const std::string& from, const std::string& to);
FileResult MakeFolder(const std::string& path);
bool Exists(const std::string& path);
bool IsFolder(const std::string& path);
// The length of a file in bytes, or none without one.
std::optional<int64_t> Length(const std::string& path);
// The names (not paths) of what a folder holds, sorted; empty without the folder.
std::vector<std::string> List(const std::string& folder);

// A path without its last part: "/a/b" of "/a/b/c".
std::string Parent(const std::string& path);

// The bytes left where a path lies, 0 when it can't be told.
int64_t FreeSpace(const std::string& path);

const DeviceFolders& Folders();
// Lays the three folders inside one: at the start of the program, and by each test that writes files. No other
// thread may use files meanwhile.
void UseFolders(const std::string& root);
// For tests: the device claims to have only so many bytes left, and larger files don't fit. None: the truth.
void PretendFreeSpace(std::optional<int64_t> bytes);

}  // namespace Files
