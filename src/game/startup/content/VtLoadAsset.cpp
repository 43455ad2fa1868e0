/*
 * Loads assets by bundle and asset name, adding the quality suffix that "raw_" bundles need. Each
 * load opens the bundle through VtAssetBundlesMgr, takes what it needs and releases the bundle on
 * return. Loaded assets can be kept in a cache, keyed by the final bundle name and the lower-case
 * asset name, so a repeated request needn't open the bundle. The cache also remembers assets that
 * weren't found.
 */
#include "game/startup/content/VtLoadAsset.h"

#include "core/scene/VtUtilTemplate.h"
#include "engine/asset/PackFile.h"
#include "engine/gfx/Renderer.h"
#include "game/startup/content/BuildInfo.h"

ENUM_VALUES(eBundleQuality, {"None", 0}, {"High", 1}, {"Low", 2})
DESCRIBE_EMPTY(VtLoadAsset, BaseLoader)

namespace {

// Keeps a bundle open until the end of the function that loads from it.
class Hold {
public:
    explicit Hold(const std::string& name) : name(name) { VtAssetBundlesMgr::LoadAssetBundle(name); }
    // Passes false so that the assets just loaded stay usable after the bundle closes.
    ~Hold() { VtAssetBundlesMgr::UnloadAssetBundle(name, false); }
    // A copy would unload the bundle a second time for a single load.
    Hold(const Hold&) = delete;

private:
    std::string name;
};

}  // namespace

BuildInfo* VtLoadAsset::buildinfo() {
    // The copy is made once and reused. If the template can't be loaded, the next call tries
    // again.
    if (!mbuildinfo)
        if (Ref<Template> stored = VtUtil::LoadTemplate("VtBuildInfo")) {
            mbuildinfo = stored->Copy(&GetNode()).Get<BuildInfo>();
            if (mbuildinfo) mbuildinfo->IsBundleLoad = true;
        }
    return mbuildinfo.Get();
}

std::string VtLoadAsset::GetAssetbundleQualityName(const std::string& bundleName) {
    std::string name = PackFile::Lower(bundleName);
    // Atlas bundles have no quality variants here, so their names are only lower-cased.
    if (!bundleName.starts_with("raw_") || name.starts_with("raw_atlas")) return name;
    // Cuts off an old suffix: with High, "raw_Sound.low" is cut at 9 to "raw_sound" and becomes
    // "raw_sound.high". Without a dot, find returns npos and the min keeps the whole name.
    // Applying this to its own result changes nothing while the quality stays the same.
    name.resize(std::min(name.find('.'), name.size()));
    return name + (Quality == eBundleQuality::High ? ".high" : ".low");
}

void VtLoadAsset::LoadAssetBundle(const std::string& bundleName) {
    VtAssetBundlesMgr::LoadAssetBundle(GetAssetbundleQualityName(bundleName));
}
void VtLoadAsset::UnloadAssetBundle(const std::string& bundleName, bool unloadAllLoadedObjects) {
    // Works out the name again, so the quality must be the same as at the matching load.
    VtAssetBundlesMgr::UnloadAssetBundle(GetAssetbundleQualityName(bundleName), unloadAllLoadedObjects);
}
void VtLoadAsset::UnloadAllAssetBundle(bool unloadAllLoadedObjects) {
    VtAssetBundlesMgr::UnloadAllAssetBundle(unloadAllLoadedObjects);
}
void VtLoadAsset::DestroyAllAssetBundle() { VtAssetBundlesMgr::DestroyAllAssetBundle(); }

std::shared_ptr<Bundle> VtLoadAsset::GetOpen(const std::string& qualityName) {
    const LoadedAssetBundle* loaded = VtAssetBundlesMgr::GetLoadedAssetBundle(qualityName);
    return loaded && loaded->IsOpen() ? loaded->m_AssetBundle : nullptr;
}

Ref<Asset> VtLoadAsset::GetAssetBundle(const std::string& bundleName, const std::string& assetName, bool useCashing,
                                       const Type& type) {
    if (bundleName.empty() || assetName.empty()) return nullptr;
    if (const Kept* kept = useCashing ? FindKept(bundleName, assetName) : nullptr) {
        // The cache has one entry per name. If it holds an asset of another type, the bundle is
        // searched again and the result replaces the entry.
        if (kept->object && kept->object->GetType().Is(type)) return kept->object;
        // An earlier search for this type found nothing, so the bundle isn't opened again. A
        // search for another type still goes ahead.
        if (kept->missing == &type) return nullptr;
    }
    const std::string name = GetAssetbundleQualityName(bundleName);
    // Must come before GetOpen, which only looks up bundles that are already open.
    const Hold hold(name);
    const std::shared_ptr<Bundle> bundle = GetOpen(name);
    // A bundle that can't be opened isn't remembered as a missing asset, so a later call tries
    // again.
    if (!bundle) return nullptr;
    Ref<Asset> object = bundle->Load(assetName, type);
    if (useCashing) {
        AddCashingObject(bundleName, assetName, object);
        // AddCashingObject skips "raw_" bundles. Without the FindKept test, the next line would
        // create cache entries for them.
        if (!object && FindKept(bundleName, assetName))
            CashingAssetObjectDic[name][PackFile::Lower(assetName)].missing = &type;
    }
    return object;
}

List<Ref<Asset>> VtLoadAsset::GetAllAssetBundles(const std::string& bundleName) {
    if (bundleName.empty()) return nullptr;
    const std::string name = GetAssetbundleQualityName(bundleName);
    const Hold hold(name);
    const std::shared_ptr<Bundle> bundle = GetOpen(name);
    if (!bundle) return nullptr;
    List<Ref<Asset>> all = bundle->LoadAll();
    // Stores each asset under its own name, so that later cached requests find it without opening
    // the bundle.
    for (const Ref<Asset>& asset : all) AddCashingObject(bundleName, asset->name, asset);
    return all;
}

std::shared_ptr<AssetRequest> VtLoadAsset::GetAssetBundleAsync(const std::string& bundleName,
                                                               const std::string& assetName, const Type& type) {
    if (bundleName.empty() || assetName.empty()) return nullptr;
    const std::string name = GetAssetbundleQualityName(bundleName);
    const Hold hold(name);
    const std::shared_ptr<Bundle> bundle = GetOpen(name);
    // Unlike GetAssetBundle, this neither reads nor fills the cache.
    return bundle ? bundle->LoadLater(assetName, type) : nullptr;
}

std::shared_ptr<AssetRequest> VtLoadAsset::GetAssetBundleAsyncAll(const std::string& bundleName) {
    if (bundleName.empty()) return nullptr;
    const std::string name = GetAssetbundleQualityName(bundleName);
    const Hold hold(name);
    const std::shared_ptr<Bundle> bundle = GetOpen(name);
    return bundle ? bundle->LoadAllLater() : nullptr;
}

const VtLoadAsset::Kept* VtLoadAsset::FindKept(const std::string& bundleName, const std::string& assetName) const {
    // Uses find rather than the index operator, so a lookup never adds an empty entry.
    const auto bundle = CashingAssetObjectDic.find(GetAssetbundleQualityName(bundleName));
    if (bundle == CashingAssetObjectDic.end()) return nullptr;
    const auto kept = bundle->second.find(PackFile::Lower(assetName));
    return kept == bundle->second.end() ? nullptr : &kept->second;
}

bool VtLoadAsset::IsHaveCashingObject(const std::string& bundleName, const std::string& assetName) const {
    // Also true for an asset remembered as missing, for which GetCashingObject returns null.
    return FindKept(bundleName, assetName) != nullptr;
}

Ref<Asset> VtLoadAsset::GetCashingObject(const std::string& bundleName, const std::string& assetName) const {
    const Kept* kept = FindKept(bundleName, assetName);
    return kept ? kept->object : nullptr;
}

void VtLoadAsset::AddCashingObject(const std::string& bundleName, const std::string& assetName, Ref<Asset> object) {
    const std::string name = GetAssetbundleQualityName(bundleName);
    // Assets from "raw_" bundles, atlases included, are never kept. An existing entry is replaced.
    if (!name.starts_with("raw_")) CashingAssetObjectDic[name][PackFile::Lower(assetName)] = {std::move(object)};
}

bool VtLoadAsset::RemoveCashingObject(const std::string& bundleName, const std::string& assetName) {
    const auto bundle = CashingAssetObjectDic.find(GetAssetbundleQualityName(bundleName));
    // The bundle's own entry stays in the cache even when its last asset is removed.
    return bundle != CashingAssetObjectDic.end() && bundle->second.erase(PackFile::Lower(assetName)) > 0;
}

bool VtLoadAsset::ClearCashingObject(const std::string& bundleName) {
    return CashingAssetObjectDic.erase(GetAssetbundleQualityName(bundleName)) > 0;
}

void VtLoadAsset::refresh_shader(Node& object) {
    for (Renderer* renderer : object.GetAllBelow<Renderer>(true))
        for (const Ref<Material>& material : renderer->GetSharedMaterials())
            if (material) material->SetShader(Shader::Find(material->GetShader().GetName()));
}
