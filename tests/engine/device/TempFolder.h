// A temporary folder for one test. It holds the device's folders, and is deleted afterwards.
#pragma once

#include <stdlib.h>

#include "engine/device/Files.h"

struct TempFolder {
    std::string path;

    TempFolder() {
        char name[] = "/tmp/device-XXXXXX";
        path = mkdtemp(name);
        Files::UseFolders(path);
    }
    ~TempFolder() {
        Files::PretendFreeSpace(std::nullopt);
        Files::DeleteFolder(path);
    }
};
