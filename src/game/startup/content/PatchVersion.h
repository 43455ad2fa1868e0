// Content in numbered versions, "VER_01_002": the scheme of the tools that publish it step by step. A document lists
// the versions:
//
//     <VERSIONS><PATCH LastVersion="VER_01_002"/><MAJOR value="1"><MINOR value="1"/><MINOR
//     value="2"/></MAJOR></VERSIONS>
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
    // False, and nothing changes, for what is no version's name.
    static bool setVersion(const std::string& name);
    // Whether the device needs nothing of a version. What is no name needs nothing.
    static bool isEqualToLocalVersion(const std::string& name);

    // The versions of a document; an empty node for what it doesn't list.
    static pugi::xml_node getMajorNode(const pugi::xml_document& document, int32_t major);
    static pugi::xml_node getVersionNode(const pugi::xml_document& document, int32_t major, int32_t minor);
    static bool removeVersionNode(pugi::xml_document& document, int32_t major, int32_t minor);
    // The one before the last version: "VER_00_000" when that is the first, empty when the document doesn't list it.
    static std::string getPreviousVersion(const std::string& path);
    // Those that follow a version in its major one.
    static std::vector<std::string> getPatchList(const pugi::xml_document& document, int32_t major, int32_t minor);

    // The versions of single bundles, as the device keeps them.
    static std::map<std::string, int32_t> getAssetBundleVerList();
    static bool setAssetBundleVerList(const std::map<std::string, int32_t>& versions);

private:
    static inline int32_t majorVersion = 0, minorVersion = 0;
};
