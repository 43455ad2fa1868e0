// Assets of the downloaded content by the names of their bundle and their own. A bundle is opened for each load and
// closed again, unless someone holds it open; what is wanted again soon can be kept loaded. Most of the game asks by
// the functions of core/VtUtilTemplate.h and VtUtilBundle.h.
//
//     Ref<Asset> tree = VtLoadAsset::Get()->GetAssetBundle("Field", "Tree01", true);
#pragma once

#include "core/Singleton.h"
#include "game/startup/content/VtAssetBundlesMgr.h"

class BuildInfo;

// The quality of the textures that exist twice.
enum class eBundleQuality : int32_t { None = 0, High = 1, Low = 2 };
ENUM_TYPE(eBundleQuality)

class VtLoadAsset final : public VtSingleton<VtLoadAsset, BaseLoader> {
    CLASS_TYPE(VtLoadAsset)

public:
    static inline eBundleQuality Quality = eBundleQuality::High;

    // The same as Get.
    static VtLoadAsset* Instance() { return Get(); }

    // What the build knows of itself; null when its template is missing, and then nothing comes from bundles.
    BuildInfo* buildinfo();
    // Brings the bundles into use.
    Routine Init() { return Initialize(); }

    // The name of a bundle's file, in the chosen quality where there are several.
    static std::string GetAssetbundleQualityName(const std::string& bundleName);

    // Holds a bundle open until it is unloaded as often. With the flag, what was loaded from it goes when it closes.
    void LoadAssetBundle(const std::string& bundleName);
    void UnloadAssetBundle(const std::string& bundleName, bool unloadAllLoadedObjects);
    void UnloadAllAssetBundle(bool unloadAllLoadedObjects);
    void DestroyAllAssetBundle();

    // An asset, or none. With useCashing it stays loaded, and "none" is remembered, too.
    Ref<Asset> GetAssetBundle(const std::string& bundleName, const std::string& assetName, bool useCashing,
                              const Type& type = Asset::type);
    // All assets of a bundle, which then stay loaded; none without a name.
    List<Ref<Asset>> GetAllAssetBundles(const std::string& bundleName);
    // The same over the next frames; null when there is nothing to wait for.
    std::shared_ptr<AssetRequest> GetAssetBundleAsync(const std::string& bundleName, const std::string& assetName,
                                                      const Type& type = Asset::type);
    std::shared_ptr<AssetRequest> GetAssetBundleAsyncAll(const std::string& bundleName);

    // What stays loaded. Names are compared without regard to case; raw bundles are never kept.
    bool IsHaveCashingObject(const std::string& bundleName, const std::string& assetName) const;
    Ref<Asset> GetCashingObject(const std::string& bundleName, const std::string& assetName) const;
    void AddCashingObject(const std::string& bundleName, const std::string& assetName, Ref<Asset> object);
    bool RemoveCashingObject(const std::string& bundleName, const std::string& assetName);
    bool ClearCashingObject(const std::string& bundleName);
    void ClearCashingObject() { CashingAssetObjectDic.clear(); }

    // Gives the materials of everything below an object the shaders that the game has under their names.
    static void refresh_shader(Node& object);

private:
    struct Kept {
        Ref<Asset> object;
        const Type* missing = nullptr;  // there was no asset of this class
    };
    const Kept* FindKept(const std::string& bundleName, const std::string& assetName) const;
    // The open bundle, held by whoever asked for it before; null when it can't be opened.
    static std::shared_ptr<Bundle> GetOpen(const std::string& qualityName);

    std::unordered_map<std::string, std::unordered_map<std::string, Kept>> CashingAssetObjectDic;  // by bundle
    Ref<BuildInfo> mbuildinfo;
};
