// The long steps on the way to the server: assets that are loaded beside it, and the download of the game's content.
// (The change of scenes is VtTask_LoadingScene of ui/common.)
#pragma once

#include "core/VtTask_Base.h"
#include "engine/asset/Assets.h"

class VtPatcher;
enum class eBundleNameType : int32_t;

// Loads assets, or whole bundles, side by side over several frames, and keeps them loaded. What it shall load is said
// before it starts.
class VtTask_ResourcesLoadAsync : public VtTask_Base {
    CLASS_TYPE(VtTask_ResourcesLoadAsync)

public:
    enum class eStatus : int32_t { None = 0, Doing = 1, Complete = 2 };
    // Told what was loaded: the asset, or the first of a bundle's; and all of them.
    using OnLoadComplete = std::function<void(Ref<Asset> loaded, const List<Ref<Asset>>& all)>;

    VtTask_ResourcesLoadAsync(std::function<void()> onCompleteAll, int taskAmount);

    // An asset. Ignored when its whole bundle is on the list.
    void AddLoadInfo(const std::string& assetName, eBundleNameType bundle, OnLoadComplete onLoadComplete = {});
    // A whole bundle. Ignored when anything of it is on the list.
    void AddLoadInfoAll(eBundleNameType bundle, bool autoUnLoad, OnLoadComplete onLoadComplete = {});
    // Closes the whole bundles that were to be closed; what was loaded stays.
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

// Downloads what the patcher has found missing, and brings the bundles into use.
class VtTask_AssetbundlePatch : public VtTask_Base {
    CLASS_TYPE(VtTask_AssetbundlePatch)

public:
    VtTask_AssetbundlePatch(VtPatcher* patcher, int amount);
    Routine _DoTask(VtProgress print) override;

private:
    Ref<VtPatcher> Patch;
};

// The same from the beginning, as this build gets its content. A download follows as a task of its own.
class VtTask_AssetbundleInit : public VtTask_Base {
    CLASS_TYPE(VtTask_AssetbundleInit)

public:
    explicit VtTask_AssetbundleInit(int taskAmount) { m_MyTaskAmount = taskAmount, m_ChildTaskAmount = 1000; }
    Routine _DoTask(VtProgress print) override;
};
