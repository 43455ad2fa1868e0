// The main loading window: a slide show, the progress, and a tip (see CDLoading). Windows for certain visits derive
// from it.
#pragma once

#include "ui/common/VtUILoadingWindow.h"

class VtUIUrlImageLoader;
struct LoadingImage;

class VtUIWindowLoading : public VtUILoadingWindow {
    CLASS_TYPE(VtUIWindowLoading)

public:
    VtUIWindowLoading();

    // Shows the server's pictures. If there are none, the layout's own picture stays.
    Ref<VtUIUrlImageLoader> ImageLoader;

    void InitByLoadingScene(eVtSceneType SceneType, Type_LoadingType loadingType) override;
    void SetProgressValue(float value) override;
    // Starts the slide show unless it is running. A window that is not shown yet only sets its first picture.
    void SettingLoadingImage() override;

    void OnAwakeUI() override;
    void OnShowAfter() override;
    void OnHideBefore() override;
    void OnHideAfter() override;

protected:
    void OnEnabled() override;
    void OnDisabled() override;

    // Play runs the slide show, or a derived window's scene, until the window is hidden. The routine doesn't belong to
    // the window, because the window's own routines are stopped when it is shown.
    bool IsLoadingImageRoutine() const { return playing.IsRunning(); }
    void Play(Routine routine);

    eVtSceneType m_loadingSceneType;
    Type_LoadingType m_loadingType;

private:
    Routine _RollImages(List<LoadingImage> images);
    void ShowImage(const std::string& address);

    RoutineHandle playing;
};
