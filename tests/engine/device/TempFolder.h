// A folder for the files of one test, gone with it. The device's folders lie inside it meanwhile.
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
