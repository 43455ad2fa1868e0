/*
 * Reads a whole file into a Text; a failed read gives none.
 */
#include "net/VtNetConstants.h"

#include "engine/device/Files.h"

Text VtNetConstants::FileToByteArray(const std::string& path) {
    std::string bytes;
    return Files::Read(path, bytes) == FileResult::Done ? Text(std::move(bytes)) : Text();
}
