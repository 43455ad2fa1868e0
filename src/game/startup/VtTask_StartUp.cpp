/*
 * Loads assets in parallel and brings the bundles up to date. VtTask_AssetbundleInit chooses the
 * path by the build's load type: do nothing, open the bundles, or let the patcher check for
 * updates. After the check, it either opens the bundles itself or queues VtTask_AssetbundlePatch,
 * which downloads first; in both cases, the patcher's Finish() comes after InitBundles().
 * VtTask_ResourcesLoadAsync is independent of them: it's filled before it starts, runs one
 * _LoadAsync per entry and polls the shared LoadInfo records until they are finished.
 */
#include "game/startup/VtTask_StartUp.h"

#include "core/tasks/VtTask.h"
#include "core/text/VtEnum.h"
#include "game/platform/VtPlatformMgr.h"
#include "game/startup/content/BuildInfo.h"
#include "game/startup/content/VtLoadAsset.h"
#include "game/startup/content/VtPatcher.h"
#include "game/startup/content/VtUtilBundle.h"
#include "generated/enums/eActionLog.h"
#include "generated/enums/eBundleNameType.h"

DESCRIBE_EMPTY(VtTask_ResourcesLoadAsync, VtTask_Base)
DESCRIBE_EMPTY(VtTask_AssetbundlePatch, VtTask_Base)
DESCRIBE_EMPTY(VtTask_AssetbundleInit, VtTask_Base)

namespace {

void Report(const VtProgress& print, float progress, bool ignoreTip = false) {
    if (print) print->Output(progress, ignoreTip);
}

Routine InitBundles() {
    if (VtLoadAsset* assets = VtLoadAsset::Get()) co_await assets->Start(assets->Init());
}

}  // namespace

VtTask_ResourcesLoadAsync::VtTask_ResourcesLoadAsync(std::function<void()> onCompleteAll, int taskAmount)
    : OnLoadCompleteAll(std::move(onCompleteAll)) {
    m_MyTaskAmount = taskAmount;
}

void VtTask_ResourcesLoadAsync::AddLoadInfo(const std::string& assetName, eBundleNameType bundle,
                                            OnLoadComplete onLoadComplete) {
    // AddLoadInfoAll leaves AssetName empty, which is how a whole bundle is recognised here. The
    // same asset may be added twice; both entries are then loaded, each with its own callback.
    const auto isWhole = [&](const auto& info) { return info->BundleNameType == bundle && info->AssetName.empty(); };
    // Entries are refused once the task has started: no _LoadAsync would be running for a late
    // entry, so CheckComplete() would never return true.
    if (status != eStatus::None || std::ranges::any_of(LoadInfoList, isWhole)) return;
    LoadInfoList.push_back(std::make_shared<LoadInfo>(
        LoadInfo{.BundleNameType = bundle, .AssetName = assetName, .onLoadComplete = std::move(onLoadComplete)}));
}

void VtTask_ResourcesLoadAsync::AddLoadInfoAll(eBundleNameType bundle, bool autoUnLoad, OnLoadComplete onLoadComplete) {
    // Here, even a single asset of the bundle blocks the new entry, and its callback is dropped.
    // To load a whole bundle, add it before its assets.
    const auto isSame = [&](const auto& info) { return info->BundleNameType == bundle; };
    if (status != eStatus::None || std::ranges::any_of(LoadInfoList, isSame)) return;
    LoadInfoList.push_back(std::make_shared<LoadInfo>(LoadInfo{.BundleNameType = bundle,
                                                               .IsAllLoad = true,
                                                               .onLoadComplete = std::move(onLoadComplete),
                                                               .IsAutoUnLoad = autoUnLoad}));
}

void VtTask_ResourcesLoadAsync::AutoUnLoadBundles() {
    for (const auto& info : LoadInfoList)
        if (info->IsAllLoad && info->IsAutoUnLoad && info->BundleNameType != eBundleNameType::None)
            VtAssetBundlesMgr::UnloadAssetBundle(VtEnum::eBundleNameType_GetName(info->BundleNameType), false);
}

bool VtTask_ResourcesLoadAsync::CheckComplete() {
    float sum = 0;
    for (const auto& info : LoadInfoList) sum += info->Progress;
    // The average over all entries: 1 and 0.5 give 0.75. An empty list would divide by zero, so it
    // gives 0. It also counts as complete, so the task ends without waiting and still calls
    // OnLoadCompleteAll.
    progress = LoadInfoList.empty() ? 0 : sum / float(LoadInfoList.size());
    return std::ranges::all_of(LoadInfoList, [](const auto& info) { return info->IsFinish; });
}

Routine VtTask_ResourcesLoadAsync::_DoTask(VtProgress print) {
    status = eStatus::Doing;
    // A deque grows at its end without moving its elements, so AssetBundleUse needn't be movable.
    std::deque<VtUtil::AssetBundleUse> holds;  // the bundles stay open until everything is loaded
    for (const auto& info : LoadInfoList) {
        holds.emplace_back(info->BundleNameType);
        // Not awaited, so that the loads overlap. The routine is static and shares ownership of
        // its record, so it doesn't depend on the life of this task.
        VtTask::StartRoutine(_LoadAsync(info));
    }
    while (!CheckComplete()) {
        Report(print, progress);
        co_await NextFrame();
    }
    // Released before the callback, so that OnLoadCompleteAll can call AutoUnLoadBundles() while
    // this task no longer uses the bundles.
    holds.clear();
    status = eStatus::Complete;
    if (OnLoadCompleteAll) OnLoadCompleteAll();
    Report(print, 1);
}

// Loads an asset or a whole bundle. Sets IsFinish even after a failure, so that the task doesn't wait forever.
Routine VtTask_ResourcesLoadAsync::_LoadAsync(std::shared_ptr<LoadInfo> info) {
    // Declared before `use` and `request`, and therefore destroyed after them: when IsFinish
    // becomes true, this routine has already let go of its bundle. The destructor runs on every
    // way out, including the early co_return.
    struct Finish {
        LoadInfo& info;
        ~Finish() {
            info.Progress = 1;
            info.IsFinish = true;
        }
    } finish{*info};
    VtUtil::AssetBundleUse use(info->BundleNameType);
    std::shared_ptr<AssetRequest> request;
    if (info->IsAllLoad)
        request = VtUtil::AssetbundleLoadAsyncAll(info->BundleNameType);
    else if (!info->AssetName.empty())
        request = VtUtil::AssetbundleLoadAsync(info->AssetName, info->BundleNameType);
    // Without a request, onLoadComplete isn't called, but the entry still counts as finished.
    if (!request) co_return;
    for (; !request->IsDone(); co_await NextFrame()) info->Progress = request->GetProgress();

    const std::string& bundle = VtEnum::eBundleNameType_GetName(info->BundleNameType);
    VtLoadAsset* assets = VtLoadAsset::Get();
    List<Ref<Asset>> all;
    // Null assets go into the callback's list too, but not into the cache of VtLoadAsset.
    for (const Ref<Asset>& asset : request->GetAll()) {
        all.push_back(asset);
        if (assets && asset) assets->AddCashingObject(bundle, asset->name, asset);
    }
    if (info->onLoadComplete) info->onLoadComplete(request->GetAsset(), all);
}

VtTask_AssetbundlePatch::VtTask_AssetbundlePatch(VtPatcher* patcher, int amount) : Patch(patcher) {
    m_MyTaskAmount = amount;
}

Routine VtTask_AssetbundlePatch::_DoTask(VtProgress print) {
    if (!Patch) co_return;
    Patch->PatchDownStart();
    // Patch is tested again after each wait, because the patcher can be destroyed in the meantime.
    while (Patch && Patch->IsDownLoading()) {
        Report(print, Patch->GetProgress(), true);
        co_await NextFrame();
    }
    co_await InitBundles();
    if (Patch) Patch->Finish();
    VtPlatformMgr::Write_ActionLog(eActionLog::ResourcePath);
    Report(print, 1);
}

Routine VtTask_AssetbundleInit::_DoTask(VtProgress) {
    // A compile-time choice: BuildInfo sets it to Ftp_Bundle, so the two branches below aren't
    // taken with this setting.
    constexpr eAssetBuldleLoadType kind = BuildInfo::CurrentAssetBundleLoadType;
    if (kind == eAssetBuldleLoadType::Resources_Prefab) co_return;
    if (kind == eAssetBuldleLoadType::Local_Bundle) {
        co_await InitBundles();
        co_return;
    }
    Ref<VtPatcher> patcher = VtPatcher::Get();
    if (!patcher) co_return;
    co_await patcher->Start(patcher->PatchCheck());
    if (!patcher || !patcher->EnableDownLoad()) co_return;
    if (patcher->DownLoadFileCount() < 1) {
        // No child task follows, so the amount of 1000 reserved by the constructor is dropped.
        m_ChildTaskAmount = 0;
        co_await InitBundles();
        if (patcher) patcher->Finish();
    } else if (patcher->CheckDiskSpace()) {
        // The amount grows with the work: 3 files give 3000. If CheckDiskSpace() returns false,
        // nothing is queued and the bundles aren't opened here.
        VtTask::AddTaskAtNext(
            std::make_shared<VtTask_AssetbundlePatch>(patcher.Get(), patcher->DownLoadFileCount() * 1000));
    }
}
