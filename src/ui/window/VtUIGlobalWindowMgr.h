// Owns all windows. It comes with the layout "UI_Main", which has the camera of the interface, the table of the windows
// and the table of the modes, and stays for as long as the application runs.
//
//     if (auto* windows = VtUIGlobalWindowMgr::Get()) windows->ShowWindow(eVtWindowType::Shop_Main, true);
//
// A window is made when it is first asked for, hidden. Features reach theirs by VtUIMode::Window...(), and change the
// whole screen by VtUIMode::Begin and End.
#pragma once

#include "engine/scene/Engine.h"
#include "ui/window/VtUIModeData.h"
#include "ui/window/VtUIWindowData.h"

class VtTaskGroup;

class VtUIGlobalWindowMgr final : public Component {
    CLASS_TYPE(VtUIGlobalWindowMgr)

public:
    // Made when first asked for; null without its layout, and once the application quits.
    static VtUIGlobalWindowMgr* Get();
    static bool IsInstancing() { return bool(m_Instance); }
    static bool IsVtUIGlobalWindowMgrExist() { return IsInstancing(); }
    // The build's limits are worked out anew: after a login.
    static void Init() { mInitBuildLimitOption = false; }
    // The tasks that batches of windows are.
    VtTaskGroup* UITaskGroup();
    Camera* GetHudCamera() const { return HudCamera.Get(); }

    // ---- Windows. Unknown types and names do nothing.
    // Makes the window if need be. Null, and a report, when it has another class.
    VtUIWindow* GetWindow(eVtWindowType type, const Type& windowClass = VtUIWindow::type);
    template <class T>
    T* GetWindow(eVtWindowType type) {
        return static_cast<T*>(GetWindow(type, T::type));
    }
    // With the looks that the caller wishes (see VtUISubState).
    void ShowWindow(eVtWindowType type, bool show, const std::string& customSubState = {});
    void ShowWindow(const std::string& windowName, bool show, const std::string& customSubState = {});
    void ToggleWindow(eVtWindowType type, const std::string& customSubState = {});
    void ToggleWindow(const std::string& windowName, const std::string& customSubState = {});
    // Exactly these, with their looks; all others are closed.
    void ShowWindowsByUIMode(const std::vector<eVtWindowType>& windowTypes,
                             const std::vector<std::string>& customSubStatesByUIMode);
    // Closes all; those that are locked only by force.
    void HideWindows(bool bForce);
    void DestroyWindow(eVtWindowType type);
    void DestroyWindow(const std::string& windowName);
    // Ahead of use.
    void MakeWindow(eVtWindowType type);
    void ClearLayoutScrollView(eVtWindowType type, bool withDrawItem);

    bool IsHaveWindow(eVtWindowType type) const;
    bool IsShowWindow(eVtWindowType type) const;
    // The same as it will be once the open batch is through.
    bool IsShowWindowWithBatchProcessing(eVtWindowType type) const;
    std::vector<eVtWindowType> GetShowWindowList() const;
    std::vector<eVtWindowType> GetWindowTypeList(eVtWindowGroup group) const;
    std::vector<VtUIWindowData*> GetWindowDatasByPrefabName(std::string_view name);
    VtUIWindowData* GetWindowData(std::string_view windowName) const;

    // ---- Modes
    VtUIModeData* GetModeData(eVtUIMode modeType) const;
    // The looks that the present mode gives a window.
    std::string GetCustomSubStateByCurrentUIMode(eVtWindowType type) const;
    std::string GetCustomSubStateByCurrentUIMode(const std::string& windowName) const;
    bool Mode_Have_WindowType_None() const;

    // ---- Limits. True: refused. Each refusal is told to the listeners; those of windows and modes only with callback.
    static eVtUILimitOption BuildLimitOption();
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
    // Consoles and the like, which players must not have whatever a downloaded table says.
    static bool IsDeveloperWindow(eVtWindowType type);
    static inline bool AllowDeveloperWindows = Engine::IsDevelopmentBuild();

    // ---- Batches: see VtUIBatch
    static constexpr float ShowHideBatchProcessing_MaxWaitSeconds = 3;
    bool BeginShowHideBatchProcessing(const std::string& keyName);
    // Carries the batch out. With useTask the global queue goes on only when its windows have been shown.
    void EndShowHideBatchProcessing(const std::string& keyName, const VtUIModeArgs& batchEventArgs, bool useTask);
    static Event<const std::string&, const VtUIModeArgs&> OnEvent_ShowHideBatchProcessingBefore,
        OnEvent_ShowHideBatchProcessingAfter;
    // What the field saves, before and from now on.
    static Event<eVtPerformanceOption, eVtPerformanceOption> OnEvent_PerformanceOption;
    // Hidden windows go after a return to the default mode: on devices with little memory.
    static inline bool UseDestroyUIPrefab = false;

    // ---- What "UI_Main" says
    Ref<Camera> HudCamera;  // the first one on the object or below it, if not given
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

    static inline Ref<VtUIGlobalWindowMgr> m_Instance;
    static inline bool mInitBuildLimitOption = false;
    static inline eVtUILimitOption mBuildLimitOption = eVtUILimitOption::None;

    Ref<VtTaskGroup> m_UITaskGroup;
    Dict<std::string, VtUIWindowData*> NameToWindowData;  // the first of a name
    Dict<std::string, VtUIModeData*> NameToModeData;
    bool IsBatchProcessDoing = false;
};

// Gathers what happens to windows while it lives, and then carries it out as one change of the screen: first all that
// hide, then all that show. Several changes of mode can be merged so:
//
//     VtUIBatch batch("CraftingResultProcess", {eVtUIMode::Craft_Result});
//     VtUIMode::End(eVtUIMode::Craft_Loading);
//     VtUIMode::Begin(eVtUIMode::Craft_Result);
//
// One within another joins it. All windows wait for it, so it can't be kept beyond the frame.
class VtUIBatch {
public:
    explicit VtUIBatch(std::string keyName, VtUIModeArgs args = {}, bool useTask = false);
    ~VtUIBatch();
    VtUIBatch(const VtUIBatch&) = delete;

    VtUIModeArgs args;  // may be changed until the end
    bool useTask;

private:
    std::string keyName;
    bool isOpen;
};
