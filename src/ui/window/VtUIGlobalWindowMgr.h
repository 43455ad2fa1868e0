// Owns all windows, for as long as the application runs. Its layout, "UI_Main", contains the interface's camera, the
// table of the windows and the table of the modes.
//
//     if (auto* windows = VtUIGlobalWindowMgr::Get()) windows->ShowWindow(eVtWindowType::Shop_Main, true);
//
// A window is created on first use. New windows are hidden. Features get their windows from VtUIMode::Window...(), and
// switch the whole screen with VtUIMode::Begin and End.
#pragma once

#include "engine/scene/Engine.h"
#include "ui/window/VtUIModeData.h"
#include "ui/window/VtUIWindowData.h"

class VtTaskGroup;

class VtUIGlobalWindowMgr final : public Component {
    CLASS_TYPE(VtUIGlobalWindowMgr)

public:
    // Creates the manager on the first call. Returns null if the layout is missing, or while the application quits.
    static VtUIGlobalWindowMgr* Get();
    static bool IsInstancing();  // whether the manager exists; false while the application quits
    static bool IsVtUIGlobalWindowMgrExist() { return IsInstancing(); }
    // Discards the cached result of BuildLimitOption, which depends on the player's account. Call Init after a login.
    static void Init() { mInitBuildLimitOption = false; }
    // The task group that runs window batches.
    VtTaskGroup* UITaskGroup();
    Camera* GetHudCamera() const { return HudCamera.Get(); }

    // Creates the window if needed. Returns null if the type is unknown, or if the window's class isn't windowClass.
    VtUIWindow* GetWindow(eVtWindowType type, const Type& windowClass = VtUIWindow::type);
    template <class T>
    T* GetWindow(eVtWindowType type) {
        return static_cast<T*>(GetWindow(type, T::type));
    }
    // Show or hide a window, optionally with a sub-state (see VtUISubState). Unknown windows are ignored.
    void ShowWindow(eVtWindowType type, bool show, const std::string& customSubState = {});
    void ShowWindow(const std::string& windowName, bool show, const std::string& customSubState = {});
    void ToggleWindow(eVtWindowType type, const std::string& customSubState = {});
    void ToggleWindow(const std::string& windowName, const std::string& customSubState = {});
    // Shows exactly these windows with their sub-states, and closes all others.
    void ShowWindowsByUIMode(const std::vector<eVtWindowType>& windowTypes,
                             const std::vector<std::string>& customSubStatesByUIMode);
    // Closes all windows. Locked windows close only with bForce.
    void HideWindows(bool bForce);
    void DestroyWindow(eVtWindowType type);
    void DestroyWindow(const std::string& windowName);
    // Creates a window in advance.
    void MakeWindow(eVtWindowType type);
    void ClearLayoutScrollView(eVtWindowType type, bool withDrawItem);

    bool IsHaveWindow(eVtWindowType type) const;
    bool IsShowWindow(eVtWindowType type) const;
    // Like IsShowWindow, but treats the changes in waiting batches (see VtUIBatch) as done.
    bool IsShowWindowWithBatchProcessing(eVtWindowType type) const;
    std::vector<eVtWindowType> GetShowWindowList() const;
    std::vector<eVtWindowType> GetWindowTypeList(eVtWindowGroup group) const;
    std::vector<VtUIWindowData*> GetWindowDatasByPrefabName(std::string_view name);
    VtUIWindowData* GetWindowData(std::string_view windowName) const;

    VtUIModeData* GetModeData(eVtUIMode modeType) const;
    // The sub-state that the current mode gives a window.
    std::string GetCustomSubStateByCurrentUIMode(eVtWindowType type) const;
    std::string GetCustomSubStateByCurrentUIMode(const std::string& windowName) const;
    bool Mode_Have_WindowType_None() const;

    // The flags that describe this build and how the player has logged in.
    static eVtUILimitOption BuildLimitOption();
    // Whether a flag in BuildLimitOption blocks the window or mode. If so, fires OnEvent_CheckedLimitOption. With
    // `callback`, also fires OnEvent_CheckedLimitOption_Window or OnEvent_CheckedLimitOption_Mode.
    static bool IsCheckLimitOption(eVtUILimitOption option);
    bool IsCheckLimitOption(eVtWindowType windowType, bool callback);
    bool IsCheckLimitOption(eVtUIMode modeType, bool callback);
    static void Call_CheckLimitOption_Window(eVtUILimitOption option, eVtWindowType windowType) {
        OnEvent_CheckedLimitOption_Window(option, windowType);
    }
    static void Call_CheckLimitOption_Mode(eVtUILimitOption option, eVtUIMode modeType) {
        OnEvent_CheckedLimitOption_Mode(option, modeType);
    }
    static Event<eVtUILimitOption> OnEvent_CheckedLimitOption;
    static Event<eVtUILimitOption, eVtWindowType> OnEvent_CheckedLimitOption_Window;
    static Event<eVtUILimitOption, eVtUIMode> OnEvent_CheckedLimitOption_Mode;
    // Whether only developers can open the window, whatever WindowDatas says.
    static bool IsDeveloperWindow(eVtWindowType type);
    static bool AllowDeveloperWindows;  // true in developers' builds, unless a test changes it

    // Batches: see VtUIBatch.
    static constexpr float ShowHideBatchProcessing_MaxWaitSeconds = 3;
    bool BeginShowHideBatchProcessing(const std::string& keyName);
    // Runs the batch. With useTask, the global task queue waits until the batch's windows have been shown.
    void EndShowHideBatchProcessing(const std::string& keyName, const VtUIModeArgs& batchEventArgs, bool useTask);
    static Event<const std::string&, const VtUIModeArgs&> OnEvent_ShowHideBatchProcessingBefore,
        OnEvent_ShowHideBatchProcessingAfter;
    // Fires with the old and the new performance options.
    static Event<eVtPerformanceOption, eVtPerformanceOption> OnEvent_PerformanceOption;
    // Destroys hidden windows on return to the default mode, for devices with little memory.
    static inline bool UseDestroyUIPrefab = false;

    // Set by the layout "UI_Main".
    Ref<Camera> HudCamera;  // if not given, the first camera on this node or below it
    List<VtUIWindowData> WindowDatas;
    List<VtUIModeData> ModeDatas;

protected:
    void OnCreated() override;
    void OnDestroyed() override;
    void OnLateFrame() override;

private:
    struct Batch;
    void ArrayToDic();
    static Routine _ShowHideBatchProcessing(std::shared_ptr<Batch> batch);
    static void SetPerformanceOption(eVtPerformanceOption next);
    bool IsDefaultModeWindow(eVtWindowType type) const;
    void AutoDestroyHideWindow(int64_t currentBatchingNumber);
    template <class Match>
    std::string FindCustomSubState(Match match) const;

    static Ref<VtUIGlobalWindowMgr> m_Instance;
    static inline bool mInitBuildLimitOption = false;
    static inline eVtUILimitOption mBuildLimitOption = eVtUILimitOption::None;

    Ref<VtTaskGroup> m_UITaskGroup;
    Dict<std::string, VtUIWindowData*> NameToWindowData;  // the first entry if several have the same name
    Dict<std::string, VtUIModeData*> NameToModeData;
    bool IsBatchProcessDoing = false;
};

// A scope guard that collects window changes. After its end, the old windows close first. When they have closed, the
// new windows open. Use the guard to merge several mode changes:
//
//     VtUIBatch batch("CraftingResultProcess", {eVtUIMode::Craft_Result});
//     VtUIMode::End(eVtUIMode::Craft_Loading);
//     VtUIMode::Begin(eVtUIMode::Craft_Result);
//
// A nested batch joins the outer batch. Until a batch ends, no window opens or closes, so end it in the same frame.
class VtUIBatch {
public:
    explicit VtUIBatch(std::string keyName, VtUIModeArgs args = {}, bool useTask = false);
    ~VtUIBatch();
    VtUIBatch(const VtUIBatch&) = delete;

    VtUIModeArgs args;  // read by the destructor
    bool useTask;

private:
    std::string keyName;
    bool isOpen;
};
