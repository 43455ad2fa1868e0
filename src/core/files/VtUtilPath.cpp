/*
 * Builds paths from the device's persistent folder and remembers the last folder handed out, so
 * that a change between two calls can be reported.
 */
#include "core/files/VtUtilPath.h"

#include "core/diagnostics/VtUtilCrash.h"
#include "core/state/VtGameReset.h"
#include "engine/device/Files.h"

static std::string lastDocumentsPath;
// After this reset, the next call has nothing to compare with and reports no change.
static const VtGameReset reset(VtGameReset::Application, [] { lastDocumentsPath.clear(); });

std::string VtUtil::pathForDocuments() {
    std::string current = Files::Folders().persistent;
    if (!lastDocumentsPath.empty() && lastDocumentsPath != current)
        Crash_Exception(
            "VtUtil.pathForDocuments Error",
            "VtUtil.pathForDocuments Path Changed [ last = " + lastDocumentsPath + ", current = " + current + " ]", 2);
    return lastDocumentsPath = current;
}

std::string VtUtil::pathForDocumentsFile(std::string_view fileName) {
    // With the persistent folder "/game/files", "notes.xml" becomes "/game/notes.xml".
    return Files::Parent(Files::Folders().persistent) + "/" + std::string(fileName);
}

std::string VtUtil::pathForDocumentsFileNew(std::string_view fileName) { return pathForDocumentsFile(fileName); }
