// The open bundles of the downloaded content. Each is open while someone holds it, and with it all that its assets may
// refer to, as the manifest lists it. The game asks VtLoadAsset, which stands before this class.
#pragma once

#include "engine/asset/Assets.h"
#include "engine/scene/Component.h"

enum class DevicePlatform : uint8_t;

struct LoadedAssetBundle {
    std::shared_ptr<Bundle> m_AssetBundle;
    int32_t m_ReferencedCount = 1;  // its holders, and the bundles that need it
    bool IsOpen() const { return m_AssetBundle && m_AssetBundle->IsOpen(); }
};

// The load of an asset from a bundle; a routine can wait for it.
class AssetBundleLoadOperation : public Operation {
public:
    // Called each frame until it answers false.
    virtual bool StepFrame() = 0;
};
class AssetBundleLoadAssetOperation : public AssetBundleLoadOperation {
public:
    // None until it is done.
    virtual Ref<Asset> GetAsset() const = 0;
    template <class T>
    Ref<T> GetAsset() const {
        Asset* asset = GetAsset().Get();
        return asset && asset->GetType().Is(T::type) ? static_cast<T*>(asset) : nullptr;
    }
};
// Begins when the bundle and all that it needs are open.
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

// What was there all along, as developers work with who have no bundles: an asset, and a scene.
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
    // Whether a bundle that is closed is forgotten. Otherwise its record stays, closed, until it is wanted again.
    static inline bool AssetBundleUnloadWithDestroy = true;

    // Opens the bundle with the manifest.
    static void Initialize(const std::string& manifestAssetBundleName);

    // Holds a bundle open until it is unloaded as often. Upper and lower case are the same.
    static void LoadAssetBundle(const std::string& name, bool isLoadingAssetBundleManifest = false);
    // With the flag, what was loaded from it is destroyed when it closes.
    static void UnloadAssetBundle(const std::string& name, bool unloadAllLoadedObjects);
    // Null unless the bundle is known and all that was opened for it.
    static const LoadedAssetBundle* GetLoadedAssetBundle(const std::string& name);
    // The quality of a raw bundle that the player has chosen, in place of the one that is named.
    static std::string RemapVariantName(const std::string& name);

    static std::shared_ptr<AssetBundleLoadAssetOperation> LoadAssetAsync(const std::string& bundleName,
                                                                         const std::string& assetName,
                                                                         const Type& type);

    // Closes every bundle and forgets it, the manifest too, and destroys what was loaded.
    static void DestroyAllAssetBundle();
    // Closes every bundle. Those that keep what was loaded stay known, and can be opened again.
    static void UnloadAllAssetBundle(bool unloadAllLoadedObjects);

private:
    // What was opened for the holders of a bundle, and goes with the last of them.
    struct Needs {
        int32_t holders = 0;
        std::vector<std::string> bundles;
    };
    static void Open(const std::string& name);
    static void Release(const std::string& name, bool unloadAllLoadedObjects);
    void OnFrame() override;

    static inline std::map<std::string, LoadedAssetBundle> m_LoadedAssetBundles;  // by name in small letters
    static inline std::map<std::string, Needs> m_Dependencies;
    static inline std::vector<std::shared_ptr<AssetBundleLoadOperation>> m_InProgressOperations;
};

// Brings the bundles into use once the device has them.
class BaseLoader : public Component {
    CLASS_TYPE(BaseLoader)

public:
    // Ends when the manifest is there, or after a second try.
    Routine Initialize();

    // Puts a copy of every template of a bundle below this object, and measures how long that takes.
    Routine UncompressedLoad(std::string bundleName);
    float fLoadTime = 0, fUnLoadTime = 0;  // seconds

    // Where builds for a kind of device keep their bundles; empty for those that have none.
    static std::string GetPlatformFolderForAssetBundles(DevicePlatform platform);
    static bool CheckFileExists(const std::string& path);
};
