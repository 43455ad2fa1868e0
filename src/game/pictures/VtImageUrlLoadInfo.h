// A picture that VtUrlImageLoadManager loads from the web, with the callers and widgets that hold it or wait for it.
#pragma once

#include "engine/base/Containers.h"
#include "engine/scene/Callback.h"

class Texture;
class VtUIUrlImageLoader;

class VtImageUrlLoadInfo {
public:
    // None: not started, or waiting for a free slot.
    enum class eState { None, Downloading, Complete, Failed };
    // Called when the load has finished; with null if there is no picture.
    using _OnLoadFinish = Callback<const VtImageUrlLoadInfo*>;

    VtImageUrlLoadInfo(std::string url, bool useCaching) : ProfileImageURL(std::move(url)), UseCaching(useCaching) {}

    const std::string ProfileImageURL;
    const bool UseCaching;  // whether the picture is written to the disk cache
    Ref<Texture> ImageTex;

    eState CurrentState() const { return m_CurrentState; }
    bool IsFinished() const { return m_CurrentState == eState::Complete || m_CurrentState == eState::Failed; }
    // How many times callers and widgets have requested the picture and not released it yet.
    int32_t RefCount() const { return callerCount + int32_t(holdingWidgets.size()); }

private:
    friend class VtUrlImageLoadManager;

    // Add a caller or a widget that requests the picture. They get it now or when the load has finished.
    void AddFunc(_OnLoadFinish callback);
    void AddLoader(VtUIUrlImageLoader& widget);
    // Undo one call of AddFunc or AddLoader. Return false if there was none. If the load finishes after RemoveFunc, the
    // callback is still called.
    bool RemoveFunc();
    bool RemoveLoader(const VtUIUrlImageLoader& widget);
    // Finishes the load and passes the picture to all callers and widgets that wait. If the load has failed, `texture`
    // is null, and the widgets keep waiting for another attempt.
    void OnSettingTexture(Ref<Texture> texture);

    eState m_CurrentState = eState::None;
    bool isStarted = false;  // queued, running or finished
    int32_t TryCount = 0;

    int32_t callerCount = 0;
    std::vector<int32_t> holdingWidgets;                 // instance ids; a widget that was added twice is here twice
    Dict<int32_t, Ref<VtUIUrlImageLoader>> UILoaderDic;  // the widgets waiting for the picture, by instance id
    Event<const VtImageUrlLoadInfo*> OnEvent_LoadFinish;
};
