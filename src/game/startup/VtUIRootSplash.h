// The first two scenes: a logo, and then the splash with the logos of the studio and the platform. The splash stays on
// screen until the session with the platform has started.
#pragma once

#include "core/files/LocalRecords.h"
#include "core/state/VtGameReset.h"
#include "engine/base/Geometry.h"
#include "engine/scene/Component.h"

class Camera;
class Node;
class UITweener;

// The first scene's component. It loads the next scene after a delay.
class VtGlobalLogo final : public Component {
    CLASS_TYPE(VtGlobalLogo)

public:
    float LogoDisplay_Duration = 1;  // seconds

private:
    void OnFirstFrame() override;
};

class VtUIRootSplash final : public Component {
    CLASS_TYPE(VtUIRootSplash)

public:
    // Whether the logos have been played, or there is no splash. The login waits for this.
    static bool isSplashFinish() { return !instance || !instance->m_isPlaying; }
    // Destroys the splash, and starts the attribution service. VtPlatformMgr calls this when its session has started or
    // failed to start. Returns false if there was no splash.
    static bool DestroySplash();

    // The stored settings of the splash.
    static VtAppInfo& AppInfo();
    // Switches the splash's sound on or off, and stores this setting.
    static void SetUseSound(bool state);

    // Set by the scene. Missing parts are skipped.
    Ref<Camera> cameraSplash;
    Ref<Node> textureSplash;                // a still picture, shown first
    Ref<Node> animatorSplash;               // the studio's logo; UITweeners move its pieces
    Ref<UITweener> tweenSplahQVIN;          // the platform's logo, shown last
    Color splashQVINBgColor{1, 1, 1, 1};    // behind both logos
    float _orrinSplashWaitSeconds = 0.9f;   // how long textureSplash is shown
    float _studioSplashWaitSeconds = 0.9f;  // how long the studio's logo stays after its animation
    float _animationSpeed = 1;

private:
    void OnCreated() override;
    void OnFirstFrame() override;
    void OnDestroyed() override;
    Routine _Splash();
    Routine _PlayStudioLogo();
    void FinishSplash();

    static inline Ref<VtUIRootSplash> instance;
    static inline std::optional<VtAppInfo> mAppInfo;
    static inline const VtGameReset reset{VtGameReset::Application, [] { mAppInfo.reset(); }};
    bool m_isPlaying = true;
};
