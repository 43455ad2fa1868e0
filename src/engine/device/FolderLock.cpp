#include "engine/device/FolderLock.h"

#include <errno.h>
#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <stdexcept>

#include "engine/device/Files.h"

FolderLock::FolderLock(const std::string& folder, bool waits) {
    Files::MakeFolder(folder);
    handle = open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    if (handle < 0 || flock(handle, waits ? LOCK_EX : LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK) return;
    close(handle);
    throw std::runtime_error("Another game is using this folder: " + folder);
}

FolderLock::~FolderLock() {
    if (handle >= 0) close(handle);
}
