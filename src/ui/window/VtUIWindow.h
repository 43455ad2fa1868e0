// The base class of all windows. A window is a component on the root node of its layout. It holds the data context for
// the bindings below this node.
//
//     VtUIMode::WindowPostBox()->ShowWindow();
//     if (VtUIMode::WindowPostBox().IsShown()) ...
//
// VtUIGlobalWindowMgr creates a window on first use. New windows are hidden. Subclasses override the hooks below.
// SetCurUIState handles every request to show or hide a window, in these steps:
//
//     show    OnShowBefore, activate the node, OnShowAfter in the final pose, the animation, OnShowActionFinish
//     hide    OnHideActionStart, the animation, OnHideBefore, deactivate the node, OnHideAfter
//
// ALL routines of the window end when an animation starts, and when the window is hidden. Start your routines in
// OnShowActionFinish, or run them through VtTask. While a VtUIBatch is open, requests wait until the batch is closed.
#pragma once

#include <map>

#include "engine/asset/Messages.h"
#include "engine/base/Geometry.h"
#include "engine/ui/Binding.h"
#include "ui/widgets/VtUIHostWindow.h"
#include "ui/window/VtUIWindowOptions.h"
#include "ui/window/VtWindowAnimation.h"

class Camera;
class Panel;
class VtUISubState;
class VtUITweenAnimPlayer;
struct VtUIModeArgs;

// How a window is animated when it is shown or hidden, and whether its elements move in sequence or all at once.
enum class VtUIWindow_eUIAnimationType : int32_t { None, Animator, TweenPlayer };
enum class VtUIWindow_eUITweenOption : int32_t {
    None = 0,
    UseExecuteOrder_ShowAction = 1,
    UseExecuteOrder_HideAction = 2
};
ENUM_TYPE(VtUIWindow_eUIAnimationType)
ENUM_TYPE(VtUIWindow_eUITweenOption)

class VtUIWindow : public ContextHolder, public VtUIHostWindow, public VtAnimListener {
    CLASS_TYPE(VtUIWindow)

public:
    enum class UIState : int32_t { None, ShowAction, Show, HideAction, Hide, Max };
    using eUIAnimationType = VtUIWindow_eUIAnimationType;
    using eUITweenOption = VtUIWindow_eUITweenOption;

    VtUIWindow();
    ~VtUIWindow() override;

    // These functions ask the window to open or close. The static functions accept a null window.
    void ShowWindow() { SetCurUIState(UIState::ShowAction); }
    void CloseWindow() override;  // ignored while the window is locked
    void ToggleWindow();
    void ForceShowWindow();   // without the animation
    void ForceCloseWindow();  // without the animation; also closes a locked window
    static void ShowWindow(VtUIWindow* window) {
        if (window) window->ShowWindow();
    }
    static void CloseWindow(VtUIWindow* window) {
        if (window) window->CloseWindow();
    }
    static void ToggleWindow(VtUIWindow* window) {
        if (window) window->ToggleWindow();
    }
    static void ForceShowWindow(VtUIWindow* window) {
        if (window) window->ForceShowWindow();
    }
    static void ForceCloseWindow(VtUIWindow* window) {
        if (window) window->ForceCloseWindow();
    }
    // Hides the window at once, without hooks or events. New windows start hidden.
    void HideForAccess();
    // Fires the event that refreshes the layout. Call it after the window's data has changed.
    void EventExecuteUpdateInfo() { ExecuteEvent(eventUpdateInfo); }

    UIState CurUIState() const { return m_CurUIState; }
    // Requests a state. The effect depends on the current state; see the class comment.
    void SetCurUIState(UIState state);
    UIState NextUIState = UIState::None;  // for callers; the window never reads it
    bool IsShowState() const { return m_CurUIState == UIState::ShowAction || m_CurUIState == UIState::Show; }
    bool IsShowWindow() const override { return IsShowState(); }
    bool WindowCloseLock() const { return mCloseLock; }
    void SetWindowCloseLock(bool lock) { mCloseLock = lock; }
    // Fires when a window's state changes. The last two arguments are the old state and the new state.
    static Event<VtUIWindow&, eVtWindowType, UIState, UIState> OnWindowStateChanged;
    // The window whose event list is running, or null.
    static Ref<VtUIWindow> mCurrent;

    // CustomSubState is the name of the state that the window takes when it is shown next. If the window has no state
    // of this name, it takes CustomSubStateByUIMode.
    const std::string& CustomSubState() const { return mCustomSubStateName; }
    void SetCustomSubState(std::string name) override;
    const std::string& CustomSubStateByUIMode() const { return mCustomSubStateNameByUIMode; }
    void SetCustomSubStateByUIMode(std::string name) { mCustomSubStateNameByUIMode = std::move(name); }

    // Set by the manager when it creates the window.
    eVtWindowType MyWindowType{};
    eVtUILimitOption MyLimitOption = eVtUILimitOption::None;
    eVtPerformanceOption MyPerformanceOption = eVtPerformanceOption::None;
    bool UseAutoDestroyWhenHide = false;
    int64_t MyShowBatchingNumber = 0;  // the number of the last batch that showed the window

    // Returns false while the window closes, and for a moment after a window with ComesUnasked has opened.
    bool TakesClicks() const;

    // Set by the layout.
    bool ApplyShowHideBatchProcessing = true;  // if false, opening and closing the window doesn't wait for a VtUIBatch
    bool ComesUnasked = false;                 // the window opens by itself, so it ignores clicks for a moment
    eUIAnimationType AnimationType = eUIAnimationType::TweenPlayer;
    eUITweenOption TweenOption = eUITweenOption::UseExecuteOrder_ShowAction;
    bool UseForceActionMode = false;   // replays the animation if an open window is shown again
    bool IsForceConextBinding = true;  // refreshes all bindings when the window has opened for the first time
    EventList eventShowBefore, eventShowAfter, eventShowActionFinish, eventHideActionStart, eventHideBefore,
        eventHideAfter, eventUpdateInfo;

    Panel* basePanel();
    bool IsHaveAnimation() const { return AnimationType != eUIAnimationType::None; }
    // The longest time that the show or hide animation can take, in seconds.
    float WidgetShowActionTotalDuration() const;
    float WidgetHideActionTotalDuration() const;
    void Animation_CrossFade(int32_t hash, float blendingTime);
    void Animation_CrossFade(std::string_view state, float blendingTime) {
        Animation_CrossFade(VtAnimStateHash(state), blendingTime);
    }

    // Makes the window a child of the camera's node, and updates the window's anchors. With a null camera, only updates
    // the anchors.
    void AttachToCamera(Camera* targetCamera);
    Camera* BaseCamera() const;  // the nearest camera among the window's ancestors, or null
    // Moves the window, or a part of it, so that its widgets lie within the camera's view.
    void SetRestrictInCamera();

    // Hooks for subclasses. An override also calls the function of its base class.
    virtual void OnAwakeUI() {}   // when the node becomes active for the first time
    virtual void OnStartUI() {}   // before the first OnUpdateUI
    virtual void OnUpdateUI() {}  // in every frame while the node is active
    virtual void OnShowBefore() {}
    virtual void OnShowAfter() {}       // when the layout is final, before the animation starts
    virtual void OnShowActionFinish();  // refreshes all bindings the first time
    virtual void OnHideActionStart() {}
    virtual void OnHideBefore() {}
    virtual void OnHideAfter() {}
    virtual void OnDestroyUI() {}
    // Called when a VtUIBatch has begun to show the window. The arguments are the batch's keyName and args.
    virtual void OnShowBatchProcessing(const std::string& keyName, const VtUIModeArgs& args) {}
    void OnListViewItemChanged(VtUIListViewItem* item) override {}
    // Releases the items of the window's lists. Windows with lists override this function.
    virtual void ClearLayoutScrollView(bool withDrawData) {}
    virtual void SetRestrictInCamera(Node& targetTrans, bool ignoreRoot);
    void OnAnimationStart(const VtAnimChangeInfo& info) override;

    // Batch internals, for VtUIBatch.
    static bool BeginShowHideBatchProcessing(const std::string& keyName);
    static bool EndShowHideBatchProcessing(const std::string& keyName);
    static void StopShowHideBatchProcessing();
    static void ClearShowHideBatchProcessing();
    using Windows = Dict<int32_t, Ref<VtUIWindow>>;  // by node id
    static std::string mBatchProcessKeyName;
    static inline bool mUseShowHideBatchProcessing = false;  // a batch is collecting the windows to show or hide
    static inline bool mUseShowHideBatchCoroutine = false;   // a batch is changing the windows
    static Windows mShowBatchWindows, mHideBatchWindows;
    static inline int64_t mUIStartBatchingNumber = 0;      // the number of the next batch
    static inline int64_t mUICompleteBatchingNumber = -1;  // the number of the last completed batch
    static bool IsBatchComing() { return mUICompleteBatchingNumber < mUIStartBatchingNumber - 1; }

protected:
    // The rectangle that has these opposite corners.
    static Rect Between(const glm::vec3& a, const glm::vec3& b);
    // Moves a part of the window into the camera's view. `area` is the part's rectangle in world space.
    void MoveIntoView(Node& part, const Rect& area) const;

    void OnCreated() override;
    void OnFirstFrame() override { OnStartUI(); }
    void OnFrame() override;
    void OnDestroyed() override { OnDestroyUI(); }

private:
    class Change;
    using Group = std::vector<Ref<VtUITweenAnimPlayer>>;

    bool Collect(UIState state);
    void ChangeState(UIState state);
    void EnterShowAction(const Change& change);
    void EnterShow(const Change& change);
    void EnterHideAction(const Change& change);
    void EnterHide(const Change& change);
    void ExecuteEvent(EventList& list);

    void CollectTweenPlayers();
    void CollectSubStates();
    // Plays a state's animation on every element.
    void OnTweenPlay(UIState uiState, bool immediate);
    // Play the window's animation, or jump to its end if `immediate`. Return true if the animation itself sets the next
    // UIState.
    bool OnTweenPlayShowAction(bool immediate) { return PlayAction(UIState::ShowAction, immediate); }
    bool OnTweenPlayHideAction(bool immediate) { return PlayAction(UIState::HideAction, immediate); }
    bool PlayAction(UIState action, bool immediate);
    Routine _OnTweenPlayActionPriority(UIState uiState);
    Routine _OnTweenPlayAction(UIState uiState);
    std::vector<const Group*> GroupsInOrder(UIState uiState) const;
    static float PlayGroup(const Group& group, UIState uiState);
    float SumOfGroups(UIState uiState) const;
    bool PlayAnimatorState(UIState state);
    bool IsActionUnattended() const;

    void SettingSubState_WindowShow(bool instant);
    void SettingSubState_WindowHide(bool instant);
    void BackupSubStateByShowAction();
    void RevertSubStateByShowAction();

    UIState m_CurUIState = UIState::None;
    double clicksCountFrom = 0;
    uint32_t changes = 0;
    bool mCloseLock = false;
    Ref<Panel> mBasePanel;
    mutable Ref<Camera> mBaseCamera;
    Ref<VtAnimPlayer> mAnimator;
    bool mDefaultAnimationReady = false;
    RoutineHandle mAction;  // the action that is now showing or hiding the window

    Group mTweenPlayers;                                // all tween players below the window
    std::map<int32_t, Group> mTweenPlayerPiriorityDic;  // tween players that animate with the window, by executeOrder
    std::vector<Ref<VtUISubState>> mSubStates;
    std::string mLastSubStateName, mCustomSubStateName;
    std::string mLastSubStateNameByUIMode, mCustomSubStateNameByUIMode;
    std::string backupCustomSubState, backupCustomSubStateByUIMode;
    std::vector<std::string> backupSubStateNames;
};
constexpr VtUIWindow_eUITweenOption operator|(VtUIWindow_eUITweenOption a, VtUIWindow_eUITweenOption b) {
    return VtUIWindow_eUITweenOption(int32_t(a) | int32_t(b));
}
