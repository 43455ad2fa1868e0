// Animates a piece of the interface: when its window shows and hides (the window calls Play_Window_...), and when the
// piece itself is switched on or off, with an animation that goes on while it is there.
//
//     VtUtil::SetActiveWithTweenPlayer(piece, false);     // hides it with its animation, if it has one
//
// Each animation is the player's own record if that is in use, else that of the named set. What can't be found isn't
// played and lasts 0 seconds.
#pragma once

#include "ui/tween/VtUITweenAnimData.h"

class VtUITweenTransform;

enum class eTweenSelfState : int32_t { None = 0, Enable = 1, Disable = 2, Loop = 3, Max = 4 };
enum class eTweenWidgetState : int32_t { None = 0, Show = 1, ShowAction = 2, Hide = 3, HideAction = 4, Max = 5 };

class VtUITweenAnimPlayer final : public Component {
    CLASS_TYPE(VtUITweenAnimPlayer)

public:
    std::string widgetTypeName, selfTypeName;  // sets of VtUITweenAnimManager; empty or "None": none
    int32_t executeOrder = 0;                  // its turn among the pieces of its window
    float selfEnableDelaySeconds = 0, selfDisableDelaySeconds = 0;
    bool selfDisableWithInActive = true;  // the object is switched off when it has hidden
    Box<VtUITweenAnimData> widget_ShowData, widget_HideData, widget_ShowActionData, widget_HideActionData;
    Box<VtUITweenAnimData> self_EnableData, self_DisableData, self_LoopData;

    // ---- What there is to play
    bool WidgetTypeIsNone() const { return widgetTypeName.empty() || widgetTypeName == "None"; }
    bool SelfTypeIsNone() const { return selfTypeName.empty() || selfTypeName == "None"; }
    // Whether windows take care of the player, and whether it animates itself: a set is named, or there is an own
    // record.
    bool IsHaveWidgetTween() const;
    bool IsHaveSelfTween() const;
    bool IsHaveWidgetData(eTweenWidgetState state) const { return GetWidgetData(state) != nullptr; }
    bool IsHaveSelfData(eTweenSelfState state) const { return GetSelfData(state) != nullptr; }

    // ---- With the window
    void Play_Window_Show(bool instant) { PlayWindow(eTweenWidgetState::Show, instant); }
    void Play_Window_ShowAction(bool instant) { PlayWindow(eTweenWidgetState::ShowAction, instant); }
    void Play_Window_Hide(bool instant) { PlayWindow(eTweenWidgetState::Hide, instant); }
    void Play_Window_HideAction(bool instant) { PlayWindow(eTweenWidgetState::HideAction, instant); }
    // The action, and after it the state. False when there is no action.
    bool Play_Window_ShowActionShow();
    bool Play_Window_HideActionHide();
    float WidgetShowActionTotalDuration() const;
    float WidgetHideActionTotalDuration() const;
    bool IsWidgetTweenEnabled() const;

    // ---- By itself
    // Shows or hides the piece after its delay. Each request takes the place of one that still waits. Instant: the end
    // state at once; with isSimulate also, but then nothing follows.
    void SetActiveWithTween(bool active, bool instant, bool isSimulate);
    void SelfEnable() { SetActiveWithTween(true, false, false); }
    void SelfDisable() { SetActiveWithTween(false, false, false); }
    void SelfToggle();
    void SetSelfTweenAnimation(eTweenSelfState state, bool instant, bool isSimulate);
    void Play_TweenSelfLoop();

    // Seconds with the delays.
    float SelfEnableTotalDuration() const { return GetTweenSelfDuration(eTweenSelfState::Enable); }
    float SelfLoopTotalDuration() const { return GetTweenSelfDuration(eTweenSelfState::Loop); }
    float SelfDisableTotalDuration() const { return GetTweenSelfDuration(eTweenSelfState::Disable); }
    float GetTweenSelfDuration(eTweenSelfState state) const;
    // Of the own record; sets are never changed.
    void SetSelfEnableDataDuration(float duration);
    bool IsSelfTweenEnabled() const;
    bool IsSelfTweenWaiting() const;  // for its delay
    eTweenSelfState GetTweenSelfState() const { return tweenSelfState; }
    // Puts the object back to what it was before that animation began.
    bool ApplyBeginValue(eTweenSelfState state);

    void Stop_TweenTrasnform(std::initializer_list<const VtUITweenAnimData*> records);
    // All of the own records but one.
    void Stop_TweenTrasnform_Other(const VtUITweenAnimData* record);
    Ref<VtUITweenTransform> GetMyTweener() const { return MyTweener; }

protected:
    void OnDisabled() override { tweenSelfState = eTweenSelfState::None; }

private:
    const VtUITweenAnimData* GetWidgetData(eTweenWidgetState state) const;
    const VtUITweenAnimData* GetSelfData(eTweenSelfState state) const;
    void Begin(const VtUITweenAnimData& record, bool instant, bool silent,
               void (VtUITweenAnimPlayer::*finish)() = nullptr);
    void PlayWindow(eTweenWidgetState state, bool instant);
    void EndSelf();
    void EnableStep(bool instant, bool isSimulate);
    void DisableStep(bool instant, bool isSimulate);
    void PlaySelf(const VtUITweenAnimData& record, eTweenSelfState state, bool instant, bool isSimulate,
                  void (VtUITweenAnimPlayer::*finish)());
    void OnTweenEnableFinish();
    void OnTweenDisableFinish();
    void OnShowActionFinish();
    void OnHideActionFinish();
    void ForgetFinish();

    Ref<VtUITweenTransform> MyTweener;  // that began last
    eTweenSelfState tweenSelfState = eTweenSelfState::None;
};
