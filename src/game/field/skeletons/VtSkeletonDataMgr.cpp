/*
 * Turns the JSON of skeleton assets into skeleton data, through one LoadInfo per asset name.
 * LoadByThread starts the routine _LoadData, which hands the Job to a worker and checks its status
 * each frame, while MakeLoadInfo runs the same kind of Job at once on the calling thread. Worker
 * and main thread share the Job alone and meet at its atomic Status and cancel. An entry stays in
 * LoadInfoDic, even if it failed, until ClearAll empties it, so a failed asset isn't tried again
 * before then.
 */
#include "game/field/skeletons/VtSkeletonDataMgr.h"

#include "core/state/VtGameReset.h"
#include "core/tasks/VtTask.h"
#include "engine/scene/MainThread.h"
#include "engine/skeleton/SkeletonJson.h"
#include "game/field/skeletons/SkeletonDataAsset.h"
#include "game/startup/VtGlobalGameStatusMgr.h"

static const VtGameReset reset(VtGameReset::Content, VtSkeletonDataMgr::ClearAll);

// Reads a skeleton on a worker thread. The job uses copies, because a worker must not touch the asset.
struct VtSkeletonDataMgr::LoadInfo::Job {
    explicit Job(const SkeletonDataAsset& asset)
        : loader(asset.MakeAttachmentLoader()), text(asset.skeletonJSON->content), scale(asset.GetScale()) {
        loader.DetachFromCollections();
    }

    void UpdateThread() {
        VtSkel::SkeletonJson reader(loader);
        reader.Scale = scale;
        reader.cancel = &cancel;
        try {
            // The result must be stored before Status, because the main thread may read it as soon
            // as it sees Complete. The text is moved out, which frees the JSON after the reading
            // but lets a job run only once.
            MySkeletonData = reader.ReadSkeletonData(std::exchange(text, {}));
            Status = eState::Complete;
        } catch (const std::exception& error) {
            ErrorText = error.what();
            Status = eState::Failed;
        }
    }

    SpriteCollectionAttachmentLoader loader;
    std::string text;
    const float scale;
    std::atomic<bool> cancel = false;
    std::atomic<eState> Status = eState::None;  // when it is Complete or Failed, the results below are ready
    std::shared_ptr<VtSkel::SkeletonData> MySkeletonData;
    std::string ErrorText;
};

VtSkeletonDataMgr::LoadInfo::LoadInfo(SkeletonDataAsset& asset) : MyName(asset.name) {
    if (asset.spriteCollection && asset.skeletonJSON) job = std::make_shared<Job>(asset);
}

VtSkeletonDataMgr::eState VtSkeletonDataMgr::LoadInfo::GetStatus() const {
    // A cancelled load counts as failed at once, even if its worker sets Complete later.
    return cancelled ? eState::Failed : job ? job->Status.load() : eState::None;
}

std::shared_ptr<VtSkel::SkeletonData> VtSkeletonDataMgr::LoadInfo::GetSkeletonData() const {
    return GetStatus() == eState::Complete ? job->MySkeletonData : nullptr;
}

std::string VtSkeletonDataMgr::LoadInfo::GetErrorText() const {
    if (cancelled) return "The load was cancelled.";
    return GetStatus() == eState::Failed ? job->ErrorText : "";
}

void VtSkeletonDataMgr::LoadInfo::Clear() {
    if (GetStatus() == eState::Loading) job->cancel = cancelled = true;
}

Routine VtSkeletonDataMgr::LoadInfo::_LoadData(std::shared_ptr<LoadInfo> info) {
    if (!info->job) co_return;
    // Loading must be set before the worker starts; set afterwards, it could overwrite Complete,
    // and the loop below might never end.
    info->job->Status = eState::Loading;
    // The second lambda makes the main thread destroy the job, because the job may refer to assets.
    Workers::Run([job = info->job.get()] { job->UpdateThread(); }, [job = info->job] {});
    while (info->GetStatus() == eState::Loading) co_await NextFrame();
    co_await NextFrame();
    if (info->GetStatus() != eState::Failed) VtGlobalGameStatusMgr::IsGC_SkeletonDataMgr = true;
}

bool VtSkeletonDataMgr::LoadByThread(Object* object) {
    auto* asset = dynamic_cast<SkeletonDataAsset*>(object);
    if (!asset || !asset->spriteCollection || LoadInfoDic.contains(asset->name)) return false;
    const auto info = LoadInfoDic[asset->name] = std::make_shared<LoadInfo>(*asset);
    VtTask::StartRoutine(LoadInfo::_LoadData(info));
    return true;
}

std::shared_ptr<VtSkeletonDataMgr::LoadInfo> VtSkeletonDataMgr::MakeLoadInfo(SkeletonDataAsset& asset) {
    if (const auto known = GetLoadInfo(asset.name)) return known->GetStatus() == eState::Complete ? known : nullptr;
    const auto info = LoadInfoDic[asset.name] = std::make_shared<LoadInfo>(asset);
    // The job is over when this call returns, so its status goes straight from None to Complete or
    // Failed, and the caller has to check which.
    if (info->job) info->job->UpdateThread();
    return info;
}

std::shared_ptr<VtSkeletonDataMgr::LoadInfo> VtSkeletonDataMgr::GetLoadInfo(const std::string& skeletonDataAssetName) {
    const auto found = LoadInfoDic.find(skeletonDataAssetName);
    return found == LoadInfoDic.end() ? nullptr : found->second;
}

bool VtSkeletonDataMgr::IsLoadFinished() {
    return std::ranges::none_of(LoadInfoDic, [](auto& entry) { return entry.second->GetStatus() == eState::Loading; });
}

void VtSkeletonDataMgr::ClearAll() {
    // The dictionary is emptied before the loads are cancelled. A running worker isn't left
    // without its Job, because the task given to Workers holds its own reference.
    for (const auto& [name, info] : std::exchange(LoadInfoDic, {})) info->Clear();
}
