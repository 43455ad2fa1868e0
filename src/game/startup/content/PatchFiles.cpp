/*
 * Reads, merges and stores the records of the bundles on the device, and finds damaged files. The
 * list, its version and the checksums are three XML files in the documents folder.
 * LoadLocalPatch() passes the stored list through PatchInfo_ReSetting(), which drops unusable
 * names and keeps one entry per file. SaveLocalPatch() returns an object for its write; the other
 * save functions return nothing. FindDamaged() checks a folder against a list and the known
 * checksums.
 */
#include "game/startup/content/PatchFiles.h"

#include "core/diagnostics/VtUtilCrash.h"
#include "core/files/VtUtilPath.h"
#include "core/files/VtXmlFiles.h"
#include "core/text/ReadNumber.h"
#include "core/text/Without.h"
#include "engine/base/JsonMapper.h"
#include "engine/base/XmlRecord.h"
#include "engine/device/Crypto.h"
#include "engine/device/Files.h"

namespace PatchFiles {

namespace {

constexpr const char* LocPatchXml = "LocalPatch.xml";
constexpr const char* LocPatchVersionXml = "LocalPatchVersion.xml";
constexpr const char* ChecksumsXml = "LocalPatchChecksums.xml";
using StoredChecksums = Dict<std::string, std::string>;

std::string PathOf(const char* file) { return VtUtil::pathForDocuments() + "/" + file; }

// Whether a bundle's name is a safe file name: it can't lead out of the content folder, or be the name of an XML list.
bool IsBundleName(std::string_view name) {
    // The cast matters for names with non-ASCII letters: where char is signed, their bytes would
    // be negative and fail the comparison with a space. The longest accepted name has 199 bytes.
    const bool isPlain =
        !name.empty() && name.size() < 200 && name.front() != '.' &&
        std::all_of(
            name.begin(), name.end(), [](char c) { return uint8_t(c) > ' ' && c != 127 && c != '/' && c != '\\'; });
    return isPlain && !name.ends_with(".xml");
}

// A version that can't be read as a number counts as 0, so it loses to any positive version.
int32_t NumberOf(const Text& version) { return ReadNumber<int32_t>(version).value_or(0); }

}  // namespace

PatchList Read(std::string_view document) {
    const auto wrapper = FromXml<VtLocalUserConfigData>(document);
    // The XML is only a wrapper; the list is JSON text in one of its fields. If there is no list,
    // an exception is thrown instead of returning an empty result, so callers have to expect one.
    auto list = JsonMapper::ToObject<List<PatchInfo>>(wrapper.userInfoDB_json);
    if (!list || list->IsNone()) throw std::runtime_error("there is no list of files");
    return *list;
}

PatchList PatchInfo_ReSetting(const PatchList& list, std::string_view key) {
    PatchList merged;
    // Maps each name to its index in `merged`, which stays valid when the vector grows; a pointer
    // wouldn't. "a.lzma" with version 3 and then "a" with version 5 are the same file: version 5
    // takes over the first one's place. If the versions are equal, the earlier entry stays.
    std::unordered_map<std::string, size_t> places;
    for (PatchInfo info : list) {
        info.FileName = Without(info.FileName, ".lzma");
        if (!IsBundleName(info.FileName)) {
            VtUtil::Crash_Exception("VtPatcher.PatchInfo_ReSetting Error",
                                    Format("The list {0} names no file: '{1}'", key, info.FileName), 2);
            continue;
        }
        const auto [place, isNew] = places.emplace(info.FileName, merged.size());
        if (isNew)
            merged.push_back(std::move(info));
        else if (PatchInfo& kept = merged[place->second]; NumberOf(kept.Version) < NumberOf(info.Version))
            kept = std::move(info);
    }
    return merged;
}

PatchList LoadLocalPatch() {
    List<PatchInfo> list;
    try {
        VtNetConstants::LoadJsonXml(PathOf(LocPatchXml), TypeOf<List<PatchInfo>>(), &list);
    } catch (const JsonException&) {
        return {};  // the error is in the log already; the next update downloads every file again
    }
    return PatchInfo_ReSetting(list, LocPatchXml);
}

std::shared_ptr<FileWriting> SaveLocalPatch(const PatchList& list) {
    // Converted to the type that LoadLocalPatch() names when it reads the file; the two have to
    // agree.
    const List<PatchInfo> stored = list;
    return VtNetConstants::SaveJsonXmlLater(PathOf(LocPatchXml), TypeOf<List<PatchInfo>>(), &stored);
}

std::string LoadLocalPatchVersion() {
    const auto stored = VtNetConstants::LoadXml<VtLocalUserConfigData>(PathOf(LocPatchVersionXml));
    // An empty string means that no version is stored.
    return stored ? std::string(stored->userInfoDB_json) : std::string();
}

void SaveLocalPatchVersion(const std::string& folder) {
    // Despite the field's name, the folder is stored as plain text. LoadLocalPatchVersion() reads
    // the same field.
    VtNetConstants::SaveXmlLater(PathOf(LocPatchVersionXml), VtLocalUserConfigData{folder});
}

void DeleteLocalPatchVersion() { Files::Delete(PathOf(LocPatchVersionXml)); }

// The results are stored and later compared as text. Another algorithm or spelling of the digits
// would make every file with a stored checksum look damaged.
std::string ChecksumOf(std::string_view content) { return Crypto::ToHex(Crypto::Sha1(content)); }

Checksums LoadChecksums() {
    StoredChecksums stored;
    try {
        VtNetConstants::LoadJsonXml(PathOf(ChecksumsXml), TypeOf<StoredChecksums>(), &stored);
    } catch (const JsonException&) {
        return {};  // without checksums, the game can't notice damaged files
    }
    Checksums checksums;
    for (const auto& [name, checksum] : stored) checksums[name] = checksum;
    return checksums;
}

void SaveChecksums(const Checksums& checksums) {
    StoredChecksums stored = StoredChecksums::Empty();
    for (const auto& [name, checksum] : checksums) stored[name] = checksum;
    VtNetConstants::SaveJsonXmlLater(PathOf(ChecksumsXml), TypeOf<StoredChecksums>(), &stored);
}

std::set<std::string> FindDamaged(const std::string& folder, const PatchList& list, const Checksums& checksums) {
    std::set<std::string> damaged;
    std::string content;
    for (const PatchInfo& info : list) {
        const auto known = checksums.find(info.FileName);
        const bool isRead = Files::Read(folder + "/" + info.FileName, content) == FileResult::Done;
        // A file that can't be read is always damaged, and isn't hashed. A readable file without a
        // known checksum passes, so an empty `checksums` reduces this to a test of whether the
        // files can be read.
        if (!isRead || (known != checksums.end() && known->second != ChecksumOf(content)))
            damaged.insert(info.FileName);
    }
    return damaged;
}

}  // namespace PatchFiles
