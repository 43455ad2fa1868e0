// Locks a folder for one process, because two would overwrite each other's files. The lock ends with the object, or
// with the process, even if that crashes.
#pragma once

#include <string>

class FolderLock {
public:
    // Makes the folder if it is missing, for this user alone. If another process has locked it, either waits for the
    // lock (`waits`) or throws std::runtime_error.
    explicit FolderLock(const std::string& folder, bool waits = false);
    ~FolderLock();
    FolderLock(const FolderLock&) = delete;

private:
    int handle = -1;  // stays -1 if the folder can't be made or opened, since there is nothing to lock
};
