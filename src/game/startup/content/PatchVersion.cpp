/*
 * Converts version names to pairs of numbers and back, and uses the pairs to compare versions and
 * to search a version document. Most queries take a document that the caller has loaded, while
 * getPreviousVersion loads its own. The device's version is held in two static numbers that
 * setVersion fills. The last two methods read and write a separate list with one version number
 * per bundle.
 */
#include "game/startup/content/PatchVersion.h"

#include <charconv>
#include <optional>
#include <pugixml.hpp>

#include "core/files/VtUtilPath.h"
#include "core/files/XmlTool.h"

namespace {

struct Version {
    int32_t major = 0, minor = 0;
    // Compares major before minor because the fields are declared in that order, so 2.0 is later
    // than 1.9.
    auto operator<=>(const Version&) const = default;
    std::string Name() const {
        const auto digits = [](int32_t number, size_t count) {
            const std::string text = std::to_string(number);
            // The min keeps the padding from going below zero: 7 with a count of 3 becomes "007",
            // while 1234 stays "1234".
            return std::string(count - std::min(count, text.size()), '0') + text;
        };
        return "VER_" + digits(major, 2) + "_" + digits(minor, 3);
    }
};

int32_t NumberOf(std::string_view text) {
    // The number stays 0 if the text doesn't start with digits or the value doesn't fit.
    int32_t number = 0;
    std::from_chars(text.data(), text.data() + text.size(), number);
    return number;
}

// Reads a version's name; none if it has fewer than three parts.
std::optional<Version> Read(std::string_view name) {
    const size_t first = name.find('_'), second = first == name.npos ? first : name.find('_', first + 1);
    if (second == name.npos) return std::nullopt;
    // In "VER_01_002" the underscores are at 3 and 6, so the parts are "01" and "002", read as 1
    // and 2. The text before the first underscore isn't checked.
    return Version{NumberOf(name.substr(first + 1, second - first - 1)), NumberOf(name.substr(second + 1))};
}

int32_t ValueOf(const pugi::xml_node& node) { return node.attribute("value").as_int(); }

std::string VersionListPath() { return VtUtil::pathForDocuments() + "/" + CommonPatcherData::abverListFN; }

}  // namespace

bool PatchVersion::setVersion(const std::string& name) {
    const std::optional<Version> version = Read(name);
    if (!version) return false;
    majorVersion = version->major;
    minorVersion = version->minor;
    return true;
}

bool PatchVersion::isEqualToLocalVersion(const std::string& name) {
    const std::optional<Version> version = Read(name);
    return !version || Version{majorVersion, minorVersion} >= *version;
}

pugi::xml_node PatchVersion::getMajorNode(const pugi::xml_document& document, int32_t major) {
    for (const pugi::xml_node& node : document.child("VERSIONS").children("MAJOR"))
        if (ValueOf(node) == major) return node;
    return {};
}

pugi::xml_node PatchVersion::getVersionNode(const pugi::xml_document& document, int32_t major, int32_t minor) {
    for (const pugi::xml_node& node : getMajorNode(document, major).children())
        if (ValueOf(node) == minor) return node;
    return {};
}

bool PatchVersion::removeVersionNode(pugi::xml_document& document, int32_t major, int32_t minor) {
    return getMajorNode(document, major).remove_child(getVersionNode(document, major, minor));
}

std::string PatchVersion::getPreviousVersion(const std::string& path) {
    const std::shared_ptr<pugi::xml_document> document = XmlTool::loadXml(path);
    if (!document) return "";
    const pugi::xml_node versions = document->child("VERSIONS");
    const std::optional<Version> last = Read(versions.child("PATCH").attribute("LastVersion").value());
    Version previous;
    for (const pugi::xml_node& major : versions.children("MAJOR"))
        for (const pugi::xml_node& minor : major.children()) {
            const Version version{ValueOf(major), ValueOf(minor)};
            if (last == version) return previous.Name();
            // The order of the document decides, not a sort: with 1.1 and 1.2 listed and a
            // LastVersion of 1.2, the first pass stores 1.1 and the second returns "VER_01_001".
            // Higher major numbers than LastVersion's are skipped.
            if (last && version.major <= last->major) previous = version;
        }
    return "";
}

std::vector<std::string> PatchVersion::getPatchList(const pugi::xml_document& document, int32_t major, int32_t minor) {
    std::vector<std::string> names;
    // Takes the siblings after the given version, so the document must list minor versions in
    // ascending order. An unlisted version gives an empty node, and so an empty list.
    for (pugi::xml_node node = getVersionNode(document, major, minor).next_sibling(); node; node = node.next_sibling())
        names.push_back(Version{major, ValueOf(node)}.Name());
    return names;
}

std::map<std::string, int32_t> PatchVersion::getAssetBundleVerList() {
    std::map<std::string, int32_t> versions;
    const std::shared_ptr<pugi::xml_document> document = XmlTool::loadXml(VersionListPath());
    if (!document) return versions;
    // The root's spelling must match the one in setAssetBundleVerList, or the stored list reads as
    // empty.
    for (const pugi::xml_node& file : document->child("AssetBundleVerison").children("FILE"))
        versions[file.attribute("name").value()] = file.attribute("version").as_int();
    return versions;
}

bool PatchVersion::setAssetBundleVerList(const std::map<std::string, int32_t>& versions) {
    pugi::xml_document document;
    pugi::xml_node declaration = document.append_child(pugi::node_declaration);
    declaration.append_attribute("version") = "1.0";
    declaration.append_attribute("encoding") = "UTF-8";
    pugi::xml_node root = document.append_child("AssetBundleVerison");
    for (const auto& [name, version] : versions) {
        pugi::xml_node file = root.append_child("FILE");
        file.append_attribute("name") = name.c_str();
        file.append_attribute("version") = version;
    }
    return XmlTool::writeXml(VersionListPath(), document);
}
