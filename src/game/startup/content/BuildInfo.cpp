/*
 * Looks up where a bundle's sources lie, and edits the table behind this lookup. GetBundlePath()
 * searches BundlePathInfolist by bundle name and returns the first match, whereas the tool's
 * functions find their rows by path. The Edit functions are separate from the table: they read
 * VtSettings at each call and don't change CurrentAssetBundleLoadType.
 */
#include "game/startup/content/BuildInfo.h"

#include "game/options/VtSettings.h"

ENUM_VALUES(eAssetBuldleLoadType, {"Ftp_Bundle", 0}, {"Local_Bundle", 1}, {"Resources_Prefab", 2})
ENUM_VALUES(ePathType, {"Folder", 0}, {"File", 1}, {"SkeletonDataAsset", 2}, {"MaterialDataAsset", 3})
DESCRIBE(BundlePathInfo, void, FIELD(path), FIELD(BundleNameType), FIELD(PathType), FIELD(bfileDependOn),
         FIELD(bCombineMaterial), FIELD(DependPath), FIELD(AssetPath))
DESCRIBE(BuildInfo, Component, FIELD(IsBundleLoad), FIELD(BundlePathInfolist))
DESCRIBE(VtBuildScript, Component, FIELD(BuildNumName), FIELD(BuildAppName))

static constexpr std::string_view SOURCES = "Assets/ResourcesAssetBundle/";

Text BuildInfo::GetBundlePath(std::string_view bundleName) const {
    for (const BundlePathInfo& info : BundlePathInfolist) {
        if (info.BundleNameType != bundleName) continue;
        std::string path = info.path;
        if (info.PathType == ePathType::File) {
            std::replace(path.begin(), path.end(), '\\', '/');
            // Cuts off the file name: "ui\icons\a.png" becomes "ui/icons". Without a slash,
            // rfind() returns npos, and min() then leaves the path as it is.
            path.resize(std::min(path.rfind('/'), path.size()));
        }
        return path.starts_with(SOURCES) ? path.substr(SOURCES.size()) : path;
    }
    return nullptr;
}

void BuildInfo::AddBundlePath(const std::string& bundle, const std::string& path, ePathType kind,
                              const List<std::string>& dependPaths, const List<std::string>& assetPaths,
                              const List<std::string>& combinedMaterials) {
    auto row = std::find_if(BundlePathInfolist.begin(), BundlePathInfolist.end(),
                            [&](const BundlePathInfo& info) { return info.path == path; });
    if (row == BundlePathInfolist.end()) {
        // Only a new row takes assetPaths. An existing row keeps its AssetPath, while its bundle
        // and kind are overwritten below.
        BundlePathInfolist.push_back({.path = path, .AssetPath = assetPaths});
        row = std::prev(BundlePathInfolist.end());
    }
    row->BundleNameType = bundle;
    row->PathType = kind;
    // A file that is listed among its own dependencies only gets the flag; the list isn't stored.
    // In other cases, the paths are appended to those the row already has.
    if (kind == ePathType::File && dependPaths.Contains(path))
        row->bfileDependOn = true;
    else
        row->DependPath.insert(row->DependPath.end(), dependPaths.begin(), dependPaths.end());
    if (kind == ePathType::MaterialDataAsset && combinedMaterials.Contains(path)) row->bCombineMaterial = true;
}

void BuildInfo::DeleteBundlePath(const std::string& path) {
    // Rows are compared with the prefix put in front: "Assets/ResourcesAssetBundle/ui" removes the
    // row stored as "ui".
    std::erase_if(BundlePathInfolist,
                  [&](const BundlePathInfo& info) { return std::string(SOURCES) + info.path == path; });
}

List<std::string> BuildInfo::GetSkeletonDataAssetPath(const std::string& path, ePathType kind) const {
    for (const BundlePathInfo& info : BundlePathInfolist)
        if (info.path == path && info.PathType == kind) return info.AssetPath;
    // Null means that no row has this path and kind. A row without assets returns its own, empty
    // list.
    return nullptr;
}

eAssetBuldleLoadType BuildInfo::EditAssetBuldleLoadType() const {
    return eAssetBuldleLoadType(VtSettings::EditAssetBundleLoadType.Get());
}
int32_t BuildInfo::EditDownLoadPathType() const { return VtSettings::EditDownLoadPathType.Get(); }
int32_t BuildInfo::EditorMemoryKind() const { return VtSettings::EditorMemoryKind.Get(); }
std::string BuildInfo::EditAssetBundleCDNAddr() const { return VtSettings::EditAssetBundleCDNAddr(); }
