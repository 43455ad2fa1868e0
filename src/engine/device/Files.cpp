/*
 * Implements whole-file access with POSIX calls and std::filesystem, and turns their error numbers
 * into a FileResult. Read, Write, Delete, Rename, Exists and Length first wait for background
 * writing to their own paths; DeleteFolder and List concern many files and wait for all of it.
 * CurrentFolders holds the shared folder paths without a lock, while the pretended free space is
 * atomic.
 */
#include <errno.h>
#include <fcntl.h>
#include <pwd.h>
#include <sys/stat.h>
#include <sys/statvfs.h>
#include <unistd.h>

#include <array>
#include <atomic>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <mutex>

#include "engine/device/FileWriting.h"

namespace fs = std::filesystem;

namespace {

// Negative means that the real free space counts.
std::atomic<int64_t> pretendedSpace = -1;

// An errno without a case here, such as EACCES, becomes Failed. ENOTDIR counts as Missing, because
// a path that leads through a plain file can't name an existing one.
FileResult ResultOf(int error) {
    if (error == 0) return FileResult::Done;
    if (error == ENOENT || error == ENOTDIR) return FileResult::Missing;
    if (error == ENOSPC || error == EDQUOT) return FileResult::StorageFull;
    return FileResult::Failed;
}

// Threads that write the same file take turns, since they use the same temporary name.
std::mutex& TurnOf(const std::string& path) {
    // The hash spreads the paths over 32 mutexes, so nothing is created or freed per path. Two
    // paths may share a mutex and then wait for each other, so a thread must not hold two turns at
    // once.
    static std::array<std::mutex, 32> turns;
    return turns[std::hash<std::string>()(path) % turns.size()];
}

// Returns the error number, 0 for success.
int WriteNew(const std::string& path, std::string_view content) {
    // O_TRUNC discards what a crash may have left under the temporary name.
    int file = open(path.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0600);
    if (file < 0) return errno;
    int error = 0;
    const bool isEmpty = content.empty();  // an empty file needn't be flushed to the disk
    while (!content.empty() && !error) {
        // write may accept only a part: with 10,000 bytes left and 4,096 accepted, the loop goes
        // on with 5,904. After EINTR the same part is tried again.
        ssize_t written = write(file, content.data(), content.size());
        if (written >= 0)
            content.remove_prefix(size_t(written));
        else if (errno != EINTR)
            error = errno;
    }
    // Without this flush, the rename could reach the disk before the content, and a power cut
    // could leave a damaged file under the final name.
    if (!error && !isEmpty && fsync(file) != 0) error = errno;
    if (close(file) != 0 && !error) error = errno;
    return error;
}

DeviceFolders FoldersIn(const std::string& root) { return {root + "/files", root + "/game", root + "/cache"}; }

// The folder for this program's files on a desktop computer. Ignores relative paths in environment variables, because
// they would depend on the folder in which the game is started.
std::string UsualRoot() {
    const auto isAbsolute = [](const char* path) { return path && *path == '/'; };
    const std::string name = std::string("/") + program_invocation_short_name;
    if (const char* data = std::getenv("XDG_DATA_HOME"); isAbsolute(data)) return data + name;
    const char* home = std::getenv("HOME");
    if (!isAbsolute(home))
        if (const passwd* user = getpwuid(getuid())) home = user->pw_dir;
    // With HOME=/home/u and a program called "game", this gives "/home/u/.local/share/game".
    return std::string(isAbsolute(home) ? home : "/tmp") + "/.local/share" + name;
}

DeviceFolders& CurrentFolders() {
    static DeviceFolders folders = FoldersIn(UsualRoot());
    return folders;
}

}  // namespace

namespace Files {

FileResult Read(const std::string& path, std::string& content) {
    FinishWriting(path);
    content.clear();
    int file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
    if (file < 0) return ResultOf(errno);
    int error = 0;
    struct stat info{};
    if (fstat(file, &info) != 0)
        error = errno;
    else if (!S_ISREG(info.st_mode))
        error = EISDIR;
    if (!error) content.resize(size_t(info.st_size));
    size_t length = 0;
    while (!error && length < content.size()) {
        ssize_t count = read(file, content.data() + length, content.size() - length);
        if (count > 0)
            length += size_t(count);
        else if (count == 0)
            break;  // the file became shorter meanwhile
        else if (errno != EINTR)
            error = errno;
    }
    close(file);
    // After an error the caller gets no partial content.
    content.resize(error ? 0 : length);
    return ResultOf(error);
}

FileResult Write(const std::string& path, std::string_view content) {
    FinishWriting(path);
    int64_t space = pretendedSpace;
    // With 100 pretended bytes, a content of 100 bytes passes and one of 101 fails.
    if (space >= 0 && int64_t(content.size()) > space) return FileResult::StorageFull;
    std::lock_guard turn(TurnOf(path));
    std::string aside = path + ".new";
    int error = WriteNew(aside, content);
    // ENOENT means that the parent folder is missing. It is made only after this failure, so other
    // writes need no extra check.
    if (error == ENOENT) {
        if (FileResult made = MakeFolder(Parent(path)); made != FileResult::Done) return made;
        error = WriteNew(aside, content);
    }
    // rename replaces the old file in one step, but only within one file system, so the temporary
    // file lies in the same folder.
    if (!error && rename(aside.c_str(), path.c_str()) != 0) error = errno;
    if (error) unlink(aside.c_str());
    return ResultOf(error);
}

FileResult Delete(const std::string& path) {
    FinishWriting(path);
    return ResultOf(unlink(path.c_str()) == 0 ? 0 : errno);
}

FileResult DeleteFolder(const std::string& path) {
    FinishWriting();
    // remove_all would delete a plain file too, so other paths are turned away here.
    if (!IsFolder(path)) return Exists(path) ? FileResult::Failed : FileResult::Missing;
    std::error_code error;
    fs::remove_all(path, error);
    return ResultOf(error.value());
}

FileResult Rename(const std::string& from, const std::string& to) {
    FinishWriting(from);
    FinishWriting(to);
    return ResultOf(rename(from.c_str(), to.c_str()) == 0 ? 0 : errno);
}

FileResult MakeFolder(const std::string& path) {
    std::error_code error;
    fs::create_directories(path, error);
    return ResultOf(error.value());
}

FileResult Flush(const std::string& folder) {
    const int opened = open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    if (opened < 0) return ResultOf(errno);
    const int error = fsync(opened) == 0 ? 0 : errno;
    close(opened);
    return ResultOf(error);
}

bool Exists(const std::string& path) {
    FinishWriting(path);
    return access(path.c_str(), F_OK) == 0;
}

bool IsFolder(const std::string& path) {
    std::error_code error;
    return fs::is_directory(path, error);
}

std::optional<int64_t> Length(const std::string& path) {
    FinishWriting(path);
    struct stat info{};
    if (stat(path.c_str(), &info) != 0 || !S_ISREG(info.st_mode)) return std::nullopt;
    return int64_t(info.st_size);
}

std::vector<std::string> List(const std::string& folder) {
    FinishWriting();
    std::vector<std::string> names;
    std::error_code error;
    // Unlike ++, increment(error) reports a failure without throwing.
    for (fs::directory_iterator it(folder, error), end; !error && it != end; it.increment(error)) {
        names.push_back(it->path().filename().string());
    }
    std::sort(names.begin(), names.end());
    return names;
}

// "a" gives ".", "/a" gives "/", and both of these results are their own parents.
std::string Parent(const std::string& path) {
    size_t end = path.rfind('/');
    return end == std::string::npos ? "." : end == 0 ? "/" : path.substr(0, end);
}

int64_t FreeSpace(const std::string& path) {
    if (int64_t space = pretendedSpace; space >= 0) return space;
    // statvfs needs an existing path. For "/a/b/c" where only "/a" exists, this climbs to "/a".
    std::string place = path;
    while (!Exists(place) && place != "/" && place != ".") place = Parent(place);
    struct statvfs info{};
    // f_bavail leaves out blocks reserved for the superuser. 1,000 blocks of 4,096 bytes give
    // 4,096,000.
    return statvfs(place.c_str(), &info) == 0 ? int64_t(info.f_bavail) * int64_t(info.f_frsize) : 0;
}

const DeviceFolders& Folders() { return CurrentFolders(); }

void UseFolders(const std::string& root) { CurrentFolders() = FoldersIn(root); }

void PretendFreeSpace(std::optional<int64_t> bytes) { pretendedSpace = bytes.value_or(-1); }

}  // namespace Files
