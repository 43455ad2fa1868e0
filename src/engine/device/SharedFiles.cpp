/*
 * Writes the content first, then sets mode 0644; a refused mode change counts as failure.
 */
#include "engine/device/SharedFiles.h"

#include <errno.h>
#include <sys/stat.h>

FileResult Files::WriteShared(const std::string& path, std::string_view content) {
    const FileResult result = Write(path, content);
    if (result != FileResult::Done || chmod(path.c_str(), 0644) == 0) return result;
    return FileResult::Failed;
}
