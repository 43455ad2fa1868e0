// The build's settings say where the content comes from, and which sources went into which bundle.
#pragma once

#include "engine/scene/Component.h"

// Ftp_Bundle: the patcher downloads the bundles. Local_Bundle: the bundles are already on the device. Resources_Prefab:
// the game has no bundles.
enum class eAssetBuldleLoadType : int32_t { Ftp_Bundle = 0, Local_Bundle = 1, Resources_Prefab = 2 };
ENUM_TYPE(eAssetBuldleLoadType)
enum class ePathType : int32_t { Folder = 0, File = 1, SkeletonDataAsset = 2, MaterialDataAsset = 3 };
ENUM_TYPE(ePathType)

// A file or folder whose assets go into a bundle.
struct BundlePathInfo {
    std::string path;  // below "Assets/ResourcesAssetBundle/"
    std::string BundleNameType;
    ePathType PathType = ePathType::Folder;
    bool bfileDependOn = false;
    bool bCombineMaterial = false;
    List<std::string> DependPath = List<std::string>::Empty();
    List<std::string> AssetPath = List<std::string>::Empty();
    RECORD_TYPE(BundlePathInfo)
};

class BuildInfo final : public Component {
    CLASS_TYPE(BuildInfo)

public:
    static constexpr eAssetBuldleLoadType CurrentAssetBundleLoadType = eAssetBuldleLoadType::Ftp_Bundle;

    bool IsBundleLoad = false;  // whether assets come from bundles; VtLoadAsset sets it to true
    List<BundlePathInfo> BundlePathInfolist;

    // The folder with the bundle's sources, below "Assets/ResourcesAssetBundle/". Null if the bundle isn't listed.
    Text GetBundlePath(std::string_view bundleName) const;

    // For a bundling tool; the game doesn't call these functions. If BundlePathInfolist has an entry for `path`,
    // AddBundlePath updates this entry. For DeleteBundlePath, `path` must begin with "Assets/ResourcesAssetBundle/".
    void AddBundlePath(const std::string& bundle, const std::string& path, ePathType kind,
                       const List<std::string>& dependPaths, const List<std::string>& assetPaths,
                       const List<std::string>& combinedMaterials);
    void DeleteBundlePath(const std::string& path);
    List<std::string> GetSkeletonDataAssetPath(const std::string& path, ePathType kind) const;

    // A developer's local overrides.
    eAssetBuldleLoadType EditAssetBuldleLoadType() const;
    int32_t EditDownLoadPathType() const;
    int32_t EditorMemoryKind() const;
    std::string EditAssetBundleCDNAddr() const;
};

// The build's number and name.
class VtBuildScript final : public Component {
    CLASS_TYPE(VtBuildScript)

public:
    std::string BuildNumName = "0.0.0";
    std::string BuildAppName = "quillbrookden";
};
