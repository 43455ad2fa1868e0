/*
 * Applies named visual states: each state lists nodes to tint and to switch on or off. SetState
 * finds the state, tints its nodes, puts them in their final layout, fires onStateChange, rewinds
 * the nodes and then starts the animations. A delayed call to Invoke_OnStateChangeComplete, or a
 * direct event if nothing takes time, ends the change. The counter `changes` guards this path:
 * each successful SetState raises it, and a run that finds a different value stops because a newer
 * state has taken over.
 */
#include "ui/widgets/VtUISubState.h"

#include "engine/asset/Fields.h"
#include "engine/ui/Label.h"
#include "generated/enums/eVtUISubState.h"
#include "ui/render/VtUIUtils.h"
#include "ui/tween/VtUITweenAnimPlayer.h"
#include "ui/tween/VtUtilTween.h"
#include "ui/widgets/VtUIChildWidgetAlign.h"

ENUM_VALUES(VtUISubStateObj_eObjState, {"SelfEnable", 0}, {"SelfDisable", 1}, {"Active", 2}, {"InActive", 3},
            {"NoSetting", 4})
ENUM_VALUES(VtUISubStateObj_eOption, {"None", 0}, {"UseColor", 1})
DESCRIBE(VtUISubStateObj, void, FIELD(mObjState), FIELD(mObject), FIELD(mOption), FIELD(mTintColor),
         FIELD(mEffectColor))
DESCRIBE(VtUISubStateData, void, FIELD(StateName), FIELD(StateObjects), FIELD(onStateChange),
         FIELD(onStateChangeComplete), FIELD(AdjustAlign))
DESCRIBE(VtUISubState, Component, FIELD(StateList), FIELD(IgnoreWindowShowHideAction))

using eObjState = VtUISubStateObj::eObjState;

namespace {

constexpr std::string_view CompleteCall = "OnStateChangeComplete";

// Only these two states play the node's animation. Active and InActive switch at once, and
// NoSetting leaves the node's activity alone.
bool IsAnimated(const VtUISubStateObj& entry) {
    return entry.mObjState == eObjState::SelfEnable || entry.mObjState == eObjState::SelfDisable;
}
// Whether the entry switches its object on (true) or off (false); empty for neither.
std::optional<bool> IsOnAtEnd(const VtUISubStateObj& entry) {
    // An entry with NoSetting can still tint its object, because Tint doesn't look at mObjState.
    if (entry.mObjState == eObjState::NoSetting) return {};
    return entry.mObjState == eObjState::SelfEnable || entry.mObjState == eObjState::Active;
}
// Meant for entries that pass IsAnimated. For any other state, this would return Disable, even for
// Active.
eTweenSelfState AnimationOf(const VtUISubStateObj& entry) {
    return entry.mObjState == eObjState::SelfEnable ? eTweenSelfState::Enable : eTweenSelfState::Disable;
}

void Tint(const VtUISubStateObj& entry) {
    if (entry.mOption != VtUISubStateObj::eOption::UseColor) return;
    VtUITintable* whole = entry.mObject->Get<VtUITintable>();
    // A tintable that uses colour takes the tint alone, and the node's own widget is left as it
    // is. If it doesn't use colour, the widget is tinted instead.
    if (whole && whole->IsUseColor()) return whole->SettingVisibleColor(entry.mTintColor);
    UIWidget* widget = entry.mObject->Get<UIWidget>();
    if (!widget) return;
    widget->SetColor(entry.mTintColor);
    if (widget->GetType().Is(Label::type)) static_cast<Label*>(widget)->SetEffectColor(entry.mEffectColor);
}

}  // namespace

// A null or inactive node gives SelfDisable, so a captured entry is one of the two animated kinds.
VtUISubStateObj::VtUISubStateObj(Node* object)
    : mObjState(object && object->IsActive() ? eObjState::SelfEnable : eObjState::SelfDisable), mObject(object) {}

int VtUISubState::Find(std::string_view name) const {
    for (size_t i = 0; i < StateList.size(); ++i)
        if (StateList[i].StateName == name) return int(i);
    return -1;
}

List<std::string> VtUISubState::SubStateNames() const {
    List<std::string> names;
    for (const VtUISubStateData& state : StateList) names.push_back(state.StateName);
    return names;
}

bool VtUISubState::SetState(eVtUISubState state, bool instant) {
    return SetState(VtUIUtils::eVtUISubState_GetName(state), instant);
}

bool VtUISubState::SetState(std::string_view stateName, bool instant) {
    // An empty name is refused before the search, because it would match a state whose StateName
    // is empty.
    const int found = stateName.empty() ? -1 : Find(stateName);
    if (found < 0) return false;
    const VtUISubStateData& state = StateList[size_t(found)];
    // Set before any event fires, so listeners that ask for LastSubStateName already get the new
    // name.
    lastSubStateName = state.StateName;
    // Cancel the pending call that completes the previous state. It could undo the new state.
    CancelCalls(CompleteCall);
    // If this run has mine = 5 and a listener calls SetState, `changes` becomes 6. The inner call
    // runs to its end, and this one then stops at its next check.
    const uint32_t mine = ++changes;
    const Ref<VtUISubState> self(this);

    // Listeners and hooks may set another state or destroy this element. The remaining entries are then skipped.
    const auto forEach = [&](auto&& act) {
        // `self` must be tested first: `changes` and `state` belong to the element and can't be
        // read once it is gone.
        for (size_t i = 0; self && changes == mine && i < state.StateObjects.size(); ++i)
            if (const VtUISubStateObj& entry = state.StateObjects[i]; entry.mObject) act(entry);
        return self && changes == mine;
    };
    forEach(Tint);

    // Show the final layout first, because AdjustAlign and onStateChange need it. After these two, the animation
    // starts.
    if (!instant) {
        // This pass brings animated nodes straight to their end state and switches the others, so
        // that the layout can be measured.
        const bool isThere = forEach([](const VtUISubStateObj& entry) {
            if (IsAnimated(entry))
                VtUtil::SetActiveWithTweenPlayer(entry.mObject.Get(), *IsOnAtEnd(entry), true, true);
            else if (const std::optional<bool> on = IsOnAtEnd(entry))
                entry.mObject->SetActive(*on);
        });
        // The result is still true, because the state was found and applied, even though another
        // one has replaced it.
        if (!isThere) return true;
    }
    if (state.AdjustAlign) state.AdjustAlign->ReAlign();
    state.onStateChange();
    if (!self || changes != mine) return true;
    // Rewinds the nodes from the final layout. An Active entry, for example, was switched on
    // above, is switched off here, and is switched on again in the last pass.
    if (!instant)
        forEach([](const VtUISubStateObj& entry) {
            if (IsAnimated(entry))
                VtUtil::ApplyBeginValueTweenPlayer(entry.mObject.Get(), AnimationOf(entry));
            else if (const std::optional<bool> on = IsOnAtEnd(entry))
                entry.mObject->SetActive(!*on);
        });

    // Collects the longest animation: entries of 0.2 and 0.5 seconds give 0.5. The durations count
    // with `instant` too.
    float duration = 0;
    const bool isThere = forEach([&](const VtUISubStateObj& entry) {
        const std::optional<bool> on = IsOnAtEnd(entry);
        if (!on) return;
        if (!IsAnimated(entry)) return entry.mObject->SetActive(*on);
        duration = std::max(duration, VtUtil::GetTweenSelfDuration(entry.mObject.Get(), AnimationOf(entry)));
        VtUtil::SetActiveWithTweenPlayer(entry.mObject.Get(), *on, instant, false);
    });
    if (!isThere) return true;
    // The call keeps the state's index, not a reference, and carries a name so that the next
    // SetState can cancel it.
    if (duration > 0)
        CallLater(duration, [this, found] { Invoke_OnStateChangeComplete(found); }, CompleteCall);
    else
        state.onStateChangeComplete();
    return true;
}

void VtUISubState::Invoke_OnStateChangeComplete(int state) {
    // StateList may have shrunk during the delay. The cast also turns a negative index into a huge
    // one, which is refused here.
    if (size_t(state) >= StateList.size()) return;
    const Ref<VtUISubState> self(this);
    // Completing isn't a change, so the counter is only read. A listener that sets another state
    // raises it, and the end states below are then skipped.
    const uint32_t mine = changes;
    StateList[size_t(state)].onStateChangeComplete();
    // In an inactive element, the animations were cut short, so apply their end state.
    if (!self || changes != mine || GetNode().IsActiveInScene()) return;
    for (const VtUISubStateObj& entry : StateList[size_t(state)].StateObjects)
        if (entry.mObject && IsAnimated(entry))
            VtUtil::SetActiveWithTweenPlayer(entry.mObject.Get(), *IsOnAtEnd(entry), true, false);
}
