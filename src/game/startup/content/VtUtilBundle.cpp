/*
 * Turns asset paths and bundle kinds into plain names and passes the requests on to the shared
 * VtLoadAsset. The load functions get it through Loader(), so in a build that doesn't load from
 * bundles they return null without trying anything. Releasing skips that build check and needs
 * just an existing loader. Spawning asks the object pool first and goes to the bundle on a miss.
 * The hashing and path functions at the end don't depend on the loader.
 */
#include "game/startup/content/VtUtilBundle.h"

#include "core/text/VtEnum.h"
#include "data/store/VtGameDataMgr.h"
#include "engine/device/Crypto.h"
#include "engine/device/Files.h"
#include "game/startup/content/BuildInfo.h"
#include "game/startup/content/VtLoadAsset.h"
#include "generated/enums/eBundleNameType.h"

namespace VtUtil {

namespace {

std::string NameOf(eBundleNameType bundle) { return VtEnum::eBundleNameType_GetName(bundle); }
// Without a separator, find_last_of returns npos, and adding 1 wraps it to 0, so "chair" stays
// whole, while "ui/icons\\chair" gives "chair".
std::string FileNameOf(const std::string& path) { return path.substr(path.find_last_of("/\\") + 1); }

// The loader; null if assets don't come from bundles.
VtLoadAsset* Loader() {
    VtLoadAsset* loader = VtLoadAsset::Get();
    const BuildInfo* build = loader ? loader->buildinfo() : nullptr;
    return build && build->IsBundleLoad ? loader : nullptr;
}

// Begin and End share this filter, so their sets of bundles match as long as both get the same
// flag. Beginning with false and ending with true would leave the UI bundle without its closing
// call.
template <class F>
void ForEachHeld(bool useUIBundleUnLoad, F&& hold) {
    for (const EnumValue& kind : TypeOf<eBundleNameType>().values) {
        const std::string_view name = kind.name;
        const bool isLeftOut = eBundleNameType(kind.value) == eBundleNameType::None ||
                               eBundleNameType(kind.value) == eBundleNameType::Shader || name.starts_with("raw_") ||
                               (useUIBundleUnLoad && eBundleNameType(kind.value) == eBundleNameType::UI);
        if (!isLeftOut) hold(std::string(name));
    }
}

}  // namespace

void HoldAssetBundle(const std::string& bundle, bool hold) {
    // Opening needs a loader that works with bundles. Closing takes whatever loader exists, and
    // the IsInstancing test keeps it from calling Get just to close something.
    if (VtLoadAsset* loader = hold ? Loader() : VtLoadAsset::IsInstancing() ? VtLoadAsset::Get() : nullptr)
        hold ? loader->LoadAssetBundle(bundle) : loader->UnloadAssetBundle(bundle, false);
}

bool IsCanLoadAsync() { return Loader() != nullptr; }

void BeginAssetBundleAll(bool useUIBundleUnLoad) {
    ForEachHeld(useUIBundleUnLoad, [](const std::string& bundle) { BeginAssetBundle(bundle); });
}
void EndAssetBundleAll(bool useUIBundleUnLoad) {
    ForEachHeld(useUIBundleUnLoad, [](const std::string& bundle) { EndAssetBundle(bundle); });
}
void UnloadAssetBundle(const std::string& bundle) { EndAssetBundle(bundle); }
void UnloadAssetBundle(eBundleNameType bundle) { EndAssetBundle(bundle); }
void UnloadAllAssetBundle(bool unloadAllLoadedObjects) {
    if (VtLoadAsset::IsInstancing()) VtLoadAsset::Get()->UnloadAllAssetBundle(unloadAllLoadedObjects);
}
void DestroyAllAssetBundle() { VtAssetBundlesMgr::DestroyAllAssetBundle(); }

Ref<Asset> ResourcesLoad(const std::string& objPath, const std::string& bundle, bool, bool useCashing,
                         const Type& type) {
    VtLoadAsset* loader = Loader();
    return loader ? loader->GetAssetBundle(bundle, FileNameOf(objPath), useCashing, type) : nullptr;
}
Ref<Asset> RawLoad(const std::string& objPath, const std::string& bundle, const Type& type) {
    return ResourcesLoad(objPath, bundle, false, false, type);
}
// The returned asset is dropped, because the call is made for its useCashing argument, the final
// true. An empty name is skipped before it reaches the loader.
void ResourcesCashing(const std::string& objName, eBundleNameType bundle) {
    if (!objName.empty()) ResourcesLoad(objName, NameOf(bundle), false, true);
}
List<Ref<Asset>> ResourcesLoadAll(eBundleNameType bundle) {
    VtLoadAsset* loader = Loader();
    return loader ? loader->GetAllAssetBundles(NameOf(bundle)) : nullptr;
}

std::shared_ptr<AssetRequest> RawLoadAsync(const std::string& objPath, const std::string& bundle, const Type& type) {
    VtLoadAsset* loader = Loader();
    return loader ? loader->GetAssetBundleAsync(bundle, FileNameOf(objPath), type) : nullptr;
}
std::shared_ptr<AssetRequest> AssetbundleLoadAsync(const std::string& objPath, eBundleNameType bundle,
                                                   const Type& type) {
    return RawLoadAsync(objPath, NameOf(bundle), type);
}
std::shared_ptr<AssetRequest> AssetbundleLoadAsyncAll(eBundleNameType bundle) {
    VtLoadAsset* loader = Loader();
    return loader ? loader->GetAssetBundleAsyncAll(NameOf(bundle)) : nullptr;
}

Node* SpawnWithBundle(ObjectPool& pool, const std::string& templateName, eBundleNameType bundle,
                      const PrepareCopy& prepare, const glm::vec3& position, const glm::quat& rotation, bool useObjPath,
                      bool useCashing) {
    // A template that the pool already has needs neither the loader nor the bundle, so useCashing
    // matters only for the load after a miss. If that load fails, nothing is spawned.
    if (pool.Has(templateName)) return pool.Spawn(templateName, position, rotation, nullptr, prepare);
    const Ref<Template> stored = ResourcesLoad<Template>(templateName, bundle, useObjPath, useCashing);
    return stored ? pool.Spawn(stored.Get(), position, rotation, nullptr, prepare) : nullptr;
}

std::string Md5Sum(std::string_view bytes) { return Crypto::ToHex(Crypto::Md5(bytes)); }

std::string DataPath_To_AssetPath(std::string path) {
    std::replace(path.begin(), path.end(), '\\', '/');
    const std::string& folder = Files::Folders().application;
    return path.starts_with(folder) ? "Assets" + path.substr(folder.size()) : path;
}
// The rest of the path keeps its leading slash, so "Assets/ui/a.png" becomes the application's
// folder followed by "/ui/a.png".
std::string AssetPath_To_DataPath(std::string path) {
    std::replace(path.begin(), path.end(), '\\', '/');
    constexpr std::string_view start = "Assets";
    return path.starts_with(start) ? Files::Folders().application + path.substr(start.size()) : path;
}

}  // namespace VtUtil
