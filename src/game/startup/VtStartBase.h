// The login, the prologue and the home are scenes. Each has a start component that tells the status manager that the
// scene has loaded. VtStartWorldMap is unused, because the game has no scene for the world map.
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
    // The start component that was created last, or null if its scene has been unloaded.
    static VtStartBase* CurrentStart() { return mWeakCurrentStart.Get(); }
    static void SetCurrentStart(VtStartBase* start) { mWeakCurrentStart = start; }
    // Whether only one scene has been started in this run.
    static bool IsFirstStart() { return VtStartCreatedCount == 1; }

    // Called after every change of the game's status, before the game acts on the new status.
    virtual void OnStatusChanged(eVtGameStatus prevStatus, eVtGameStatus newStatus) {}

    static inline int VtStartCreatedCount = 0;

protected:
    void OnCreated() override;

private:
    static inline Ref<VtStartBase> mWeakCurrentStart;
};

// The start component of the login scene. Creates the login window and shows the page that VtPlatformMgr requests.
// While VtPlatformMgr is busy, a wait panel replaces the window.
class VtStartLogin final : public VtStartBase {
    CLASS_TYPE(VtStartLogin)

public:
    // The start component of the current scene, or null if that isn't the login scene.
    static VtStartLogin* Get();

    // Sets the window's page; None closes the window.
    void SetSubState(eVtUISubState subState, bool instant);
    // Begins the music. It also plays during a download, which may take minutes.
    void BeginMusic();

    Ref<Camera> LoginCamera;
    VtUIWindowPrefab LoginWindowTemplate;
    Ref<Node> WaitingLogPanel;
    Ref<Node> Music;  // starts with the first page after the logo, or with a download
    Ref<VtUIWindowLoginMain> LoginWindow;
    eVtUISubState SubState{};  // the page that was requested last

private:
    void OnCreated() override;
    void OnFirstFrame() override { Start(_Start()); }
    Routine _Start();
};

class VtStartPrologue final : public VtStartBase {
    CLASS_TYPE(VtStartPrologue)
    void OnFirstFrame() override;
};

// The start component of the home's scene. Creates the game's managers if a developer starts this scene directly.
class VtStartRoom final : public VtStartBase {
    CLASS_TYPE(VtStartRoom)
    void OnFirstFrame() override;
};

class VtStartWorldMap final : public VtStartBase {
    CLASS_TYPE(VtStartWorldMap)
};

// Creates the game's managers in a scene that a developer starts directly.
class VtInitGame final : public Component {
    CLASS_TYPE(VtInitGame)

private:
    void OnCreated() override;
};

// Lets a button load another scene, behind a loading window.
class VtSceneHandler final : public Component {
    CLASS_TYPE(VtSceneHandler)

public:
    std::string SceneName;  // a member of eVtSceneType
    eVtLoadingOption LoadingOption = eVtLoadingOption::None;

    void OnLoadScene();
};
