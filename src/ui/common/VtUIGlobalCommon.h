// The common overlay: UI that any part of the game can show above every screen. It is a singleton with its own camera,
// created from the built-in resources on first use and kept for the whole run.
//
//     VtUIInputLock lock(eVtLock::_RoomSwap);                       // blocks touches while it lives
//     VtString::MsgBox(Ref_MessageBox::Item_Sell_Ask, answered);    // how feature code shows boxes and toasts
//     common->Loading(eVtSceneType::None, eVtLoadingOption::MainLoadingWindow, {}, {enterHome});
//
// From back to front: developer labels, the notice bar, wait indicators, loading windows, the input blocker, fades,
// permissions, message boxes, toasts. So a message box can always be answered.
#pragma once

#include "core/state/ScreenLock.h"
#include "core/tasks/VtTask.h"
#include "data/text/VtString.h"
#include "engine/ui/UIWidget.h"
#include "generated/enums/eVtLock.h"
#include "generated/enums/eVtSceneType.h"
#include "ui/common/VtUILoadingWindow.h"
#include "ui/window/VtUIWindowPrefab.h"

class Label;
class ObjectPool;
class VtUIMessageBox;
class VtUIWindowNoticeBar;
struct DBC_FreeBundleString;
struct VtMessageBoxText;
struct VtUIPrefabAttachInfo;

// The options of a loading run (see VtUIGlobalCommon::Loading).
enum class eVtLoadingOption : int32_t {
    None = 0,
    LoadLevel = 1,            // loads the scene of the given scene type
    MainLoadingWindow = 2,    // shows the main loading window, not a random one
    MinSeconds = 4,           // the window stays for LoadingMinSeconds at least
    FadeInOut = 8,            // blacks out the screen, even the loading window, until loading ends
    Tip_Priority = 16,        // the tip changes with the progress
    Tip_Random = 32,          // shows one of the tips for visits, chosen at random
    FieldLoadingWindow = 64,  // the loading window for a trip, for instance from the home to the villa
    FadeInOutOnShowWindow = 128,
    FadeInOutOnHideWindow = 256
};
ENUM_TYPE(eVtLoadingOption)
constexpr eVtLoadingOption operator|(eVtLoadingOption a, eVtLoadingOption b) {
    return eVtLoadingOption(int32_t(a) | int32_t(b));
}

class VtUIGlobalCommon final : public Component {
    CLASS_TYPE(VtUIGlobalCommon)

public:
    static constexpr const char* PrefabPath = "Prefabs_UI_Common/UI_Common";

    // The overlay. Null if its layout is missing or the application is quitting.
    static VtUIGlobalCommon* Get();
    static bool IsInstancing() { return bool(m_Instance); }
    // Prepares the loading windows for trips between home and villa. Call this as soon as bundles are available.
    void Init();
    Camera* MyCamera();

    // Sets or removes the input lock `key`. While any lock is set, only message boxes and other windows in front of
    // m_GlobalInputLockPanel get touches. One call removes a lock, even if it was set several times. In a routine,
    // create a VtUIInputLock instead.
    void GlobalInputLock(eVtLock key, bool islock);
    bool IsGlobalInputLock(eVtLock key) const { return m_GlobalInputLockDic.contains(key); }
    bool IsAnyGlobalInputLock() const { return !m_GlobalInputLockDic.empty(); }
    void UpdateGlobalInputLock();
    void ClearGlobalInputLock();

    // Two indicators show that the game is waiting: one for the game server, and one for the platform. An indicator is
    // visible while any of its eVtLock keys is active. Activating a key also locks the input.
    void SetActivePacketWaitWindow(eVtLock key, bool active);
    bool IsPacketWaitWindow(eVtLock key) const { return m_PacketWaitWindowDic.contains(key); }
    bool IsShowPacketWaitWindow() const { return !m_PacketWaitWindowDic.empty(); }
    bool IsHavePacketWaitWindow() const { return bool(PacketWaitWindow.PrefabObject); }
    void UpdatePacketWaitWindow();
    void ClearPacketWaitWindow();  // doesn't remove the input locks
    void SetActivePacketWaitPlatform(eVtLock key, bool active);
    bool IsShowPacketWaitPlatformWindow() const { return !m_PacketWaitPlatformDic.empty(); }
    void UpdatePacketWaitPlatform();
    void ClearPacketWaitPlatform();
    // PacketWait calls this. The game server's wait indicator is visible while any of its eVtLock keys is active.
    static void SetPacketWait(eVtLock key, bool active);

    // These functions fade the screen. Durations are in seconds of real time. After _FadeOut, the screen stays covered
    // until _FadeIn. If a fade is stopped early, the screen is uncovered.
    Routine _FadeOut(float duration, Color color);
    Routine _FadeIn(float duration);  // 0 seconds: at once
    Routine ScreenShotFadeInOut(float duration);
    RoutineHandle _FadeOutCoroutine(float duration, Color color) { return Start(_FadeOut(duration, color)); }
    RoutineHandle _FadeInCoroutine(float duration) { return Start(_FadeIn(duration)); }
    void ClearFade();

    // The notice bar's window, or null. The caller must include the window's header.
    template <class T = VtUIWindowNoticeBar>
    T* WindowNoticeBar() {
        return m_NoticeBarWindowPrefab.PrefabObject ? m_NoticeBarWindowPrefab.GetWindow<T>(MyCamera()) : nullptr;
    }
    void ShowPermissionWindow(bool bShow) { ShowHeldWindow(PermissionWindow, bShow); }
    bool IsShowPermissionWindow() const { return PermissionWindow.IsShowWindow(); }

    // Attaches a copy of a small layout template to a widget, until Despawn_UIPrefab. The copy's lowest panel gets the
    // depth of the widget's panel plus addPanelDepth. Returns null if the copy has no component T.
    template <class T>
    T* Spawn_UIPrefab(Object* source, Node* attach, const glm::vec3& position, const glm::vec3& angles,
                      const glm::vec3& scale, int addPanelDepth, bool applyFirstWidgetPivot = false,
                      Pivot pivot = Pivot::Center) {
        const auto fits = [](const Node& copy) { return copy.Get<T>() != nullptr; };
        Node* copy = SpawnTemplate(source, attach, addPanelDepth, fits);
        if (!copy) return nullptr;
        Place(*copy, position, angles, scale);
        if (applyFirstWidgetPivot) ApplyFirstWidgetPivot(*copy, pivot);
        return copy->Get<T>();
    }
    void Despawn_UIPrefab(Node& instance);

    // Each call opens a message box and returns it. If no box opens, for example because the same one is open already,
    // the call returns null, and the callback is never called.
    using ReceiveFun = MessageBoxes::ReceiveFun;
    using Values = MessageBoxes::Values;
    VtUIMessageBox* MsgBox(Type_MessageBoxKind kind, const std::string& text, bool ignoreBackButton,
                           const std::string& addString, const ReceiveFun& receive = {}, Values values = {});
    VtUIMessageBox* MsgBox(Ref_MessageBox id, const ReceiveFun& receive = {}, Values values = {}) {
        return MsgBoxAddString(id, {}, receive, values);
    }
    VtUIMessageBox* MsgBox(Ref_GameString id, const ReceiveFun& receive = {}, Values values = {});
    VtUIMessageBox* MsgBox(Ref_CmdResult id, const ReceiveFun& receive = {}, Values values = {});
    VtUIMessageBox* MsgBox(Ref_FreeBundleString id, const ReceiveFun& receive = {}, Values values = {});
    VtUIMessageBox* MsgBoxAddString(Ref_MessageBox id, const std::string& addString, const ReceiveFun& receive = {},
                                    Values values = {});
    VtUIMessageBox* MsgBoxAddString(Ref_FreeBundleString id, const std::string& addString,
                                    const ReceiveFun& receive = {}, Values values = {});
    // Opens a box as MsgBox does, and waits until it closes. Ends at once if no box was opened.
    template <class Id>
    Routine _MsgBox(Id id, ReceiveFun receive = {}, std::vector<Value> values = {}) {
        return WaitForBox([this, id, receive = std::move(receive), values = std::move(values)] {
            return MsgBox(id, receive, values);
        });
    }

    // The open boxes by depth, from back to front.
    using Boxes = std::map<int32_t, Ref<VtUIMessageBox>>;
    const Boxes& GetMsgBox();
    VtUIMessageBox* GetMsgBox(Ref_MessageBox id);
    VtUIMessageBox* GetMsgBox(Ref_FreeBundleString id);
    bool IsHaveMsgBox(Ref_MessageBox id) { return GetMsgBox(id) != nullptr; }
    bool IsHaveMsgBox(Ref_FreeBundleString id) { return GetMsgBox(id) != nullptr; }
    bool IsHaveMsgBox(Type_MessageBoxKind kind, const std::string& text);
    bool IsHaveMsgBox(const VtUIMessageBox* box);
    void AddMsgBox(VtUIMessageBox* box);  // above all others
    bool RemoveMsgBox(VtUIMessageBox* box);
    // Sends the back key to the topmost open message box. Returns whether it was consumed.
    bool ExecuteBackButton();
    // Lower layers call these functions through core/Hooks.h.
    static MessageBoxes* GetMessageBoxes();
    static bool ShowQuitMessage(int number, std::function<void()> answered);  // reports a fatal error
    static Panel* SpawnAttached(const VtUIPrefabAttachInfo& info);            // attaches a copy of a template to a node
    // Asks whether to repeat a failed request.
    static bool AskRetry(Ref_CmdResult cmdResult, std::function<void(bool isYes)> answer);

    // A loading run shows a loading window while tasks change the scene or start a visit. Loading() starts such a run.
    // If one is already in progress, Loading() puts the new tasks right after the current task instead.
    enum class eLoadingStatus : int32_t { None, Start, FadeIn, Doing, FadeOut, Complete };
    void Loading(eVtSceneType sceneType, eVtLoadingOption loadingOption, const std::vector<VtTaskPtr>& prevTasks = {},
                 const std::vector<VtTaskPtr>& nextTasks = {});
    eLoadingStatus LoadingStatus() const { return m_LoadingStatus; }
    bool IsLoadingMode() const {
        return m_LoadingStatus != eLoadingStatus::None && m_LoadingStatus != eLoadingStatus::Complete;
    }
    // If a loading run is under way, aborts it. Called when a login begins.
    void InitLoading();
    // The steps of a loading run: choose and prepare the window, show it, wait for the minimum time, and hide it.
    void InitLoadingUI(eVtSceneType sceneType, eVtLoadingOption loadingOption);
    Routine _Waiting_LoadingWindow_Show();
    Routine _Waiting_MinSeconds();
    Routine _Waiting_LoadingWindow_Hide();
    // Queues `currentTask` after `lastTask`, or after the running task if `lastTask` is null. Then sets `lastTask` to
    // `currentTask`.
    static bool AddTaskAtNext_Or_Insert(VtTaskPtr& lastTask, VtTaskPtr currentTask);
    // The tasks fill 80 percent of the loading bar, and the loading of resources fills 20 percent.
    void SetMainLoadingProgressValue(float percentage, bool IgnoreTip);
    void SetResourceLoadingProgressValue(float percentage, bool IgnoreTip = false);
    void SetMainLoading_ProgressPrintZero();
    void SetMainLoading_ProgressPrintMax();
    void SettingLoadingImage();
    void OnLoadingEnd();
    // Runs tasks that load resources, in parallel with the global task queue. False if a task was refused.
    bool ResourceLoadingTaskGroup(const std::vector<VtTaskPtr>& tasks);
    bool IsResourceLoadingDoing() const { return bool(m_ResourceLoadingTaskGroup); }

    // The labels for the game's version and the frame rate. Release builds hide the frame rate at first.
    bool IsShowVersion() const { return m_IsShowVersion; }
    void SetIsShowVersion(bool show);
    bool IsShowFps() const { return m_IsShowFps; }
    void SetIsShowFps(bool show);
    void ShowGameSystemInfo();
    void UpdateFps();

    // Set by the layout.
    Ref<Panel> m_GlobalInputLockPanel, m_FpsPanel, FadeInOut_Panel;
    Ref<UIWidget> FadeInOut_Image;
    Ref<Label> m_VersionText, m_FpsText, m_SelectObjectText;
    VtUIWindowPrefab m_Global_Notify_Window_Prefab, m_NoticeBarWindowPrefab, PermissionWindow;
    VtUIWindowPrefab PacketWaitWindow, PacketWaitPlatform;
    Ref<ObjectPool> m_UICommonPool, m_MessageBoxSpawnPool;
    Ref<Template> m_MessageBox;
    int32_t m_MessageBoxPanelDepth = 0;  // the depth of the first box
    VtUIWindowPrefab MainLoadingWindowPrefab;
    List<VtUIWindowPrefab> LoadingWindowPrefabs;  // one is chosen at random unless the options specify a window
    float LoadingMinSeconds = 2;
    float FadeInOut_DefaultDuration = 0.3f;

protected:
    void OnCreated() override;
    void OnFirstFrame() override;
    void OnFrame() override;
    void OnDestroyed() override;
    void OnQuit() override;

private:
    class Fade;
    class LoadingRun;
    using Keys = std::set<eVtLock>;

    void ShowHeldWindow(VtUIWindowPrefab& holder, bool show);
    void StartFps(const std::string& scene);

    Node* SpawnTemplate(Object* source, Node* attach, int addPanelDepth, bool (*fits)(const Node& copy));
    static void Place(Node& copy, const glm::vec3& position, const glm::vec3& angles, const glm::vec3& scale);
    static void ApplyFirstWidgetPivot(const Node& copy, Pivot pivot);

    VtUIMessageBox* Spawn_MsgBox();
    VtUIMessageBox* FindMsgBox(const std::function<bool(const VtUIMessageBox&)>& fits);
    VtUIMessageBox* Open(const VtMessageBoxText& shown, const ReceiveFun& receive, Values values = {});
    static const DBC_FreeBundleString* GetFreeBundleRow(Ref_FreeBundleString id);
    Routine WaitForBox(std::function<VtUIMessageBox*()> open);

    VtUILoadingWindow* FindLoadingWindow(eVtLoadingOption loadingOption);
    VtUIWindowPrefab* FindFieldLoadingWindow();
    void SetProgressValue();
    static Routine WithinRun(std::shared_ptr<LoadingRun> run, Routine step);
    static Routine WaitForWindow(Ref<VtUIWindow> window, bool comes);

    static Ref<VtUIGlobalCommon> m_Instance;

    Ref<Camera> mMyCamera;
    Keys m_GlobalInputLockDic, m_PacketWaitWindowDic, m_PacketWaitPlatformDic;
    uint32_t fades = 0;  // raised by each new fade and by ClearFade, to cancel earlier fades
    Boxes m_MessageBoxDic;

    List<VtUIWindowPrefab> AssetBundleLoadingWindowPrefabs;
    Ref<VtUILoadingWindow> m_LoadingWindow;
    eVtLoadingOption m_LoadingOption = eVtLoadingOption::None;
    eLoadingStatus m_LoadingStatus = eLoadingStatus::None;
    uint32_t loadingRuns = 0;  // incremented by each new run and by InitLoading, to cancel the earlier run
    double LoadingStartTime = 0;
    VtProgress MainLoading_ProgressPrint, m_ResourceLoading_ProgressPrint;
    float mainLoadingProgress = 0, resourceLoadingProgress = 0;
    Ref<VtTaskGroup> m_ResourceLoadingTaskGroup;  // exists while resources are being loaded

    bool m_IsShowVersion = true, m_IsShowFps = true;
    double timeA = 0;  // frames are counted for one second from this time
    int fps = 0, lastFPS = 0;
};

// A lock that blocks touches while a routine holds it (see ScreenLock.h).
class VtUIInputLock : public ScreenLock {
public:
    explicit VtUIInputLock(eVtLock key);
};

// Blocks touches and shows the platform's wait indicator. To wait for the game server, use PacketWait.
class VtUIPlatformWait : public ScreenLock {
public:
    explicit VtUIPlatformWait(eVtLock key);
};
