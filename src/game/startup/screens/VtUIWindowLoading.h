// The main loading window: pictures that take turns, the progress, and a tip (see CDLoading). Windows for certain
// visits derive from it.
#pragma once

#include "ui/common/VtUILoadingWindow.h"

class VtUIUrlImageLoader;
struct LoadingImage;

class VtUIWindowLoading : public VtUILoadingWindow {
    CLASS_TYPE(VtUIWindowLoading)

public:
    VtUIWindowLoading();

    // Shows the server's pictures; without any, the one that the layout has stays.
    Ref<VtUIUrlImageLoader> ImageLoader;

    void InitByLoadingScene(eVtSceneType SceneType, Type_LoadingType loadingType) override;
    void SetProgressValue(float value) override;
    // Begins with the pictures, unless they take turns already. A window that isn't there yet shows its first one.
    void SettingLoadingImage() override;

    void OnAwakeUI() override;
    void OnShowAfter() override;
    void OnHideBefore() override;
    void OnHideAfter() override;

protected:
    void OnEnabled() override;
    void OnDisabled() override;

    // What the window plays: the pictures, or the scene of a derived window. The show action ends all routines of the
    // window itself, so this runs outside of it, and ends with its being hidden.
    bool IsLoadingImageRoutine() const { return playing.IsRunning(); }
    void Play(Routine routine);

    eVtSceneType m_loadingSceneType;
    Type_LoadingType m_loadingType;

private:
    Routine _RollImages(List<LoadingImage> images);
    void ShowImage(const std::string& address);

    RoutineHandle playing;
};
