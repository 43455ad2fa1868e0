/*
 * Plays the logos one after another and keeps the splash's stored settings. VtGlobalLogo loads the
 * next scene after a delay. VtUIRootSplash then runs _Splash(): permissions if needed, the still
 * picture, the studio's logo and the platform's logo. FinishSplash() ends the sequence by clearing
 * m_isPlaying, which isSplashFinish() reads. The node outlives scene changes until DestroySplash()
 * or a newer splash destroys it.
 */
#include "game/startup/VtUIRootSplash.h"

#include "core/diagnostics/VtUtilCrash.h"
#include "core/files/VtUtilPath.h"
#include "core/files/VtXmlFiles.h"
#include "core/scene/VtCamera.h"
#include "core/settings/Constants.h"
#include "core/state/VtGameStatus.h"
#include "engine/asset/Fields.h"
#include "engine/device/Files.h"
#include "engine/scene/Engine.h"
#include "engine/ui/Tween.h"
#include "game/analytics/VtAttributionManager.h"
#include "game/platform/VtAdRewardMgr.h"
#include "game/platform/VtPlatformMgr.h"
#include "game/startup/VtGlobalGameStatusMgr.h"
#include "ui/common/VtUIGlobalCommon.h"

DESCRIBE(VtGlobalLogo, Component, FIELD(LogoDisplay_Duration))
DESCRIBE(VtUIRootSplash, Component, FIELD(cameraSplash), FIELD(textureSplash), FIELD(animatorSplash),
         FIELD(tweenSplahQVIN), FIELD(splashQVINBgColor), FIELD(_orrinSplashWaitSeconds),
         FIELD(_studioSplashWaitSeconds), FIELD(_animationSpeed))

namespace {

std::string AppOptionFile() { return VtUtil::pathForDocumentsFile(Constants::FILE_APP_OPTION); }

}  // namespace

void VtGlobalLogo::OnFirstFrame() {
    CallLater(LogoDisplay_Duration, [] { Engine::LoadScene("MainPatch"); });
}

void VtUIRootSplash::OnCreated() {
    if (instance) instance->GetNode().Destroy();
    instance = this;
    GetNode().KeepAcrossScenes();
}

void VtUIRootSplash::OnDestroyed() {
    // A replaced splash may be destroyed after the new one has registered itself, and mustn't
    // clear the new one's pointer.
    if (instance == this) instance = nullptr;
}

bool VtUIRootSplash::DestroySplash() {
    // Comes before the test for a splash, so the service is also started when there is none.
    if (VtAttributionManager* attribution = VtAttributionManager::Get()) attribution->InitializeAttributionSDK();
    if (!instance) return false;
    // Clears the pointer first, so that isSplashFinish() is true from here on, whenever the node
    // itself disappears.
    std::exchange(instance, nullptr)->GetNode().Destroy();
    return true;
}

void VtUIRootSplash::OnFirstFrame() {
    VtUtil::InitCrashReport = true;  // the crash report service is ready
    if (VtAdRewardMgr* ads = VtAdRewardMgr::Get()) ads->runWithKeyAOS();
    if (animatorSplash) animatorSplash->SetActive(false);
    Start(_Splash());
}

Routine VtUIRootSplash::_Splash() {
    Ref<VtPlatformMgr> platform = VtPlatformMgr::Get();
    const Ref<Camera> front = VtUIGlobalCommon::Get() ? VtUIGlobalCommon::Get()->MyCamera() : nullptr;
    // Moves the splash camera relative to the common UI's camera: if that one has depth 5,
    // place(-1) gives 4 and place(1) gives 6. Does nothing if either camera is absent.
    const auto place = [&](int step) {
        if (cameraSplash && front) cameraSplash->depth = front->depth + float(step);
    };
    if (platform && platform->NeedCheckPermission()) {
        VtGlobalGameStatusMgr::Get()->InitFreeBundleData();
        place(-1);  // the permission boxes have to be above the logos
        co_await platform->Start(platform->_CheckAndroidPermission());
        // m_isPlaying is true from the start, so after this exit isSplashFinish() stays false and
        // the login doesn't begin behind a refusal.
        if (!platform || !platform->IsAndroidPermissionOk) co_return;  // after a refusal, the game quits
        place(1);
    }
    VtCamera::ApplySafeArea(cameraSplash.Get());
    co_await EndOfFrame();

    m_isPlaying = true;
    if (textureSplash) textureSplash->SetActive(true);
    VtGameStatus::Set(eVtGameStatus::Splash);
    co_await NextFrame();

    co_await EndOfFrame();
    co_await Seconds(_orrinSplashWaitSeconds);
    if (textureSplash) textureSplash->SetActive(false);
    if (cameraSplash) cameraSplash->background = splashQVINBgColor;
    if (animatorSplash) co_await _PlayStudioLogo();
    // Without this tween, nothing would call FinishSplash() later, so it's called directly.
    if (!tweenSplahQVIN) {
        FinishSplash();
        co_return;
    }
    // Registered before the node becomes active, so that the end of even a very short tween is
    // noticed.
    tweenSplahQVIN->onFinished.Add({this, &VtUIRootSplash::FinishSplash});
    tweenSplahQVIN->ResetToBeginning();
    tweenSplahQVIN->GetNode().SetActive(true);
}

// Plays the studio's logo. All pieces of the logo move at the same time. Waits until the last piece has stopped.
Routine VtUIRootSplash::_PlayStudioLogo() {
    float length = 0;
    for (UITweener* piece : animatorSplash->GetAllBelow<UITweener>(true)) {
        // Changes the tweener itself, so a second pass would speed it up again. With a speed of 2,
        // a delay of 0.4 and a duration of 0.6 become 0.2 and 0.3, and the piece stops after 0.5
        // seconds. The speed must not be 0.
        piece->duration /= _animationSpeed;
        piece->delay /= _animationSpeed;
        piece->ResetToBeginning();  // otherwise, the piece would show its final size for one frame
        length = std::max(length, piece->delay + piece->duration);
    }
    animatorSplash->SetActive(true);
    co_await EndOfFrame();
    // If the last piece stops after 0.5 seconds, the default pause of 0.9 makes this wait 1.4
    // seconds.
    co_await Seconds(length + _studioSplashWaitSeconds);
}

void VtUIRootSplash::FinishSplash() {
    m_isPlaying = false;
    VtGameStatus::Set(eVtGameStatus::LoadingLogin);
}

VtAppInfo& VtUIRootSplash::AppInfo() {
    // Read from the file once, then kept in memory. If there is no file or it yields nothing, the
    // defaults apply. The reference is valid until the application reset clears mAppInfo.
    if (mAppInfo) return *mAppInfo;
    if (Files::Exists(AppOptionFile())) mAppInfo = VtNetConstants::LoadXml<VtAppInfo>(AppOptionFile());
    if (!mAppInfo) mAppInfo.emplace();
    return *mAppInfo;
}

void VtUIRootSplash::SetUseSound(bool state) {
    AppInfo().SplashSoundOn = state;
    VtNetConstants::SaveXmlLater(AppOptionFile(), AppInfo());
}
