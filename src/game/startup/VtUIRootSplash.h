// The first two scenes: the logo with which the application opens, and the splash, which plays the logos of platform
// and studio. The splash stays on screen until the session with the platform has started behind it.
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
    // Called after every attempt to start the session with the platform: starts the attribution service, and destroys
    // the splash. Returns false if there was no splash.
    static bool DestroySplash();

    // The few stored settings that are read before anything else.
    static VtAppInfo& AppInfo();
    // Whether the splash has a sound; stored at once.
    static void SetUseSound(bool state);

    // Set by the scene. Missing parts are skipped.
    Ref<Camera> cameraSplash;
    Ref<Node> textureSplash;                // a still picture, shown first
    Ref<Node> animatorSplash;               // the studio's logo: the tweens below it are played
    Ref<UITweener> tweenSplahQVIN;          // the platform's logo; the splash ends with it
    Color splashQVINBgColor{1, 1, 1, 1};    // behind both logos
    float _orrinSplashWaitSeconds = 0.9f;   // how long the still picture stays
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
