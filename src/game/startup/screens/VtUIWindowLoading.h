// The main loading window. It shows pictures, the progress and a tip (see CDLoading). The loading window for trips
// (VtUIWindowFieldLoading) is derived from this class.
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
    // Starts the slide show if it isn't running. Before the window is shown, this only sets the first picture.
    void SettingLoadingImage() override;

    void OnAwakeUI() override;
    void OnShowAfter() override;
    void OnHideBefore() override;
    void OnHideAfter() override;

protected:
    void OnEnabled() override;
    void OnDisabled() override;

    // Play starts the slide show or another animation, which ends when the window is hidden. VtTask runs the animation,
    // because the window's own routines are stopped when the window opens.
    bool IsLoadingImageRoutine() const { return playing.IsRunning(); }
    void Play(Routine routine);

    eVtSceneType m_loadingSceneType;
    Type_LoadingType m_loadingType;

private:
    Routine _RollImages(List<LoadingImage> images);
    void ShowImage(const std::string& address);

    RoutineHandle playing;
};
