// The long start-up tasks: preloading assets and downloading the game's content. (For scene changes, see
// VtTask_LoadingScene in ui/common.)
#pragma once

#include "core/tasks/VtTask_Base.h"
#include "engine/asset/Assets.h"

class VtPatcher;
enum class eBundleNameType : int32_t;

// Loads assets or whole bundles asynchronously and in parallel, and keeps them loaded. Add them before the task starts.
class VtTask_ResourcesLoadAsync : public VtTask_Base {
    CLASS_TYPE(VtTask_ResourcesLoadAsync)

public:
    enum class eStatus : int32_t { None = 0, Doing = 1, Complete = 2 };
    // Receives the first loaded asset and the list of all loaded assets.
    using OnLoadComplete = std::function<void(Ref<Asset> loaded, const List<Ref<Asset>>& all)>;

    VtTask_ResourcesLoadAsync(std::function<void()> onCompleteAll, int taskAmount);

    // Adds an asset. Does nothing if the asset's whole bundle has already been added.
    void AddLoadInfo(const std::string& assetName, eBundleNameType bundle, OnLoadComplete onLoadComplete = {});
    // Adds a whole bundle. Does nothing if the bundle or one of its assets has already been added.
    void AddLoadInfoAll(eBundleNameType bundle, bool autoUnLoad, OnLoadComplete onLoadComplete = {});
    // Closes the bundles added with autoUnLoad; their loaded assets stay.
    void AutoUnLoadBundles();

    Routine _DoTask(VtProgress print) override;

    eStatus CurrentStatus() const { return status; }
    float ProgressValue() const { return progress; }

private:
    struct LoadInfo {
        eBundleNameType BundleNameType{};
        bool IsAllLoad = false;
        std::string AssetName;
        OnLoadComplete onLoadComplete;
        bool IsAutoUnLoad = false;
        float Progress = 0;
        bool IsFinish = false;
    };
    static Routine _LoadAsync(std::shared_ptr<LoadInfo> info);
    bool CheckComplete();

    eStatus status = eStatus::None;
    std::function<void()> OnLoadCompleteAll;
    std::vector<std::shared_ptr<LoadInfo>> LoadInfoList;
    float progress = 0;
};

// Downloads the files that the patcher found missing, then initialises the bundles.
class VtTask_AssetbundlePatch : public VtTask_Base {
    CLASS_TYPE(VtTask_AssetbundlePatch)

public:
    VtTask_AssetbundlePatch(VtPatcher* patcher, int amount);
    Routine _DoTask(VtProgress print) override;

private:
    Ref<VtPatcher> Patch;
};

// In a build that downloads its content, checks for updates. If there are updates, queues a VtTask_AssetbundlePatch.
// Otherwise, opens the bundles at once.
class VtTask_AssetbundleInit : public VtTask_Base {
    CLASS_TYPE(VtTask_AssetbundleInit)

public:
    explicit VtTask_AssetbundleInit(int taskAmount) { m_MyTaskAmount = taskAmount, m_ChildTaskAmount = 1000; }
    Routine _DoTask(VtProgress print) override;
};
