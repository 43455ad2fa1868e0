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

    // Whether an animation that Play has started is still running.
    bool IsLoadingImageRoutine() const { return playing.IsRunning(); }
    // Plays an animation, such as the slide show, until the window is hidden.
    void Play(Routine routine);

    eVtSceneType m_loadingSceneType;
    Type_LoadingType m_loadingType;

private:
    Routine _RollImages(List<LoadingImage> images);
    void ShowImage(const std::string& address);

    RoutineHandle playing;
};
