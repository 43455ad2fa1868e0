/*
 * Chooses an animation record for a window or element state and plays it on the node through
 * VtUITweenTransform. Lookups prefer the component's own record and fall back to the shared set.
 * Window requests go straight to Begin, while SetActiveWithTween first handles the delay and then
 * runs EnableStep or DisableStep. Finish callbacks carry the sequence on: ShowAction leads to
 * Show, enabling to the loop, and disabling to deactivation. tweenSelfState says which of the
 * element's own animations is current, so code that starts or ends one must update it.
 */
#include "ui/tween/VtUITweenAnimPlayer.h"

#include "engine/asset/Fields.h"
#include "ui/tween/VtUITweenAnimManager.h"
#include "ui/tween/VtUITweenTransform.h"

DESCRIBE(VtUITweenAnimPlayer, Component, FIELD(widgetTypeName), FIELD(selfTypeName), FIELD(executeOrder),
         FIELD(selfEnableDelaySeconds), FIELD(selfDisableDelaySeconds), FIELD(selfDisableWithInActive),
         FIELD(widget_ShowData), FIELD(widget_HideData), FIELD(widget_ShowActionData), FIELD(widget_HideActionData),
         FIELD(self_EnableData), FIELD(self_DisableData), FIELD(self_LoopData))
HANDLERS(VtUITweenAnimPlayer, HANDLER(SelfEnable), HANDLER(SelfDisable), HANDLER(SelfToggle),
         HANDLER(Play_TweenSelfLoop))

static constexpr const char* DelayedStep = "VtUITweenAnimPlayer.DelayedStep";

static bool IsUsed(const VtUITweenAnimData* record) { return record && record->UseData; }
static const VtUITweenAnimData* IfUsed(const VtUITweenAnimData* record) { return IsUsed(record) ? record : nullptr; }

// The returned pointer also identifies the animation later, because
// VtUITweenTransform::StopLastData and ApplyBeginValue compare record addresses. Return the
// original record here, not a copy.
const VtUITweenAnimData* VtUITweenAnimPlayer::GetWidgetData(eTweenWidgetState state) const {
    const auto choose = [&](const Box<VtUITweenAnimData>& own,
                            VtUITweenAnimData VtUITweenWidgetData::* part) -> const VtUITweenAnimData* {
        if (IsUsed(own.Get())) return own.Get();
        // An own record with UseData off also gets here, so switching it off brings back the
        // shared animation. Without a type name or a manager instance, there is no animation.
        if (WidgetTypeIsNone() || !VtUITweenAnimManager::IsInstancing()) return nullptr;
        const VtUITweenWidgetData* set = VtUITweenAnimManager::Get()->GetWidgetData(widgetTypeName);
        return set ? IfUsed(&(set->*part)) : nullptr;
    };
    switch (state) {
        case eTweenWidgetState::Show:
            return choose(widget_ShowData, &VtUITweenWidgetData::showData);
        case eTweenWidgetState::ShowAction:
            return choose(widget_ShowActionData, &VtUITweenWidgetData::showActionData);
        case eTweenWidgetState::Hide:
            return choose(widget_HideData, &VtUITweenWidgetData::hideData);
        case eTweenWidgetState::HideAction:
            return choose(widget_HideActionData, &VtUITweenWidgetData::hideActionData);
        default:
            return nullptr;
    }
}

const VtUITweenAnimData* VtUITweenAnimPlayer::GetSelfData(eTweenSelfState state) const {
    const auto choose = [&](const Box<VtUITweenAnimData>& own,
                            VtUITweenAnimData VtUITweenSelfData::* part) -> const VtUITweenAnimData* {
        if (IsUsed(own.Get())) return own.Get();
        if (SelfTypeIsNone() || !VtUITweenAnimManager::IsInstancing()) return nullptr;
        const VtUITweenSelfData* set = VtUITweenAnimManager::Get()->GetSelfData(selfTypeName);
        return set ? IfUsed(&(set->*part)) : nullptr;
    };
    switch (state) {
        case eTweenSelfState::Enable:
            return choose(self_EnableData, &VtUITweenSelfData::enableData);
        case eTweenSelfState::Disable:
            return choose(self_DisableData, &VtUITweenSelfData::disableData);
        case eTweenSelfState::Loop:
            return choose(self_LoopData, &VtUITweenSelfData::loopData);
        default:
            return nullptr;
    }
}

bool VtUITweenAnimPlayer::IsHaveWidgetTween() const {
    return !WidgetTypeIsNone() || IsUsed(widget_ShowData.Get()) || IsUsed(widget_HideData.Get()) ||
           IsUsed(widget_ShowActionData.Get()) || IsUsed(widget_HideActionData.Get());
}

bool VtUITweenAnimPlayer::IsHaveSelfTween() const {
    return !SelfTypeIsNone() || IsUsed(self_EnableData.Get()) || IsUsed(self_LoopData.Get()) ||
           IsUsed(self_DisableData.Get());
}

void VtUITweenAnimPlayer::Stop_TweenTrasnform(std::initializer_list<const VtUITweenAnimData*> records) {
    for (const VtUITweenAnimData* record : records) VtUITweenTransform::StopLastData(GetNode(), IfUsed(record));
}

// Compares addresses. If `record` comes from a shared set, it equals none of the own records, so
// the tweens of all seven are stopped.
void VtUITweenAnimPlayer::Stop_TweenTrasnform_Other(const VtUITweenAnimData* record) {
    for (const auto* own : {&widget_ShowData, &widget_HideData, &widget_ShowActionData, &widget_HideActionData,
                            &self_EnableData, &self_DisableData, &self_LoopData})
        if (own->Get() != record) VtUITweenTransform::StopLastData(GetNode(), own->Get());
}

// Searches all tweens of the node and not just MyTweener, because tweens are reused between
// records and an older one may still hold a callback. Only this component's four callbacks are
// removed; those added by others stay.
void VtUITweenAnimPlayer::ForgetFinish() {
    for (VtUITweenTransform* tween : VtUITweenTransform::GetAll(GetNode()))
        for (const auto own : {&VtUITweenAnimPlayer::OnTweenEnableFinish, &VtUITweenAnimPlayer::OnTweenDisableFinish,
                               &VtUITweenAnimPlayer::OnShowActionFinish, &VtUITweenAnimPlayer::OnHideActionFinish})
            tween->onFinished.Remove({this, own});
}

// Plays the animation of `record`, and then calls `finish`. If `instant` is set or the duration is 0, `finish` isn't
// called. The previous animation's `finish` is no longer called.
void VtUITweenAnimPlayer::Begin(const VtUITweenAnimData& record, bool instant, bool silent,
                                void (VtUITweenAnimPlayer::*finish)()) {
    // Must come before the new tween begins. With an empty callback, VtUITweenTransform::Begin
    // keeps the old ones, so a reused hide tween would call OnTweenDisableFinish after a different
    // animation and deactivate the node.
    ForgetFinish();
    if (!silent) record.PlaySound();
    const bool hasEnd = finish && !instant && record.Duration > 0;
    MyTweener = VtUITweenTransform::Begin(GetNode(), record, instant, hasEnd ? Callback<>(this, finish) : Callback<>());
}

void VtUITweenAnimPlayer::PlayWindow(eTweenWidgetState state, bool instant) {
    const VtUITweenAnimData* record = GetWidgetData(state);
    if (!record) return;
    Stop_TweenTrasnform_Other(record);
    Begin(*record, instant, instant);
    // The window's animation has replaced the element's own. If Enable or Disable stayed here,
    // SetActiveWithTween would take that animation for still running and return early.
    tweenSelfState = eTweenSelfState::None;
}

bool VtUITweenAnimPlayer::Play_Window_ShowActionShow() {
    const VtUITweenAnimData* record = GetWidgetData(eTweenWidgetState::ShowAction);
    if (!record) return false;
    Stop_TweenTrasnform_Other(record);
    Begin(*record, false, false, &VtUITweenAnimPlayer::OnShowActionFinish);
    tweenSelfState = eTweenSelfState::None;
    return true;
}

bool VtUITweenAnimPlayer::Play_Window_HideActionHide() {
    const VtUITweenAnimData* record = GetWidgetData(eTweenWidgetState::HideAction);
    if (!record) return false;
    Stop_TweenTrasnform_Other(record);
    Begin(*record, false, false, &VtUITweenAnimPlayer::OnHideActionFinish);
    tweenSelfState = eTweenSelfState::None;
    return true;
}

float VtUITweenAnimPlayer::WidgetShowActionTotalDuration() const {
    const VtUITweenAnimData* record = GetWidgetData(eTweenWidgetState::ShowAction);
    return record ? record->Duration : 0;
}

float VtUITweenAnimPlayer::WidgetHideActionTotalDuration() const {
    const VtUITweenAnimData* record = GetWidgetData(eTweenWidgetState::HideAction);
    return record ? record->Duration : 0;
}

bool VtUITweenAnimPlayer::IsWidgetTweenEnabled() const {
    return IsHaveWidgetTween() && VtUITweenTransform::IsTweenEnabled(GetNode());
}

void VtUITweenAnimPlayer::SetActiveWithTween(bool active, bool instant, bool isSimulate) {
    // The newest request wins, so a waiting step is dropped even if the function returns just
    // below. Example: a hide waits for its delay while Enable still plays, and then a show
    // arrives. The hide is cancelled and Enable runs on.
    CancelCalls(DelayedStep);
    // If the node is active and already plays this animation, the animation simply continues.
    if (!instant && GetNode().IsActive() &&
        tweenSelfState == (active ? eTweenSelfState::Enable : eTweenSelfState::Disable))
        return;
    // Activation comes before the delay, because the delayed step below does nothing on an
    // inactive node. The element is therefore active while it waits.
    if (active) GetNode().SetActive(true);
    const float delay = active ? selfEnableDelaySeconds : selfDisableDelaySeconds;
    if (instant || delay <= 0) return active ? EnableStep(instant, isSimulate) : DisableStep(instant, isSimulate);
    // If the hide animation is still running, stop it, because it would deactivate the node.
    if (active && tweenSelfState == eTweenSelfState::Disable) {
        Stop_TweenTrasnform({GetSelfData(eTweenSelfState::Disable)});
        EndSelf();
    }
    CallLater(
        delay,
        [this, active] {
            if (!GetNode().IsActive()) return;
            if (active)
                EnableStep(false, false);
            else
                DisableStep(false, false);
        },
        DelayedStep);
}

// Marks the element's animation as ended. Removes the callbacks, because the next animation may reuse the same tween.
void VtUITweenAnimPlayer::EndSelf() {
    ForgetFinish();
    tweenSelfState = eTweenSelfState::None;
}

// Stops the opposite animation and the loop first, so that their records don't drive the node
// together with the new one. Without an Enable record it ends there, and the loop isn't started
// either, since that happens in OnTweenEnableFinish.
void VtUITweenAnimPlayer::EnableStep(bool instant, bool isSimulate) {
    Stop_TweenTrasnform({GetSelfData(eTweenSelfState::Disable), GetSelfData(eTweenSelfState::Loop)});
    EndSelf();
    if (const VtUITweenAnimData* record = GetSelfData(eTweenSelfState::Enable))
        PlaySelf(*record, eTweenSelfState::Enable, instant, isSimulate, &VtUITweenAnimPlayer::OnTweenEnableFinish);
}

void VtUITweenAnimPlayer::DisableStep(bool instant, bool isSimulate) {
    Stop_TweenTrasnform({GetSelfData(eTweenSelfState::Enable), GetSelfData(eTweenSelfState::Loop)});
    EndSelf();
    // With a record, deactivation waits for OnTweenDisableFinish, so that the animation stays
    // visible. Without one, selfDisableWithInActive takes effect at once, even if isSimulate is
    // set.
    if (const VtUITweenAnimData* record = GetSelfData(eTweenSelfState::Disable))
        PlaySelf(*record, eTweenSelfState::Disable, instant, isSimulate, &VtUITweenAnimPlayer::OnTweenDisableFinish);
    else if (selfDisableWithInActive)
        GetNode().SetActive(false);
}

// `finish` must not be null. With a Duration of 0.3 and `instant` off, the tween calls it at the
// end. With a Duration of 0 or `instant` on, Begin registers no callback, so it is called here,
// unless isSimulate asks for the pose alone.
void VtUITweenAnimPlayer::PlaySelf(const VtUITweenAnimData& record, eTweenSelfState state, bool instant,
                                   bool isSimulate, void (VtUITweenAnimPlayer::*finish)()) {
    const bool atOnce = instant || record.Duration <= 0;
    tweenSelfState = atOnce && isSimulate ? eTweenSelfState::None : state;
    Begin(record, instant, instant || isSimulate, finish);
    if (atOnce && !isSimulate) (this->*finish)();
}

void VtUITweenAnimPlayer::OnShowActionFinish() {
    // Play_Window_Show returns without calling Begin if there is no Show record, and this callback
    // would then remain on the tween.
    ForgetFinish();
    Play_Window_Show(false);
}

void VtUITweenAnimPlayer::OnHideActionFinish() {
    ForgetFinish();
    Play_Window_Hide(false);
}

void VtUITweenAnimPlayer::OnTweenEnableFinish() {
    EndSelf();
    Play_TweenSelfLoop();
}

void VtUITweenAnimPlayer::OnTweenDisableFinish() {
    EndSelf();
    if (selfDisableWithInActive) GetNode().SetActive(false);
}

void VtUITweenAnimPlayer::Play_TweenSelfLoop() {
    const VtUITweenAnimData* record = GetSelfData(eTweenSelfState::Loop);
    // Checked before SetActive, so a missing loop record doesn't turn on an inactive node.
    if (!record) return;
    GetNode().SetActive(true);
    Stop_TweenTrasnform_Other(record);
    Begin(*record, false, false);
    // The tween may be a reused one, and Begin without `finish` keeps callbacks that others added.
    // ForgetFinish removes only this component's, so the rest are cleared here.
    MyTweener->onFinished.Clear();
    tweenSelfState = eTweenSelfState::Loop;
}

void VtUITweenAnimPlayer::SelfToggle() {
    // An element that is being hidden is still active. The second test makes a toggle at that
    // moment show it again instead of asking for the hide twice.
    SetActiveWithTween(!GetNode().IsActive() || tweenSelfState == eTweenSelfState::Disable, false, false);
}

void VtUITweenAnimPlayer::SetSelfTweenAnimation(eTweenSelfState state, bool instant, bool isSimulate) {
    if (state == eTweenSelfState::Enable)
        SetActiveWithTween(true, instant, isSimulate);
    else if (state == eTweenSelfState::Disable)
        SetActiveWithTween(false, instant, isSimulate);
    else if (state == eTweenSelfState::Loop)
        Play_TweenSelfLoop();
}

// Example: a Duration of 0.3 with a selfEnableDelaySeconds of 0.2 gives 0.5 for Enable. A missing
// record gives 0 even if a delay is set.
float VtUITweenAnimPlayer::GetTweenSelfDuration(eTweenSelfState state) const {
    const VtUITweenAnimData* record = GetSelfData(state);
    if (!record) return 0;
    if (state == eTweenSelfState::Enable) return record->Duration + selfEnableDelaySeconds;
    return state == eTweenSelfState::Disable ? record->Duration + selfDisableDelaySeconds : record->Duration;
}

void VtUITweenAnimPlayer::SetSelfEnableDataDuration(float duration) {
    if (IsUsed(self_EnableData.Get())) self_EnableData->Duration = duration;
}

// The tween check alone would also be true for a window animation on the same node, which leaves
// tweenSelfState at None.
bool VtUITweenAnimPlayer::IsSelfTweenEnabled() const {
    return IsHaveSelfTween() && tweenSelfState != eTweenSelfState::None &&
           VtUITweenTransform::IsTweenEnabled(GetNode());
}

bool VtUITweenAnimPlayer::IsSelfTweenWaiting() const { return HasCall(DelayedStep); }

bool VtUITweenAnimPlayer::ApplyBeginValue(eTweenSelfState state) {
    const VtUITweenAnimData* record = GetSelfData(state);
    return record && VtUITweenTransform::ApplyBeginValue(GetNode(), record);
}
