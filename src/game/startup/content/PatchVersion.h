// Versions of the game's content, such as "VER_01_002". A document lists them:
//
//     <VERSIONS><PATCH LastVersion="VER_01_002"/>
//     <MAJOR value="1"><MINOR value="1"/><MINOR value="2"/></MAJOR></VERSIONS>
#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

namespace pugi {
class xml_document;
class xml_node;
}  // namespace pugi

struct CommonPatcherData {
    static constexpr const char* lastVersionRepo = "latest";
    static constexpr const char* patchVersionFN = "patch.xml";
    static constexpr const char* assetbundleFN = "assets.xml";
    static constexpr const char* cnfFN = "ABConfig.xml";
    static constexpr const char* repoPath = "sample";
    static constexpr const char* abverListFN = "ABVerList.xml";
};

class PatchVersion {
public:
    // The version that the device has.
    static int32_t major() { return majorVersion; }
    static int32_t minor() { return minorVersion; }
    // Sets the version that the device has. Returns false and changes nothing for an invalid version name.
    static bool setVersion(const std::string& name);
    // Whether the device has this version or a later one. True for an invalid name.
    static bool isEqualToLocalVersion(const std::string& name);

    // Find a version in a document. The node is empty if the version isn't listed.
    static pugi::xml_node getMajorNode(const pugi::xml_document& document, int32_t major);
    static pugi::xml_node getVersionNode(const pugi::xml_document& document, int32_t major, int32_t minor);
    static bool removeVersionNode(pugi::xml_document& document, int32_t major, int32_t minor);  // false if not listed
    // The version before the document's LastVersion. If LastVersion is the first version, the result is "VER_00_000".
    // If the document doesn't list LastVersion, the result is empty.
    static std::string getPreviousVersion(const std::string& path);
    // Lists the versions that are later than major.minor and have the same major number.
    static std::vector<std::string> getPatchList(const pugi::xml_document& document, int32_t major, int32_t minor);

    // Load and store the version number of each bundle on the device.
    static std::map<std::string, int32_t> getAssetBundleVerList();
    static bool setAssetBundleVerList(const std::map<std::string, int32_t>& versions);

private:
    static inline int32_t majorVersion = 0, minorVersion = 0;
};
