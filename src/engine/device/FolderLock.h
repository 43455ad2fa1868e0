// Keeps a folder to one process, because two would overwrite each other's files. It ends with the object, and with the
// process however that ends.
#pragma once

#include <string>

class FolderLock {
public:
    // Makes the folder if it is missing. When somebody else has it, waits for them or throws std::runtime_error.
    explicit FolderLock(const std::string& folder, bool waits = false);
    ~FolderLock();
    FolderLock(const FolderLock&) = delete;

private:
    int handle = -1;  // also where the folder can't be made or locked, and so nothing can be overwritten
};
