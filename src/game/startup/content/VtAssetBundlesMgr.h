// Opens the downloaded asset bundles and their dependencies, and counts the references to each bundle. The game uses
// this class through VtLoadAsset.
#pragma once

#include "engine/asset/Assets.h"
#include "engine/scene/Component.h"

enum class DevicePlatform : uint8_t;

struct LoadedAssetBundle {
    std::shared_ptr<Bundle> m_AssetBundle;
    int32_t m_ReferencedCount = 1;  // how many callers and other bundles need this bundle
    bool IsOpen() const { return m_AssetBundle && m_AssetBundle->IsOpen(); }
};

// The load of an asset from a bundle; a routine can wait for it.
class AssetBundleLoadOperation : public Operation {
public:
    // Advances the load. Called each frame until it returns false.
    virtual bool StepFrame() = 0;
};
class AssetBundleLoadAssetOperation : public AssetBundleLoadOperation {
public:
    // The loaded asset; null until the load is done.
    virtual Ref<Asset> GetAsset() const = 0;
    template <class T>
    Ref<T> GetAsset() const {
        Asset* asset = GetAsset().Get();
        return asset && asset->GetType().Is(T::type) ? static_cast<T*>(asset) : nullptr;
    }
};
// Loads an asset as soon as its bundle and the bundle's dependencies are open.
class AssetBundleLoadAssetOperationFull final : public AssetBundleLoadAssetOperation {
public:
    AssetBundleLoadAssetOperationFull(std::string bundleName, std::string assetName, const Type& type)
        : bundleName(std::move(bundleName)), assetName(std::move(assetName)), type(&type) {}
    bool StepFrame() override;
    Ref<Asset> GetAsset() const override { return IsDone() ? request->GetAsset() : nullptr; }
    using AssetBundleLoadAssetOperation::GetAsset;

private:
    std::string bundleName, assetName;
    const Type* type;
    std::shared_ptr<AssetRequest> request;
};

// This class and the next one pretend to load an asset or a scene from a bundle, for developers who work without
// bundles.
class AssetBundleLoadAssetOperationSimulation final : public AssetBundleLoadAssetOperation {
public:
    explicit AssetBundleLoadAssetOperationSimulation(Ref<Asset> object) : object(std::move(object)) { Finish(); }
    bool StepFrame() override { return false; }
    Ref<Asset> GetAsset() const override { return object; }
    using AssetBundleLoadAssetOperation::GetAsset;

private:
    Ref<Asset> object;
};
class AssetBundleLoadLevelSimulationOperation final : public AssetBundleLoadOperation {
public:
    AssetBundleLoadLevelSimulationOperation() { Finish(); }
    bool StepFrame() override { return false; }
};

class VtAssetBundlesMgr final : public Component {
    CLASS_TYPE(VtAssetBundlesMgr)

public:
    static constexpr const char* ManifestName = "quillbrookden";  // the bundle with the list of all bundles

    static inline std::string BaseDownloadingURL;  // the folder of the bundles
    static inline Ref<BundleManifest> AssetBundleManifestObject;
    // Whether closing a bundle removes its record. Otherwise the record is kept for reopening.
    static inline bool AssetBundleUnloadWithDestroy = true;

    // Opens the bundle that contains the manifest.
    static void Initialize(const std::string& manifestAssetBundleName);

    // Opens a bundle or adds a reference to it. Each call needs a matching unload. Names ignore case.
    static void LoadAssetBundle(const std::string& name, bool isLoadingAssetBundleManifest = false);
    // With unloadAllLoadedObjects, closing the bundle also destroys the assets that were loaded from it.
    static void UnloadAssetBundle(const std::string& name, bool unloadAllLoadedObjects);
    // The record of a bundle. Null if the bundle or one of its dependencies has not been opened.
    static const LoadedAssetBundle* GetLoadedAssetBundle(const std::string& name);
    // Sets the quality suffix in a "raw_" bundle's name to the player's chosen quality.
    static std::string RemapVariantName(const std::string& name);

    static std::shared_ptr<AssetBundleLoadAssetOperation> LoadAssetAsync(const std::string& bundleName,
                                                                         const std::string& assetName,
                                                                         const Type& type);

    // Closes and forgets every bundle, the manifest too, and destroys the loaded assets.
    static void DestroyAllAssetBundle();
    // Closes every bundle. Without unloadAllLoadedObjects, keeps the loaded assets and the bundles' records.
    static void UnloadAllAssetBundle(bool unloadAllLoadedObjects);

private:
    // The dependencies that were opened for a bundle. They are released when the bundle has no holders left.
    struct Needs {
        int32_t holders = 0;
        std::vector<std::string> bundles;
    };
    static void Open(const std::string& name);
    static void Release(const std::string& name, bool unloadAllLoadedObjects);
    void OnFrame() override;

    friend class VtDebugMgr;  // shows developers the bundles

    static inline std::map<std::string, LoadedAssetBundle> m_LoadedAssetBundles;  // by lower-case name
    static inline std::map<std::string, int32_t> m_AssetBundleCreateCountDic;     // how often each bundle was opened
    static inline std::map<std::string, Needs> m_Dependencies;
    static inline std::vector<std::shared_ptr<AssetBundleLoadOperation>> m_InProgressOperations;
};

// Loads the bundles' manifest after the patcher has downloaded the bundles.
class BaseLoader : public Component {
    CLASS_TYPE(BaseLoader)

public:
    // Loads the manifest. If that fails, tries a second time.
    Routine Initialize();

    // Fills this object with copies of a bundle's templates. Stores in fUnLoadTime how many seconds this took.
    Routine UncompressedLoad(std::string bundleName);
    float fLoadTime = 0, fUnLoadTime = 0;  // seconds

    // The folder with the bundles for a kind of device, or an empty string if there is none.
    static std::string GetPlatformFolderForAssetBundles(DevicePlatform platform);
    static bool CheckFileExists(const std::string& path);
};
