/*
 * Loads the materials of sprite collections on request, and unloads them once they have had no
 * users for a while. The CurrentStatus of a record drives the work: Register moves None to
 * WaitLoading and queues the page, OnFrame starts queued loads, RunningLoad sets Loading, and
 * Install ends with Complete or Failed. If LoadType isn't Async, Register goes straight to
 * Install. Unloading sets None again, so that a later Register can start over. _ForceUnLoadAll
 * instead leaves WaitReLoading, for ForceReLoadingAll to pick up.
 */
#include "game/field/sprites/VtKit2dMaterialMgr.h"

#include "core/state/VtGameReset.h"
#include "engine/asset/PackFile.h"
#include "engine/base/Log.h"
#include "engine/scene/Engine.h"
#include "game/field/sprites/kit2dSpriteCollectionData.h"
#include "game/startup/content/VtLoadAsset.h"
#include "game/startup/content/VtUtilBundle.h"
#include "game/startup/VtGlobalGameStatusMgr.h"
#include "generated/enums/eVtLock.h"
#include "net/PacketWait.h"
#include "ui/render/VtUIAtlasMaterialMgr.h"

DESCRIBE_EMPTY(VtKit2dMaterialMgr, Component)

Ref<VtKit2dMaterialMgr> VtKit2dMaterialMgr::m_Instance;
std::map<int32_t, Ref<kit2dSpriteCollectionData>> VtKit2dMaterialMgr::LoadInfoDic;
std::vector<VtKit2dMaterialMgr::Page> VtKit2dMaterialMgr::AsyncLoadWaitInfos;

namespace {

using State = VtKit2dMaterialInfo::eState;

const Shader& maskShader = Shader::Define("Vantrel/kit2d/BlendVertexColor_Mask", {.mask = true});

const VtGameReset reset(VtGameReset::Content, [] {
    VtKit2dMaterialMgr::ClearAll();
    VtKit2dMaterialMgr::IsAllowUnRegister = true;
});

// When the material of an interface atlas is released, removes it from the asset cache and requests a cleanup.
void OnAtlasReleased(const std::string& bundle, const std::string& path) {
    if (VtLoadAsset::IsInstancing())
        VtLoadAsset::Get()->RemoveCashingObject(bundle, std::string(PackFile::LastPart(path)));
    VtGlobalGameStatusMgr::IsGC_Kit2dMaterialMgr = true;
}
const bool listens = (VtUIAtlasMaterialMgr::OnReleased().Add(OnAtlasReleased), true);

bool IsLoaded(const VtKit2dMaterialInfo& info) { return info.CurrentStatus == State::Complete && info.LoadedMaterial; }
bool IsUnused(const VtKit2dMaterialInfo& info) { return IsLoaded(info) && info.IsUserZero(); }
bool WaitsForReload(const VtKit2dMaterialInfo& info) { return info.CurrentStatus == State::WaitReLoading; }

}  // namespace

// Marks a material as being loaded. The destructor removes the mark, even if the loading routine is stopped early.
class VtKit2dMaterialMgr::RunningLoad {
public:
    // `page` is declared before `bundle` and so is initialized first. That's why `bundle` can read
    // its name through `page`, although `loaded` has been moved from. The record must exist at
    // this point.
    explicit RunningLoad(Page loaded) : page(std::move(loaded)), bundle(page.Info()->MaterialAssetBundleName) {
        page.Info()->CurrentStatus = State::Loading;
        LoadingBundleNames.insert(bundle);
    }
    ~RunningLoad() {
        // Complete and Failed, which Install sets, stay. A load that was stopped before that goes
        // back to None, because Register ignores records with any other status.
        if (VtKit2dMaterialInfo* info = page.Info(); info && info->CurrentStatus == State::Loading)
            info->CurrentStatus = State::None;
        // ClearAll empties the set and increments `generation`. If one load began in generation 0
        // and another load of the same bundle in generation 1, the end of the first mustn't erase
        // the mark of the second.
        if (startedIn == generation) LoadingBundleNames.erase(bundle);
    }
    RunningLoad(const RunningLoad&) = delete;

private:
    const Page page;
    const std::string bundle;
    const int startedIn = generation;
};

VtKit2dMaterialInfo* VtKit2dMaterialMgr::Page::Info() const {
    return collection ? collection->GetMaterialLinkInfo(materialId) : nullptr;
}

VtKit2dMaterialMgr* VtKit2dMaterialMgr::Get() {
    if (!m_Instance && !Engine::IsQuitting()) {
        Node& made = Node::Create(type.name);
        made.KeepAcrossScenes();
        m_Instance = made.Add<VtKit2dMaterialMgr>();
    }
    return m_Instance.Get();
}

void VtKit2dMaterialMgr::Register(kit2dSpriteCollectionData& collection, int materialId, IKit2dMaterialUser* user,
                                  bool callOnLoaded) {
    // The collection is noted even if nothing needs loading, because FindPages searches only
    // LoadInfoDic.
    LoadInfoDic[collection.GetId()] = collection;
    const Page page{collection, materialId};
    VtKit2dMaterialInfo* info = collection.MaterialLink == eVtMaterialLinkType::Normal ? nullptr : page.Info();
    // Any status but None ends the call, so a queued page isn't queued again and a failed one
    // isn't retried. Get() creates the manager if needed, since queued loads start from its
    // OnFrame.
    if (!info || info->CurrentStatus != State::None || !Get()) return;
    if (LoadType == eLoadType::Async) {
        info->CurrentStatus = State::WaitLoading;
        return AsyncLoadWaitInfos.push_back(page);
    }
    // The bundle is in use from before the load. The record takes over this use only on success.
    // After a failure it ends with this function.
    auto bundleUse = std::make_shared<VtUtil::AssetBundleUse>(info->MaterialAssetBundleName);
    if (!Install(page, LoadNow(*info))) return;
    info->bundleUse = std::move(bundleUse);
    if (callOnLoaded && user) user->OnMaterialLoaded(collection, *info);
}

Ref<Material> VtKit2dMaterialMgr::LoadNow(const VtKit2dMaterialInfo& info) {
    if (!VtUtil::IsCanLoadAsync()) return Assets::Load<Material>(info.MaterialResourcesPath);
    return VtUtil::RawLoad<Material>(info.MaterialResourcesPath, info.MaterialAssetBundleName);
}

// Loads a material in the background if LoadType is Async, and otherwise at once.
Routine VtKit2dMaterialMgr::_Load(Page page) {
    // The record must exist when the routine starts. `page` is passed by value because the
    // caller's variable may be gone when the routine resumes.
    const VtUtil::AssetBundleUse bundleUse(page.Info()->MaterialAssetBundleName);
    std::shared_ptr<AssetRequest> request;
    if (LoadType == eLoadType::Async)
        request = VtUtil::RawLoadAsync(page.Info()->MaterialName, page.Info()->MaterialAssetBundleName, Material::type);
    if (request) co_await request;
    // The collection may have been destroyed during the wait, and its record with it.
    if (page.collection) Install(page, request ? request->Get<Material>() : LoadNow(*page.Info()));
}

bool VtKit2dMaterialMgr::Install(const Page& page, const Ref<Material>& stored) {
    VtKit2dMaterialInfo& info = *page.Info();
    if (!stored) {
        LogWarning("There is no material " + info.MaterialResourcesPath + " in " + info.MaterialAssetBundleName);
        info.CurrentStatus = State::Failed;
        return false;
    }
    using From = VtKit2dMaterialInfo::eLoadType;
    page.collection->SetLoadedMaterial(page.materialId, stored, true,
                                       VtUtil::IsCanLoadAsync() ? From::AssetBundle : From::Resources);
    // This must come after SetLoadedMaterial, which looks for WaitReLoading to decide whether to
    // refill the existing material or make a new one.
    info.CurrentStatus = State::Complete;
    // The collection has made a copy of `stored`, and will later destroy the textures that both share. Destroy `stored`
    // now, so that the next load doesn't find it without textures.
    stored->Destroy();
    return true;
}

void VtKit2dMaterialMgr::OnFrame() {
    RunAsyncLoad();
    UnLoadProcess(true);
}

void VtKit2dMaterialMgr::RunAsyncLoad() {
    while (LoadType == eLoadType::Async && CurrentAsyncLoadCount() < RawAsyncLoadingCount) {
        const std::optional<Page> next = GetNextAsyncLoadWaitInfo();
        if (!next) return;
        Start(_MaterialAsyncLoad(*next));
    }
}

std::optional<VtKit2dMaterialMgr::Page> VtKit2dMaterialMgr::GetNextAsyncLoadWaitInfo() {
    // A page stays queued only while it has users and no material. The status of a dropped page
    // has to change, too: if it stayed at WaitLoading, Register would ignore the page from then
    // on.
    std::erase_if(AsyncLoadWaitInfos, [](const Page& page) {
        VtKit2dMaterialInfo* info = page.Info();
        if (!info || info->CurrentStatus != State::WaitLoading) return true;
        if (!info->LoadedMaterial && !info->IsUserZero()) return false;
        info->CurrentStatus = info->LoadedMaterial ? State::Complete : State::None;
        return true;
    });
    // Picks the oldest page whose bundle isn't being loaded. With pages of bundles A, A and B in
    // the queue and A being loaded, B's page is next. If all have to wait, the result is empty
    // although the queue isn't.
    const auto next = std::ranges::find_if(AsyncLoadWaitInfos, [](const Page& page) {
        return !LoadingBundleNames.contains(page.Info()->MaterialAssetBundleName);
    });
    if (next == AsyncLoadWaitInfos.end()) return std::nullopt;
    const Page page = *next;
    AsyncLoadWaitInfos.erase(next);
    return page;
}

Routine VtKit2dMaterialMgr::_MaterialAsyncLoad(Page page) {
    const RunningLoad running(page);
    co_await _Load(page);
    if (VtKit2dMaterialInfo* info = page.Info(); info && IsLoaded(*info)) info->OnMaterialLoaded(*page.collection);
}

std::vector<VtKit2dMaterialMgr::Page> VtKit2dMaterialMgr::FindPages(bool (*isWanted)(const VtKit2dMaterialInfo&)) {
    // A Ref to a destroyed collection tests as null. The result is a separate list, so callers can
    // unload pages or wait for frames while they go through it.
    std::erase_if(LoadInfoDic, [](const auto& entry) { return !entry.second; });
    std::vector<Page> pages;
    for (const auto& [id, collection] : LoadInfoDic)
        for (const VtKit2dMaterialInfo& info : collection->MaterialInfo)
            if (isWanted(info)) pages.push_back({collection, info.Index});
    return pages;
}

void VtKit2dMaterialMgr::UnLoadProcess(bool chekUnloadWaitSeconds) {
    if (UnLoadWaitSeconds < 0) return;
    for (const Page& page : FindPages(IsUnused)) {
        page.Info()->ForgetDeadUsers();
        if (!chekUnloadWaitSeconds || page.Info()->UserZeroElapsedSeconds() > UnLoadWaitSeconds) UnLoad(page);
    }
}

void VtKit2dMaterialMgr::UnLoadCollection(std::string_view name) {
    for (const Page& page : FindPages(IsUnused))
        if (page.collection->name == name) UnLoad(page);
}

void VtKit2dMaterialMgr::UnLoad(const Page& page) {
    page.Info()->CurrentStatus = State::None;
    page.collection->DestroyMaterial(*page.Info(), false);
    VtGlobalGameStatusMgr::IsGC_Kit2dMaterialMgr = true;
}

Routine VtKit2dMaterialMgr::_ForceUnLoadAll() {
    if (LoadInfoDic.empty() || UnLoadWaitSeconds < 0 || !AllowMaterialForceUnLoad) co_return;
    const PacketWait wait(eVtLock::_ForceUnLoadAll);
    co_await NextFrame();
    co_await EndOfFrame();
    const std::vector<Page> pages = FindPages(IsLoaded);
    // Adding 1 avoids a remainder by zero below when there are fewer than five pages. 23 pages
    // give 23 / 5 + 1 = 5 per frame, with waits after 5, 10, 15 and 20 pages.
    const size_t pagesPerFrame = pages.size() / ForceUnLoadDivisionCount + 1;
    for (size_t i = 0; i < pages.size(); ++i) {
        // UnLoadProcess may have unloaded this material since FindPages found it.
        if (VtKit2dMaterialInfo* info = pages[i].Info(); info && IsLoaded(*info)) {
            // In this status the material counts as neither loaded nor unused, so UnLoadProcess
            // leaves it alone.
            info->CurrentStatus = State::WaitReLoading;
            pages[i].collection->DestroyMaterial(*info, true);
        }
        if ((i + 1) % pagesPerFrame == 0) co_await NextFrame();
    }
    if (!pages.empty()) VtGlobalGameStatusMgr::IsGC_Kit2dMaterialMgr = true;
}

void VtKit2dMaterialMgr::ForceReLoadingAll() {
    if (UnLoadWaitSeconds < 0 || FindPages(WaitsForReload).empty()) return;
    if (VtKit2dMaterialMgr* manager = Get()) {
        // Replaces a run that is already under way. Pages it has finished are Complete, so the new
        // run finds only the rest.
        manager->StopAll("_ForceReLoadingAll");
        manager->Start(_ForceReLoadingAll());
    }
}

Routine VtKit2dMaterialMgr::_ForceReLoadingAll() {
    const PacketWait wait(eVtLock::_ForceReLoadingAll);
    co_await NextFrame();
    co_await EndOfFrame();
    // Loads one page after the other, without RunningLoad. That would set Loading, and
    // SetLoadedMaterial would then make a new material instead of refilling the existing one. A
    // collection may be destroyed during any of the waits, hence the check.
    for (const Page& page : FindPages(WaitsForReload))
        if (page.collection) co_await _Load(page);
}

void VtKit2dMaterialMgr::ClearAll() {
    // Queued pages go back to None, so that they can be registered again. Materials that are
    // already loaded stay loaded.
    for (const Page& page : std::exchange(AsyncLoadWaitInfos, {}))
        if (VtKit2dMaterialInfo* info = page.Info(); info && info->CurrentStatus == State::WaitLoading)
            info->CurrentStatus = State::None;
    LoadInfoDic.clear();
    LoadingBundleNames.clear();
    ++generation;
}

Ref<Material> VtKit2dMaterialMgr::GetTestWhiteMaterial() {
    static Ref<Material> TestWhiteMaterial;
    if (!TestWhiteMaterial) {
        const Ref<Texture> white = Texture::Make(2, 2, PixelFormat::Rgb);
        white->Write(0, 0, 2, 2, std::vector(4, Color32(255, 255, 255)));
        TestWhiteMaterial = Material::Make(&maskShader, white);
    }
    return TestWhiteMaterial;
}
