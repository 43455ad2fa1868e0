/*
 * Takes an flock on the folder itself, so no lock file is needed, and holds it for as long as the
 * descriptor stays open.
 */
#include "engine/device/FolderLock.h"

#include <errno.h>
#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <stdexcept>

#include "engine/device/Files.h"

FolderLock::FolderLock(const std::string& folder, bool waits) {
    const bool isNew = !Files::Exists(folder);
    Files::MakeFolder(folder);
    if (isNew) chmod(folder.c_str(), 0700);  // another user who could read the folder could also lock it
    handle = open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    if (handle < 0 || flock(handle, waits ? LOCK_EX : LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK) return;
    // The destructor doesn't run after a constructor throws, so the descriptor must be closed
    // here.
    close(handle);
    throw std::runtime_error("Another game is using this folder: " + folder);
}

FolderLock::~FolderLock() {
    if (handle >= 0) close(handle);
}
