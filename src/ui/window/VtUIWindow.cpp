/*
 * Runs a window through its states: ShowAction and Show when it opens, HideAction and Hide when it
 * closes. Requests enter through SetCurUIState, which checks limits and batches, and ChangeState
 * then calls the Enter function of the new state. Events and virtual hooks may open, close or
 * destroy the window while a change is running, so each step goes through a Change, which stops
 * once it is outdated. An action state ends when its animation does, or at once if there is
 * nothing to play.
 */
#include "ui/window/VtUIWindow.h"

#include "core/Hooks.h"
#include "engine/asset/Fields.h"
#include "engine/scene/Clock.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Touch.h"
#include "generated/enums/eVtWindowType.h"
#include "ui/tween/VtUITweenAnimPlayer.h"
#include "ui/widgets/VtUISubState.h"
#include "ui/window/VtUIGlobalWindowMgr.h"

ENUM_VALUES(VtUIWindow_eUIAnimationType, {"None", 0}, {"Animator", 1}, {"TweenPlayer", 2})
ENUM_VALUES(VtUIWindow_eUITweenOption, {"None", 0}, {"UseExecuteOrder_ShowAction", 1},
            {"UseExecuteOrder_HideAction", 2})
DESCRIBE(VtUIWindow, ContextHolder, FIELD(ApplyShowHideBatchProcessing), FIELD(ComesUnasked), FIELD(AnimationType),
         FIELD(TweenOption), FIELD(UseForceActionMode), FIELD(IsForceConextBinding), FIELD(eventShowBefore),
         FIELD(eventShowAfter), FIELD(eventShowActionFinish), FIELD(eventHideActionStart), FIELD(eventHideBefore),
         FIELD(eventHideAfter), FIELD(eventUpdateInfo))
// Lets a layout's buttons call a member function. The cast is needed where a static function has the same name.
#define REQUEST(NAME) Messages::Make<Self, static_cast<void (Self::*)()>(&Self::NAME)>(#NAME)
HANDLERS(VtUIWindow, REQUEST(ShowWindow), REQUEST(CloseWindow), REQUEST(ToggleWindow), REQUEST(ForceShowWindow),
         REQUEST(ForceCloseWindow), HANDLER(EventExecuteUpdateInfo))
#undef REQUEST

Event<VtUIWindow&, eVtWindowType, VtUIWindow::UIState, VtUIWindow::UIState> VtUIWindow::OnWindowStateChanged;
// The window whose event list is running now. ExecuteEvent sets it and clears it again.
Ref<VtUIWindow> VtUIWindow::mCurrent;
std::string VtUIWindow::mBatchProcessKeyName;
VtUIWindow::Windows VtUIWindow::mShowBatchWindows, VtUIWindow::mHideBatchWindows;

namespace {

// The states of windows with an animation component.
constexpr std::array<int32_t, 4> defaultHash{VtAnimStateHash("UI.Hide"), VtAnimStateHash("UI.Show"),
                                             VtAnimStateHash("UI.HideAction"), VtAnimStateHash("UI.ShowAction")};
// These values index defaultHash, so both must keep the same order.
enum : size_t { eAni_Hide, eAni_Show, eAni_HideAction, eAni_ShowAction };
constexpr int32_t eLayer_UI = 0;

// The time that a player needs to notice a window and to hold back the finger.
constexpr double SurpriseSeconds = 0.6;

// Cancels a click on a window that is closing, for example the second tap on a button that buys something. Also cancels
// a click on a window that opened by itself just before the tap.
void CancelUnmeantClick(Node& touched, bool) {
    // The nearest window above the touched node decides. A node outside all windows keeps its
    // click.
    const VtUIWindow* window = touched.GetAbove<VtUIWindow>();
    if (window && !window->TakesClicks()) Touch::Current().click = TouchPoint::Click::None;
}

// When a click opens or closes a window, the clicks of all other fingers are cancelled. Otherwise, these clicks could
// open another window at the same time.
void CancelClicksOfOtherFingers() {
    const TouchPoint& current = Touch::Current();
    // Only the release of a finger can be a click. A window that changes at another moment leaves
    // the other fingers alone.
    if (current.phase != TouchPoint::Phase::Ended) return;
    for (const auto& touch : Touch::GetAll())
        if (touch.get() != &current) touch->click = TouchPoint::Click::None;
}

}  // namespace

// One change of a window's state. Holds() is true until the window changes again or is destroyed.
class VtUIWindow::Change {
public:
    // Each new Change raises the window's counter and so outdates the earlier ones. If this one
    // has number 5 and a hook closes the window, the counter becomes 6 and Holds() turns false.
    Change(VtUIWindow& window, UIState before) : before(before), window(&window), number(++window.changes) {}
    const UIState before;
    bool Holds() const { return window && window->changes == number; }
    // A window that is still closing counts as hidden, so reopening it runs all the show hooks
    // again.
    bool WasHidden() const {
        return before == UIState::None || before == UIState::HideAction || before == UIState::Hide;
    }
    // Runs the hooks in turn. Stops and returns false if a hook opens, closes or destroys the window. An error in a
    // hook is logged, but doesn't stop the others.
    template <class... Hooks>
    bool Run(Hooks&&... hooks) const {
        return ((Engine::Guard("VtUIWindow", hooks), Holds()) && ...);
    }

private:
    // A Ref, so that Holds() can tell when a hook has destroyed the window.
    Ref<VtUIWindow> window;
    uint32_t number;
};

VtUIWindow::VtUIWindow() = default;
VtUIWindow::~VtUIWindow() = default;

void VtUIWindow::OnCreated() {
    CollectSubStates();
    // This comes before the search for a VtAnimPlayer, so that a player added by the hook is
    // found.
    if (AnimationType == eUIAnimationType::Animator && Get<Animator>()) Hooks::addAnimControl(GetNode());
    // This form of dynamic_cast throws if it fails, so the player must also be an Object.
    if (VtAnimPlayer* player = Get<VtAnimPlayer>())
        mAnimator = Ref<VtAnimPlayer>(player, dynamic_cast<const Object&>(*player));
    // If this fails, PlayAnimatorState returns false and the window changes state without an
    // animation.
    if (AnimationType == eUIAnimationType::Animator && mAnimator && mAnimator->CanPlay()) {
        mDefaultAnimationReady = true;
        mAnimator->RegisterHashes(defaultHash);
    }
    CollectTweenPlayers();
    // Subclasses are called last, when sub-states, animator and tween players have been collected.
    OnAwakeUI();
}

void VtUIWindow::OnFrame() {
    // Completes an animation that ended early because the window's routines were stopped.
    if (IsActionUnattended()) ChangeState(m_CurUIState == UIState::ShowAction ? UIState::Show : UIState::Hide);
    // The check above also runs while the node is inactive, but OnUpdateUI doesn't.
    if (GetNode().IsActiveInScene()) OnUpdateUI();
}

// Only tween windows are checked, because OnAnimationStart completes the actions of Animator
// windows.
bool VtUIWindow::IsActionUnattended() const {
    const bool isAction = m_CurUIState == UIState::ShowAction || m_CurUIState == UIState::HideAction;
    return isAction && AnimationType == eUIAnimationType::TweenPlayer && !mAction.IsRunning();
}

// A window that came unasked at 10.0 seconds takes clicks from 10.6 on. Unscaled time keeps this
// delay the same when the game is slowed or paused.
bool VtUIWindow::TakesClicks() const {
    return m_CurUIState != UIState::HideAction && Clock::UnscaledTime() >= clicksCountFrom;
}

// Only stores the name. It is applied when the window is shown, or when an open window is asked to
// show again.
void VtUIWindow::SetCustomSubState(std::string name) { mCustomSubStateName = std::move(name); }

void VtUIWindow::CloseWindow() {
    // The lock stops only this normal way of closing. ForceCloseWindow doesn't check it.
    if (!mCloseLock) SetCurUIState(UIState::HideAction);
}

void VtUIWindow::ToggleWindow() {
    if (IsShowState())
        CloseWindow();
    else
        ShowWindow();
}

void VtUIWindow::ForceShowWindow() {
    // Puts the tweens into their final look and skips ShowAction, so no opening animation plays.
    OnTweenPlayShowAction(true);
    SetCurUIState(UIState::Show);
}

void VtUIWindow::ForceCloseWindow() {
    OnTweenPlayHideAction(true);
    SetCurUIState(UIState::Hide);
}

// Hides the window without events, hooks or a notice to OnWindowStateChanged, and regardless of
// the close lock. Raising `changes` by hand stops a change that is still running its hooks.
void VtUIWindow::HideForAccess() {
    OnTweenPlayHideAction(true);
    ++changes;
    m_CurUIState = UIState::Hide;
    mAction.Stop();
    OnTweenPlay(UIState::Hide, true);
    GetNode().SetActive(false);
}

void VtUIWindow::SetCurUIState(UIState state) {
    // Limits apply only to showing, so a restricted window can still be closed.
    if ((state == UIState::ShowAction || state == UIState::Show) &&
        VtUIGlobalWindowMgr::IsCheckLimitOption(MyLimitOption)) {
        VtUIGlobalWindowMgr::Call_CheckLimitOption_Window(MyLimitOption, MyWindowType);
        return;
    }
    const bool isShowRequest = state == UIState::ShowAction || state == UIState::Show;
    // Clicks are cancelled only if the request reverses the direction. Asking an open window to
    // show again leaves them alone.
    if (isShowRequest != IsShowState()) CancelClicksOfOtherFingers();
    // If Collect takes the request for a batch, the state doesn't change here.
    if (!Collect(state)) ChangeState(state);
}

void VtUIWindow::ChangeState(UIState state) {
    const UIState before = m_CurUIState;
    if (state == before) return;
    // With UseForceActionMode, a repeated request isn't cut short and plays the animation again.
    if (!UseForceActionMode) {
        // An open window doesn't animate again, but takes a new sub-state. If the last one was A
        // and the custom one is now B, B is applied. If both are A, nothing happens.
        if (state == UIState::ShowAction && before == UIState::Show) {
            const bool hasSubState = !mCustomSubStateName.empty() || !mCustomSubStateNameByUIMode.empty();
            if (hasSubState &&
                (mLastSubStateName != mCustomSubStateName || mLastSubStateNameByUIMode != mCustomSubStateNameByUIMode))
                SettingSubState_WindowShow(false);
            return;
        }
        if (state == UIState::HideAction && before == UIState::Hide) return;
    }
    const Change change(*this, before);
    // The state is set before any hook runs, so hooks see the new state and can request another
    // one.
    m_CurUIState = state;
    mAction.Stop();  // otherwise the old animation would set another state when it ends
    // Listeners hear of the change before the window's own hooks. If one of them changes the
    // window again, the rest of this change is dropped.
    if (MyWindowType != eVtWindowType::None &&
        !change.Run([&] { OnWindowStateChanged(*this, MyWindowType, before, state); }))
        return;
    switch (state) {
        case UIState::ShowAction:
            return EnterShowAction(change);
        case UIState::Show:
            return EnterShow(change);
        case UIState::HideAction:
            return EnterHideAction(change);
        case UIState::Hide:
            return EnterHide(change);
        default:
            return;
    }
}

void VtUIWindow::EnterShowAction(const Change& change) {
    // This is false when UseForceActionMode replays the animation of an open window. Then only the
    // animation below runs.
    if (change.WasHidden()) {
        if (ComesUnasked) {
            Touch::OnAnyPress().AddOnce(&CancelUnmeantClick);
            clicksCountFrom = Clock::UnscaledTime() + SurpriseSeconds;
        }
        // OnShowBefore runs before the node is activated, so it can prepare content that isn't
        // visible yet.
        if (!change.Run([&] { ExecuteEvent(eventShowBefore); }, [&] { OnShowBefore(); },
                        [&] { GetNode().SetActive(true); }))
            return;
        const bool isMeasured = AnimationType == eUIAnimationType::TweenPlayer && !UseForceActionMode;
        if (isMeasured) {
            // OnShowAfter may measure the window, so the window must already look as it will after the animation. This
            // is undone below, before the animation starts.
            BackupSubStateByShowAction();
            if (!change.Run([&] { SettingSubState_WindowShow(true); }, [&] { OnTweenPlayShowAction(true); })) return;
        } else if (!change.Run([&] { SettingSubState_WindowShow(false); })) {
            return;
        }
        if (!change.Run([&] { ExecuteEvent(eventShowAfter); }, [&] { OnShowAfter(); },
                        [&] { EventExecuteUpdateInfo(); }))
            return;
        // The old sub-state must be restored before the new one is set, or it would overwrite the
        // new one.
        if (isMeasured && !change.Run([&] { OnTweenPlayHideAction(true); }, [&] { RevertSubStateByShowAction(); },
                                      [&] { SettingSubState_WindowShow(false); }))
            return;
    }
    // True means that an animation has started, and the window stays in ShowAction until it ends.
    if (AnimationType == eUIAnimationType::TweenPlayer && OnTweenPlayShowAction(false)) return;
    if (AnimationType == eUIAnimationType::Animator) {
        OnTweenPlay(UIState::ShowAction, false);
        if (PlayAnimatorState(UIState::ShowAction)) return;
    }
    // With nothing to play, the window goes straight on. EnterShow then finds ShowAction as the
    // previous state and runs only the finishing hooks.
    ChangeState(UIState::Show);
}

void VtUIWindow::EnterShow(const Change& change) {
    // After ShowAction, the hooks before and after showing have already run. The tweens are put at
    // their end in case the animation was cut short. Any other previous state means that
    // ShowAction was skipped, so those hooks run here instead.
    if (change.before == UIState::ShowAction) {
        if (!change.Run([&] { OnTweenPlayShowAction(true); }, [&] { ExecuteEvent(eventShowActionFinish); },
                        [&] { OnShowActionFinish(); }))
            return;
    } else if (!change.Run([&] { ExecuteEvent(eventShowBefore); }, [&] { OnShowBefore(); },
                           [&] { GetNode().SetActive(true); }, [&] { SettingSubState_WindowShow(false); },
                           [&] { ExecuteEvent(eventShowAfter); }, [&] { OnShowAfter(); })) {
        return;
    }
    OnTweenPlay(UIState::Show, false);
    if (AnimationType == eUIAnimationType::Animator) PlayAnimatorState(UIState::Show);
}

void VtUIWindow::EnterHideAction(const Change& change) {
    Touch::OnAnyPress().AddOnce(&CancelUnmeantClick);
    // An inactive node has nothing to animate, so the window goes straight to Hide.
    if (GetNode().IsActive()) {
        if (!change.Run([&] { ExecuteEvent(eventHideActionStart); }, [&] { OnHideActionStart(); },
                        [&] { SettingSubState_WindowHide(true); }))
            return;
        if (AnimationType == eUIAnimationType::TweenPlayer && OnTweenPlayHideAction(false)) return;
        if (AnimationType == eUIAnimationType::Animator) {
            OnTweenPlay(UIState::HideAction, false);
            if (PlayAnimatorState(UIState::HideAction)) return;
        }
    }
    ChangeState(UIState::Hide);
}

void VtUIWindow::EnterHide(const Change& change) {
    if (change.before == UIState::HideAction) OnTweenPlayHideAction(true);
    // The node is already inactive, so the hide hooks don't run.
    if (!GetNode().IsActive()) return;
    if (!change.Run([&] { ExecuteEvent(eventHideBefore); }, [&] { OnHideBefore(); })) return;
    OnTweenPlay(UIState::Hide, false);
    if (AnimationType == eUIAnimationType::Animator) PlayAnimatorState(UIState::Hide);
    StopAll();
    // OnHideBefore has run while the node was still active. OnHideAfter runs once it is inactive.
    if (!change.Run([&] { GetNode().SetActive(false); }, [&] { ExecuteEvent(eventHideAfter); }, [&] { OnHideAfter(); }))
        return;
    // This must stay the last step, because the window may not exist afterwards.
    if (UseAutoDestroyWhenHide && VtUIGlobalWindowMgr::IsInstancing())
        VtUIGlobalWindowMgr::Get()->DestroyWindow(MyWindowType);
}

void VtUIWindow::ExecuteEvent(EventList& list) {
    mCurrent = this;
    // Guard keeps an error in a handler from skipping the reset of mCurrent.
    Engine::Guard("VtUIWindow", [&] { list(); });
    mCurrent = nullptr;
}

void VtUIWindow::OnShowActionFinish() {
    if (!IsForceConextBinding) return;
    const std::vector<Binding*> found = GetNode().GetAllBelow<Binding>();
    // If no bindings are found, the flag stays set and the next opening tries again. Otherwise,
    // this happens only once.
    if (found.empty()) return;
    // Rebinding may destroy other bindings. Refs turn null in that case, while plain pointers
    // would dangle.
    const std::vector<Ref<Binding>> bindings(found.begin(), found.end());
    for (const Ref<Binding>& binding : bindings)
        if (binding) binding->Rebind();
    IsForceConextBinding = false;
}

Panel* VtUIWindow::basePanel() {
    // The panel is kept after the first successful search. Without a Panel on the node, the result
    // is null and each call searches again.
    if (!mBasePanel) mBasePanel = Get<Panel>();
    return mBasePanel.Get();
}

void VtUIWindow::Animation_CrossFade(int32_t hash, float blendingTime) {
    if (mAnimator) mAnimator->CrossFade(hash, blendingTime, eLayer_UI);
}

// Returns false if there is no animator ready to play. The action states then move on by
// themselves, since no animation would complete them.
bool VtUIWindow::PlayAnimatorState(UIState state) {
    if (!mAnimator || !mDefaultAnimationReady) return false;
    const size_t index = state == UIState::ShowAction   ? eAni_ShowAction
                         : state == UIState::HideAction ? eAni_HideAction
                         : state == UIState::Show       ? eAni_Show
                                                        : eAni_Hide;
    // A blending time of 0 switches to the state without a fade.
    Animation_CrossFade(defaultHash[index], 0);
    return true;
}

void VtUIWindow::OnAnimationStart(const VtAnimChangeInfo& info) {
    if (info.layerIndex != eLayer_UI || AnimationType != eUIAnimationType::Animator) return;
    // The start of the resting animation shows that the action before it is over. If EnterShow or
    // EnterHide started it, the state already matches and ChangeState returns at once.
    if (info.startHash == defaultHash[eAni_Show]) ChangeState(UIState::Show);
    if (info.startHash == defaultHash[eAni_Hide]) ChangeState(UIState::Hide);
}
