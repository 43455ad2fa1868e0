// Every scene begins with a component that tells the game's status that the scene is there: the login, the prologue,
// the home and the world map.
#pragma once

#include "engine/asset/Template.h"
#include "engine/scene/Component.h"
#include "ui/common/VtUIGlobalCommon.h"

class Camera;
class VtUIWindowLoginMain;
enum class eVtGameStatus : int32_t;
enum class eVtUISubState : int32_t;

class VtStartBase : public Component {
    CLASS_TYPE(VtStartBase)

public:
    // The one that was made last; null once its scene is gone.
    static VtStartBase* CurrentStart() { return mWeakCurrentStart.Get(); }
    static void SetCurrentStart(VtStartBase* start) { mWeakCurrentStart = start; }
    // Whether no other scene has been started in this run.
    static bool IsFirstStart() { return VtStartCreatedCount == 1; }

    // After every change of the game's status, before its action begins.
    virtual void OnStatusChanged(eVtGameStatus prevStatus, eVtGameStatus newStatus) {}

    static inline int VtStartCreatedCount = 0;

protected:
    void OnCreated() override;

private:
    static inline Ref<VtStartBase> mWeakCurrentStart;
};

// The login's scene: makes its window, and shows what the session with the platform asks for. While that works, a
// waiting panel takes the window's place.
class VtStartLogin final : public VtStartBase {
    CLASS_TYPE(VtStartLogin)

public:
    // The present scene's, if it is the login's.
    static VtStartLogin* Get();

    // The window's page; None closes the window.
    void SetSubState(eVtUISubState subState, bool instant);

    Ref<Camera> LoginCamera;
    VtUIWindowPrefab LoginWindowTemplate;
    Ref<Node> WaitingLogPanel;
    Ref<VtUIWindowLoginMain> LoginWindow;
    eVtUISubState SubState{};  // that was asked for last

private:
    void OnCreated() override;
    void OnFirstFrame() override { Start(_Start()); }
    Routine _Start();
};

class VtStartPrologue final : public VtStartBase {
    CLASS_TYPE(VtStartPrologue)
    void OnFirstFrame() override;
};

// The home, and the rooms of it. Started alone, by a developer, it begins with the game's managers.
class VtStartRoom final : public VtStartBase {
    CLASS_TYPE(VtStartRoom)
    void OnFirstFrame() override;
};

class VtStartWorldMap final : public VtStartBase {
    CLASS_TYPE(VtStartWorldMap)
};

// In a scene that is started alone, by a developer, this begins with the game's managers.
class VtInitGame final : public Component {
    CLASS_TYPE(VtInitGame)

private:
    void OnCreated() override;
};

// Loads another scene behind a loading window, for a button.
class VtSceneHandler final : public Component {
    CLASS_TYPE(VtSceneHandler)

public:
    std::string SceneName;  // a member of eVtSceneType
    eVtLoadingOption LoadingOption = eVtLoadingOption::None;

    void OnLoadScene();
};
