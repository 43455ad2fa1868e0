// Animates a UI element when its window shows or hides (the window calls Play_Window_...) and when the element itself
// is shown or hidden. It can also loop an animation while it is shown.
//
//     VtUtil::SetActiveWithTweenPlayer(piece, false);     // hides it with its animation, if it has one
//
// An animation that the component doesn't define itself comes from a shared set (see widgetTypeName). A missing
// animation is skipped and lasts 0 seconds.
#pragma once

#include "ui/tween/VtUITweenAnimData.h"

class VtUITweenTransform;

enum class eTweenSelfState : int32_t { None = 0, Enable = 1, Disable = 2, Loop = 3, Max = 4 };
enum class eTweenWidgetState : int32_t { None = 0, Show = 1, ShowAction = 2, Hide = 3, HideAction = 4, Max = 5 };

class VtUITweenAnimPlayer final : public Component {
    CLASS_TYPE(VtUITweenAnimPlayer)

public:
    std::string widgetTypeName, selfTypeName;  // names of shared animation sets; empty or "None" for none
    int32_t executeOrder = 0;                  // the element's place in the window's animation order
    float selfEnableDelaySeconds = 0, selfDisableDelaySeconds = 0;
    bool selfDisableWithInActive = true;  // deactivates the node after hiding
    Box<VtUITweenAnimData> widget_ShowData, widget_HideData, widget_ShowActionData, widget_HideActionData;
    Box<VtUITweenAnimData> self_EnableData, self_DisableData, self_LoopData;

    bool WidgetTypeIsNone() const { return widgetTypeName.empty() || widgetTypeName == "None"; }
    bool SelfTypeIsNone() const { return selfTypeName.empty() || selfTypeName == "None"; }
    bool IsHaveWidgetTween() const;  // whether the element is animated when its window opens or closes
    bool IsHaveSelfTween() const;    // whether SetActiveWithTween animates the element
    bool IsHaveWidgetData(eTweenWidgetState state) const { return GetWidgetData(state) != nullptr; }
    bool IsHaveSelfData(eTweenSelfState state) const { return GetSelfData(state) != nullptr; }

    // The window calls these functions to play this element's part of the window's animations.
    void Play_Window_Show(bool instant) { PlayWindow(eTweenWidgetState::Show, instant); }
    void Play_Window_ShowAction(bool instant) { PlayWindow(eTweenWidgetState::ShowAction, instant); }
    void Play_Window_Hide(bool instant) { PlayWindow(eTweenWidgetState::Hide, instant); }
    void Play_Window_HideAction(bool instant) { PlayWindow(eTweenWidgetState::HideAction, instant); }
    // Play ShowAction and then Show, or HideAction and then Hide. False if there is no ShowAction or HideAction.
    bool Play_Window_ShowActionShow();
    bool Play_Window_HideActionHide();
    float WidgetShowActionTotalDuration() const;
    float WidgetHideActionTotalDuration() const;
    bool IsWidgetTweenEnabled() const;

    // Shows or hides the element. `instant` skips the delay and the animation. If isSimulate is also set, an animated
    // element only takes the animation's last pose, and its node stays active when hidden.
    void SetActiveWithTween(bool active, bool instant, bool isSimulate);
    void SelfEnable() { SetActiveWithTween(true, false, false); }
    void SelfDisable() { SetActiveWithTween(false, false, false); }
    void SelfToggle();
    void SetSelfTweenAnimation(eTweenSelfState state, bool instant, bool isSimulate);
    void Play_TweenSelfLoop();

    // The lengths of the element's own animations in seconds, delays included.
    float SelfEnableTotalDuration() const { return GetTweenSelfDuration(eTweenSelfState::Enable); }
    float SelfLoopTotalDuration() const { return GetTweenSelfDuration(eTweenSelfState::Loop); }
    float SelfDisableTotalDuration() const { return GetTweenSelfDuration(eTweenSelfState::Disable); }
    float GetTweenSelfDuration(eTweenSelfState state) const;
    // Has no effect if the animation comes from a shared set (selfTypeName).
    void SetSelfEnableDataDuration(float duration);
    bool IsSelfTweenEnabled() const;
    bool IsSelfTweenWaiting() const;  // whether the delay before showing or hiding is still running
    eTweenSelfState GetTweenSelfState() const { return tweenSelfState; }
    // Gives the node the pose and colour that it had before the animation for `state`.
    bool ApplyBeginValue(eTweenSelfState state);

    void Stop_TweenTrasnform(std::initializer_list<const VtUITweenAnimData*> records);
    // Stops the tweens of all records of this component, except those of `record`.
    void Stop_TweenTrasnform_Other(const VtUITweenAnimData* record);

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

    Ref<VtUITweenTransform> MyTweener;  // the tween that began last
    eTweenSelfState tweenSelfState = eTweenSelfState::None;
};
