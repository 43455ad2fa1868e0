/*
 * Runs the picture slide show of the loading screen and passes the progress to the shared
 * CDLoading context, to which the window is bound. InitByLoadingScene stores the loading type that
 * selects the pictures and makes a first attempt to show them; OnShowAfter tries again once the
 * window is up. One handle, playing, holds whatever Play has started, and hiding or disabling the
 * window stops it.
 */
#include "game/startup/screens/VtUIWindowLoading.h"

#include "core/tasks/VtTask.h"
#include "engine/asset/Fields.h"
#include "game/channel/VtGuildMgr.h"
#include "game/characters/VtObjectChar.h"
#include "game/characters/VtObjectHandler.h"
#include "game/pictures/VtUIUrlImageLoader.h"
#include "game/pictures/VtUtilPicture.h"
#include "game/startup/screens/CDLoading.h"
#include "generated/enums/eVtSceneType.h"
#include "generated/enums/Ref_AnimationLists.h"
#include "net/VtNetworkTypeChecker.h"

DESCRIBE(VtUIWindowLoading, VtUILoadingWindow, FIELD(ImageLoader))

VtUIWindowLoading::VtUIWindowLoading() : m_loadingSceneType(eVtSceneType::None), m_loadingType(Type_LoadingType::Max) {}

void VtUIWindowLoading::OnAwakeUI() {
    VtUILoadingWindow::OnAwakeUI();
    SetContext(CDLoading::Get());
    CDLoading::Get()->UpdateVersoinText();
}

void VtUIWindowLoading::InitByLoadingScene(eVtSceneType SceneType, Type_LoadingType loadingType) {
    m_loadingSceneType = SceneType;
    m_loadingType = loadingType;
    SettingLoadingImage();
}

// Takes a fraction: 0.5 becomes 50 of 100. OnHideAfter later compares this percentage with 99.
void VtUIWindowLoading::SetProgressValue(float value) {
    CDLoading::Get()->SetMaxPercent(100);
    CDLoading::Get()->SetCurPercent(value * 100);
}

void VtUIWindowLoading::OnShowAfter() {
    VtUILoadingWindow::OnShowAfter();
    SettingLoadingImage();
    const VtObjectHandler* avatar = GetNode().GetBelow<VtObjectHandler>();
    if (avatar && avatar->mCharObject) avatar->mCharObject->InitByLoadingScene();
}

void VtUIWindowLoading::OnHideBefore() {
    VtUILoadingWindow::OnHideBefore();
    playing.Stop();
}

void VtUIWindowLoading::OnHideAfter() {
    VtUILoadingWindow::OnHideAfter();
    // Release the pictures only now. Otherwise, the built-in picture would flash while the window fades.
    if (ImageLoader) ImageLoader->ReleaseLoadedTexture();
    // A window hidden at 50 percent skips this step; one that got to 100 performs it.
    if (CDLoading::Get()->CurPercent() >= 99 && VtGuildMgr::IsInstancing()) VtGuildMgr::Get()->TransDelegate();
}

void VtUIWindowLoading::OnEnabled() {
    VtUILoadingWindow::OnEnabled();
    // Start the network checker again, because the prologue may have stopped it.
    if (VtNetworkTypeChecker* checker = VtNetworkTypeChecker::Get()) checker->Start();
}

void VtUIWindowLoading::OnDisabled() {
    VtUILoadingWindow::OnDisabled();
    playing.Stop();
}

void VtUIWindowLoading::Play(Routine routine) {
    // The old routine has to stop first, or two routines would set pictures in turn.
    playing.Stop();
    // VtTask runs the routine, because PlayAction ends the window's own routines when the opening animation begins.
    playing = VtTask::StartRoutine(std::move(routine));
}

void VtUIWindowLoading::SettingLoadingImage() {
    // A running routine is left alone, so the call from OnShowAfter neither restarts the slide
    // show nor replaces another animation.
    if (!ImageLoader || IsLoadingImageRoutine()) return;
    List<LoadingImage> images = CDLoading::Get()->GetRandomImageUrl(m_loadingType);
    // Past this point the list has at least one entry, which images[0] and the modulo in
    // _RollImages rely on.
    if (images.empty()) return;
    if (GetNode().IsActiveInScene())
        Play(_RollImages(std::move(images)));
    else
        ShowImage(images[0].imageUrl);
}

void VtUIWindowLoading::ShowImage(const std::string& address) {
    VtUtil::SetProfileImage(address, ImageLoader.Get(), nullptr, false);
}

Routine VtUIWindowLoading::_RollImages(List<LoadingImage> images) {
    // With three pictures, the index runs 0, 1, 2 and then 0 again.
    for (size_t at = 0;; at = (at + 1) % images.size()) {
        ShowImage(images[at].imageUrl);
        if (images.size() == 1) co_return;
        // A rolling time of 0 or less counts as one second, so the endless loop can't spin without
        // a pause.
        co_await Seconds(float(std::max(1, images[at].rollingTime)));
    }
}
