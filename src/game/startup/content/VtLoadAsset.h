// Loads downloaded assets by bundle and asset name. Most of the game uses the helpers in core/scene/VtUtilTemplate.h
// and VtUtilBundle.h. Each load opens the bundle and closes it again. Before several loads, call LoadAssetBundle, which
// keeps the bundle open.
//
//     Ref<Asset> tree = VtLoadAsset::Get()->GetAssetBundle("Field", "Tree01", true);
#pragma once

#include "core/state/Singleton.h"
#include "game/startup/content/VtAssetBundlesMgr.h"

class BuildInfo;

// The quality of textures that come in two versions.
enum class eBundleQuality : int32_t { None = 0, High = 1, Low = 2 };
ENUM_TYPE(eBundleQuality)

class VtLoadAsset final : public VtSingleton<VtLoadAsset, BaseLoader> {
    CLASS_TYPE(VtLoadAsset)

public:
    static inline eBundleQuality Quality = eBundleQuality::High;

    // The same as Get.
    static VtLoadAsset* Instance() { return Get(); }

    // The build settings. Null if their template is missing. The game then loads nothing from bundles.
    BuildInfo* buildinfo();
    // Initialises the bundles.
    Routine Init() { return Initialize(); }

    // The name of a bundle's file. For most "raw_" bundles, it ends with the chosen quality: ".high" or ".low".
    static std::string GetAssetbundleQualityName(const std::string& bundleName);

    // Call UnloadAssetBundle once for each LoadAssetBundle. The last call closes the bundle. If unloadAllLoadedObjects
    // is set, the last call also destroys the bundle's assets.
    void LoadAssetBundle(const std::string& bundleName);
    void UnloadAssetBundle(const std::string& bundleName, bool unloadAllLoadedObjects);
    void UnloadAllAssetBundle(bool unloadAllLoadedObjects);
    void DestroyAllAssetBundle();

    // Loads an asset; null if it is missing. useCashing caches the result, even a miss.
    Ref<Asset> GetAssetBundle(const std::string& bundleName, const std::string& assetName, bool useCashing,
                              const Type& type = Asset::type);
    // Loads all assets of a bundle, and caches them. The list is empty if the bundle can't be opened.
    List<Ref<Asset>> GetAllAssetBundles(const std::string& bundleName);
    // These functions load asynchronously. They return null if the bundle can't be opened, or if a name is empty.
    std::shared_ptr<AssetRequest> GetAssetBundleAsync(const std::string& bundleName, const std::string& assetName,
                                                      const Type& type = Asset::type);
    std::shared_ptr<AssetRequest> GetAssetBundleAsyncAll(const std::string& bundleName);

    // The cache of loaded assets. Names ignore case. Assets of "raw_" bundles are never cached.
    bool IsHaveCashingObject(const std::string& bundleName, const std::string& assetName) const;
    Ref<Asset> GetCashingObject(const std::string& bundleName, const std::string& assetName) const;
    void AddCashingObject(const std::string& bundleName, const std::string& assetName, Ref<Asset> object);
    bool RemoveCashingObject(const std::string& bundleName, const std::string& assetName);
    bool ClearCashingObject(const std::string& bundleName);
    void ClearCashingObject() { CashingAssetObjectDic.clear(); }

    // For all materials below a node, replaces the shader with the current shader of the same name.
    static void refresh_shader(Node& object);

private:
    friend class VtDebugMgr;  // shows developers what is cached
    struct Kept {
        Ref<Asset> object;
        const Type* missing = nullptr;  // if set, the bundle has no asset of this class with this name
    };
    const Kept* FindKept(const std::string& bundleName, const std::string& assetName) const;
    // Returns a bundle if it is open, or null. This function doesn't open it.
    static std::shared_ptr<Bundle> GetOpen(const std::string& qualityName);

    std::unordered_map<std::string, std::unordered_map<std::string, Kept>> CashingAssetObjectDic;  // by bundle
    Ref<BuildInfo> mbuildinfo;
};
