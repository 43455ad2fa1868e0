// Locks a folder, so that two processes can't overwrite each other's files. The lock ends when the FolderLock is
// destroyed, or when the process ends or crashes.
#pragma once

#include <string>

class FolderLock {
public:
    // If the folder is missing, creates one that only the current user can open. If another process has locked the
    // folder, `waits` decides whether the constructor waits or throws std::runtime_error.
    explicit FolderLock(const std::string& folder, bool waits = false);
    ~FolderLock();
    FolderLock(const FolderLock&) = delete;

private:
    int handle = -1;  // stays -1 if the folder can't be made or opened, since there is nothing to lock
};
