/*
 * Opens bundles from the download folder and closes them by counting references. Loading a bundle
 * also opens the dependencies that the manifest names for it, so the manifest must be loaded
 * first; BaseLoader sets the folder and does this, with one retry. Two static maps work together:
 * one has the open bundles and their counts, the other the dependencies opened for each bundle.
 * Asynchronous loads wait in a list that the component advances each frame.
 */
#include "game/startup/content/VtAssetBundlesMgr.h"

#include "core/diagnostics/VtUtilCrash.h"
#include "core/files/VtUtilPath.h"
#include "engine/asset/PackFile.h"
#include "engine/device/Device.h"
#include "engine/device/Files.h"
#include "engine/scene/Clock.h"
#include "game/startup/content/PatchFiles.h"
#include "game/startup/content/VtLoadAsset.h"

DESCRIBE_EMPTY(VtAssetBundlesMgr, Component)
DESCRIBE_EMPTY(BaseLoader, Component)

// Deletes a damaged bundle, so that the next start of the game downloads it again. A missing manifest is downloaded
// again too.
static void DiscardDamaged(const std::string& folder, const std::string& name) {
    const std::string path = folder + "/" + name;
    // An empty name would make the path the folder itself. A bundle that isn't on the device isn't
    // damaged, so the stored version is kept, except for the manifest.
    if (name.empty() || (!Files::Exists(path) && name != VtAssetBundlesMgr::ManifestName)) return;
    PatchFiles::DeleteLocalPatchVersion();  // so that the game looks for missing files at its next start
    Files::Delete(path);
}

void VtAssetBundlesMgr::Initialize(const std::string& manifestAssetBundleName) {
    // The rest of the class is static, but OnFrame needs a living component to finish asynchronous
    // loads.
    if (!Engine::Find<VtAssetBundlesMgr>()) {
        Node& made = Node::Create(type.name);
        made.Add<VtAssetBundlesMgr>();
        made.KeepAcrossScenes();
    }
    LoadAssetBundle(manifestAssetBundleName, true);
    const LoadedAssetBundle* opened = GetLoadedAssetBundle(manifestAssetBundleName);
    if (opened && opened->IsOpen())
        AssetBundleManifestObject = opened->m_AssetBundle->Load<BundleManifest>("AssetBundleManifest");
}

void VtAssetBundlesMgr::LoadAssetBundle(const std::string& wanted, bool isLoadingAssetBundleManifest) {
    const std::string name = PackFile::Lower(isLoadingAssetBundleManifest ? wanted : RemapVariantName(wanted));
    Open(name);
    // Without a manifest the dependencies are unknown, and the manifest's own bundle is opened
    // without looking for them.
    if (isLoadingAssetBundleManifest || !AssetBundleManifestObject) return;
    Needs& needs = m_Dependencies[name];
    // Only the first holder opens the dependencies. If "a" needs "b", two loads of "a" give "a" a
    // count of 2 but "b" a count of 1; the second unload of "a" then releases "b".
    if (needs.holders++ > 0) return;
    for (const std::string& need : AssetBundleManifestObject->GetDependencies(name)) {
        // The final names are stored, so the same bundles are released later even if the chosen
        // quality has changed by then.
        needs.bundles.push_back(PackFile::Lower(RemapVariantName(need)));
        Open(needs.bundles.back());
    }
}

void VtAssetBundlesMgr::Open(const std::string& name) {
    const auto known = m_LoadedAssetBundles.find(name);
    if (known != m_LoadedAssetBundles.end() && known->second.IsOpen()) {
        ++known->second.m_ReferencedCount;
        return;
    }
    if (std::shared_ptr<Bundle> bundle = Bundle::Open(BaseDownloadingURL, name)) {
        // A new record starts with a count of 1, for this caller. It also replaces a closed record
        // that was kept.
        m_LoadedAssetBundles[name] = {std::move(bundle)};
        ++m_AssetBundleCreateCountDic[name];
        return;
    }
    VtDebug::Log(eVtDebug::Patch, "The bundle '{0}' can't be opened", name);
    DiscardDamaged(BaseDownloadingURL, name);
}

void VtAssetBundlesMgr::UnloadAssetBundle(const std::string& wanted, bool unloadAllLoadedObjects) {
    // The name is only lower-cased, not remapped, so a "raw_" bundle must be given with the suffix
    // under which it was opened.
    const std::string name = PackFile::Lower(wanted);
    Release(name, unloadAllLoadedObjects);
    const auto needs = m_Dependencies.find(name);
    if (needs == m_Dependencies.end() || --needs->second.holders > 0) return;
    // Takes the entry out of the map, so the next load of this bundle starts with no holders and
    // opens its dependencies again.
    const auto released = m_Dependencies.extract(needs);
    // The dependencies' loaded assets are kept whatever the caller chose for the bundle itself,
    // since other bundles may share them.
    for (const std::string& need : released.mapped().bundles) Release(need, false);
}

void VtAssetBundlesMgr::Release(const std::string& name, bool unloadAllLoadedObjects) {
    const auto known = m_LoadedAssetBundles.find(name);
    // Ignores bundles that failed to open or are already closed, so their unload calls do no harm.
    if (known == m_LoadedAssetBundles.end() || !known->second.IsOpen()) return;
    if (--known->second.m_ReferencedCount > 0) return;
    known->second.m_AssetBundle->Close(unloadAllLoadedObjects);
    if (AssetBundleUnloadWithDestroy) m_LoadedAssetBundles.erase(known);
}

const LoadedAssetBundle* VtAssetBundlesMgr::GetLoadedAssetBundle(const std::string& wanted) {
    const std::string name = PackFile::Lower(wanted);
    const auto known = m_LoadedAssetBundles.find(name);
    if (known == m_LoadedAssetBundles.end()) return nullptr;
    const auto needs = m_Dependencies.find(name);
    // Tests for records, not for open bundles: a closed record that was kept counts too, so check
    // IsOpen before using the bundle. The returned pointer is valid only until the record is
    // erased.
    const bool isWhole = needs == m_Dependencies.end() ||
                         std::all_of(needs->second.bundles.begin(), needs->second.bundles.end(),
                                     [](const std::string& need) { return m_LoadedAssetBundles.contains(need); });
    return isWhole ? &known->second : nullptr;
}

std::string VtAssetBundlesMgr::RemapVariantName(const std::string& name) {
    if (!AssetBundleManifestObject || !name.starts_with("raw_")) return name;
    const std::vector<std::string>& variants = AssetBundleManifestObject->GetNamesWithVariant();
    // Only names that the manifest lists among its variants are changed; others are used as given.
    const bool hasVariants = std::find(variants.begin(), variants.end(), name) != variants.end();
    return hasVariants ? VtLoadAsset::GetAssetbundleQualityName(name) : name;
}

void VtAssetBundlesMgr::DestroyAllAssetBundle() {
    for (auto& [name, loaded] : m_LoadedAssetBundles)
        if (loaded.IsOpen()) loaded.m_AssetBundle->Close(true);
    m_LoadedAssetBundles.clear();
    m_Dependencies.clear();
}

void VtAssetBundlesMgr::UnloadAllAssetBundle(bool unloadAllLoadedObjects) {
    for (auto& [name, loaded] : m_LoadedAssetBundles)
        if (loaded.IsOpen()) loaded.m_AssetBundle->Close(unloadAllLoadedObjects);
    m_Dependencies.clear();
    // The counts in kept records don't matter, because Open replaces a closed record.
    if (unloadAllLoadedObjects && AssetBundleUnloadWithDestroy) m_LoadedAssetBundles.clear();
}

std::shared_ptr<AssetBundleLoadAssetOperation> VtAssetBundlesMgr::LoadAssetAsync(const std::string& bundleName,
                                                                                 const std::string& assetName,
                                                                                 const Type& type) {
    // This reference isn't released when the operation finishes, so the caller still has to unload
    // the bundle.
    LoadAssetBundle(bundleName);
    auto operation = std::make_shared<AssetBundleLoadAssetOperationFull>(RemapVariantName(bundleName), assetName, type);
    m_InProgressOperations.push_back(operation);
    return operation;
}

void VtAssetBundlesMgr::OnFrame() {
    // Goes through a copy because finished operations are erased from the list during the loop.
    // The copy also keeps each operation alive until its step is over.
    for (const auto& operation : std::vector(m_InProgressOperations))
        if (!operation->StepFrame()) std::erase(m_InProgressOperations, operation);
}

bool AssetBundleLoadAssetOperationFull::StepFrame() {
    // The request is made once. Until the bundle and its dependencies have records, the operation
    // stays in the list and tries again in the next frame.
    if (!request)
        if (const LoadedAssetBundle* loaded = VtAssetBundlesMgr::GetLoadedAssetBundle(bundleName))
            request = loaded->m_AssetBundle->LoadLater(assetName, *type);
    if (!request || !request->IsDone()) return true;
    Finish();
    return false;
}

Routine BaseLoader::Initialize() {
    GetNode().KeepAcrossScenes();
    // Must come before the manifest is loaded, since Open looks for bundles in this folder.
    VtAssetBundlesMgr::BaseDownloadingURL = VtUtil::pathForDocuments();
    if (!VtAssetBundlesMgr::AssetBundleManifestObject) VtAssetBundlesMgr::Initialize(VtAssetBundlesMgr::ManifestName);
    co_await NextFrame();
    if (VtAssetBundlesMgr::AssetBundleManifestObject) co_return;
    VtAssetBundlesMgr::Initialize(VtAssetBundlesMgr::ManifestName);
    co_await NextFrame();
    // Reached whenever the first attempt failed, even if the second one worked; the text tells
    // which.
    VtUtil::Crash_Exception("VtAssetBundlesMgr.AssetBundleManifestObject is null",
                            Format("VtAssetBundlesMgr.AssetBundleManifestObject load retry. = {0}",
                                   VtAssetBundlesMgr::AssetBundleManifestObject ? "success" : "fail"),
                            2);
}

std::string BaseLoader::GetPlatformFolderForAssetBundles(DevicePlatform platform) {
    return platform == DevicePlatform::IPhone ? "iOS" : platform == DevicePlatform::Android ? "Android" : "";
}

bool BaseLoader::CheckFileExists(const std::string& path) { return Files::Exists(path); }

Routine BaseLoader::UncompressedLoad(std::string bundleName) {
    const double start = Clock::RealTime();
    VtAssetBundlesMgr::LoadAssetBundle(bundleName);
    if (const LoadedAssetBundle* loaded = VtAssetBundlesMgr::GetLoadedAssetBundle(bundleName))
        for (const Ref<Asset>& stored : loaded->m_AssetBundle->LoadAll(Template::type)) {
            // The cast relies on LoadAll being asked for templates only.
            Node& copy = static_cast<Template&>(*stored).Copy(&GetNode());
            copy.SetLocalPosition(glm::vec3(0));
            copy.SetLocalScale(glm::vec3(1));
        }
    // Passes false so that the assets used by the new copies outlive the bundle.
    VtAssetBundlesMgr::UnloadAssetBundle(bundleName, false);
    co_await EndOfFrame();
    fUnLoadTime = float(Clock::RealTime() - start);
}
