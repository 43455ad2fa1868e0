// The common overlay: what any part of the game may raise above every screen. One object with the camera of its layer,
// made from the built-in resources when it is first asked for, which stays for as long as the application runs.
//
//     VtUIInputLock lock(eVtLock::_RoomSwap);                       // the player's touches count for nothing meanwhile
//     VtString::MsgBox(Ref_MessageBox::Item_Sell_Ask, answered);    // how feature code shows boxes and toasts
//     common->Loading(eVtSceneType::None, eVtLoadingOption::MainLoadingWindow, {}, {enterHome});
//
// From the back to the front it has: labels for developers, the notice bar, loading windows, the signs that the game
// waits, the blocker of input locks, fades, permissions, message boxes, toasts. So a question can be answered whatever
// else goes on.
#pragma once

#include "core/VtTask.h"
#include "data/VtString.h"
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

// How a loading run looks (see VtUIGlobalCommon::Loading).
struct VtUIPrefabAttachInfo;
enum class eVtLoadingOption : int32_t {
    None = 0,
    LoadLevel = 1,            // loads the scene that the scene type names
    MainLoadingWindow = 2,    // instead of one by chance
    MinSeconds = 4,           // the window stays for LoadingMinSeconds at least
    FadeInOut = 8,            // the window comes and goes behind black
    Tip_Priority = 16,        // the tip follows the progress
    Tip_Random = 32,          // a tip for visits, by chance
    FieldLoadingWindow = 64,  // the one for this visit, from one group of fields to another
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

    // Null without its layout, and once the application quits.
    static VtUIGlobalCommon* Get();
    static bool IsInstancing() { return bool(m_Instance); }
    // Takes over the loading windows that come with the bundles, as soon as there are bundles.
    void Init();
    Camera* MyCamera();

    // ---- Input locks. While any key is held, touches reach message boxes alone. Setting one also ends the touches
    // that are going on. Keys aren't counted: one release frees a key. See VtUIInputLock.
    void GlobalInputLock(eVtLock key, bool islock);
    bool IsGlobalInputLock(eVtLock key) const { return m_GlobalInputLockDic.contains(key); }
    bool IsAnyGlobalInputLock() const { return !m_GlobalInputLockDic.empty(); }
    void UpdateGlobalInputLock();
    void ClearGlobalInputLock();

    // ---- The signs that the game waits: for its server, and for the publisher's platform. Each key also locks the
    // input.
    void SetActivePacketWaitWindow(eVtLock key, bool active);
    bool IsPacketWaitWindow(eVtLock key) const { return m_PacketWaitWindowDic.contains(key); }
    bool IsShowPacketWaitWindow() const { return !m_PacketWaitWindowDic.empty(); }
    bool IsHavePacketWaitWindow() const { return bool(PacketWaitWindow.PrefabObject); }
    void UpdatePacketWaitWindow();
    void ClearPacketWaitWindow();  // input locks stay
    void SetActivePacketWaitPlatform(eVtLock key, bool active);
    bool IsShowPacketWaitPlatformWindow() const { return !m_PacketWaitPlatformDic.empty(); }
    void UpdatePacketWaitPlatform();
    void ClearPacketWaitPlatform();
    // For PacketWait.
    static void SetPacketWait(eVtLock key, bool active);

    // ---- Fades, in seconds of real time. What is covered stays so until _FadeIn; a fade that is stopped on its way
    // leaves the screen free.
    Routine _FadeOut(float duration, Color color);
    Routine _FadeIn(float duration);  // 0 seconds: at once
    Routine ScreenShotFadeInOut(float duration);
    RoutineHandle _FadeOutCoroutine(float duration, Color color) { return Start(_FadeOut(duration, color)); }
    RoutineHandle _FadeInCoroutine(float duration) { return Start(_FadeIn(duration)); }
    void ClearFade();

    // ---- Windows of their own
    // Null when there is none. Its class's header must be included where this is called.
    template <class T = VtUIWindowNoticeBar>
    T* WindowNoticeBar() {
        return m_NoticeBarWindowPrefab.PrefabObject ? m_NoticeBarWindowPrefab.GetWindow<T>(MyCamera()) : nullptr;
    }
    void ShowPermissionWindow(bool bShow) { ShowHeldWindow(PermissionWindow, bShow); }
    bool IsShowPermissionWindow() const { return PermissionWindow.IsShowWindow(); }

    // ---- Small templates that hang on widgets for a while. The copy's panels lie above the one that it hangs in, the
    // first so many steps. Null without a component of the wanted class.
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

    // ---- Message boxes. Each answers the box, or null where none is opened: the same question is open already, the
    // text is a toast or missing, or it is too early for its table. Then nobody calls back.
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
    // Opens a box as MsgBox does, and ends when it is gone; at once when there is none.
    template <class Id>
    Routine _MsgBox(Id id, ReceiveFun receive = {}, std::vector<Value> values = {}) {
        return WaitForBox([this, id, receive = std::move(receive), values = std::move(values)] {
            return MsgBox(id, receive, values);
        });
    }

    // The open ones by their place, from back to front.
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
    // Gives the back key to the topmost question that is still open. Whether that used it up.
    bool ExecuteBackButton();
    // For the layers below (core/Hooks.h): all boxes, the last one when the game can't go on, the template that a tween
    // attaches, and the question whether to try again after a failure.
    static MessageBoxes* GetMessageBoxes();
    static bool ShowQuitMessage(int number, std::function<void()> answered);
    static Panel* SpawnAttached(const VtUIPrefabAttachInfo& info);
    static bool AskRetry(Ref_CmdResult cmdResult, std::function<void(bool isYes)> answer);

    // ---- Loading. Scene changes and visits are runs of tasks on the global queue, behind a loading window. What is
    // asked for during a run joins it, right after the task that is being done.
    enum class eLoadingStatus : int32_t { None, Start, FadeIn, Doing, FadeOut, Complete };
    void Loading(eVtSceneType sceneType, eVtLoadingOption loadingOption, const std::vector<VtTaskPtr>& prevTasks = {},
                 const std::vector<VtTaskPtr>& nextTasks = {});
    eLoadingStatus LoadingStatus() const { return m_LoadingStatus; }
    bool IsLoadingMode() const {
        return m_LoadingStatus != eLoadingStatus::None && m_LoadingStatus != eLoadingStatus::Complete;
    }
    // Ends it whatever it does, for a new login.
    void InitLoading();
    // The parts of a run, for sequences that build their own: chooses the window and prepares it; has it come, stay for
    // its time, and go.
    void InitLoadingUI(eVtSceneType sceneType, eVtLoadingOption loadingOption);
    Routine _Waiting_LoadingWindow_Show();
    Routine _Waiting_MinSeconds();
    Routine _Waiting_LoadingWindow_Hide();
    // Puts a task behind the last one that was given, or behind the one that runs.
    static bool AddTaskAtNext_Or_Insert(VtTaskPtr& lastTask, VtTaskPtr currentTask);
    // The window's bar shows 80 percent of the tasks and 20 percent of the resources.
    void SetMainLoadingProgressValue(float percentage, bool IgnoreTip);
    void SetResourceLoadingProgressValue(float percentage, bool IgnoreTip = false);
    void SetMainLoading_ProgressPrintZero();
    void SetMainLoading_ProgressPrintMax();
    void SettingLoadingImage();
    void OnLoadingEnd();
    // Loads resources beside the run. False when a task wasn't taken.
    bool ResourceLoadingTaskGroup(const std::vector<VtTaskPtr>& tasks);
    bool IsResourceLoadingDoing() const { return bool(m_ResourceLoadingTaskGroup); }

    // ---- What developers see
    bool IsShowVersion() const { return m_IsShowVersion; }
    void SetIsShowVersion(bool show);
    bool IsShowFps() const { return m_IsShowFps; }
    void SetIsShowFps(bool show);
    void ShowGameSystemInfo();
    void UpdateFps();

    // ---- What the layout gives
    Ref<Panel> m_GlobalInputLockPanel, m_FpsPanel, FadeInOut_Panel;
    Ref<UIWidget> FadeInOut_Image;
    Ref<Label> m_VersionText, m_FpsText, m_SelectObjectText;
    VtUIWindowPrefab m_Global_Notify_Window_Prefab, m_NoticeBarWindowPrefab, PermissionWindow;
    VtUIWindowPrefab PacketWaitWindow, PacketWaitPlatform;
    Ref<ObjectPool> m_UICommonPool, m_MessageBoxSpawnPool;
    Ref<Template> m_MessageBox;
    int32_t m_MessageBoxPanelDepth = 0;  // of the first box
    VtUIWindowPrefab MainLoadingWindowPrefab;
    List<VtUIWindowPrefab> LoadingWindowPrefabs;  // one by chance, for ordinary runs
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

    static inline Ref<VtUIGlobalCommon> m_Instance;

    Ref<Camera> mMyCamera;
    Keys m_GlobalInputLockDic, m_PacketWaitWindowDic, m_PacketWaitPlatformDic;
    uint32_t fades = 0;  // begun so far
    Boxes m_MessageBoxDic;

    List<VtUIWindowPrefab> AssetBundleLoadingWindowPrefabs;
    Ref<VtUILoadingWindow> m_LoadingWindow;
    eVtLoadingOption m_LoadingOption = eVtLoadingOption::None;
    eLoadingStatus m_LoadingStatus = eLoadingStatus::None;
    uint32_t loadingRuns = 0;  // begun so far
    double LoadingStartTime = 0;
    VtProgress MainLoading_ProgressPrint, m_ResourceLoading_ProgressPrint;
    float mainLoadingProgress = 0, resourceLoadingProgress = 0;
    Ref<VtTaskGroup> m_ResourceLoadingTaskGroup;  // while it loads

    bool m_IsShowVersion = true, m_IsShowFps = true;
    double timeA = 0;  // when the second began in which frames are counted
    int fps = 0, lastFPS = 0;
};

// Holds an input lock while it lives.
class VtUIInputLock {
public:
    explicit VtUIInputLock(eVtLock key) : key(key) { Set(true); }
    ~VtUIInputLock() { Set(false); }
    VtUIInputLock(const VtUIInputLock&) = delete;

private:
    void Set(bool islock) const {
        if (VtUIGlobalCommon* common = VtUIGlobalCommon::Get()) common->GlobalInputLock(key, islock);
    }
    eVtLock key;
};

// Shows that the game waits for the publisher's platform while it lives. For the game's server: PacketWait.
class VtUIPlatformWait {
public:
    explicit VtUIPlatformWait(eVtLock key) : key(key) { Set(true); }
    ~VtUIPlatformWait() { Set(false); }
    VtUIPlatformWait(const VtUIPlatformWait&) = delete;

private:
    void Set(bool active) const {
        if (VtUIGlobalCommon* common = VtUIGlobalCommon::Get()) common->SetActivePacketWaitPlatform(key, active);
    }
    eVtLock key;
};
