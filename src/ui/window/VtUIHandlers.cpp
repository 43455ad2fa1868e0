/*
 * Turns clicks and toggles that a layout has wired up into changes of sub-states, modes and active
 * nodes. The sub-state and mode handlers settle what to change, then act at once or through
 * CallLater when WaitSeconds is above zero. Delayed actions read members when they run, not when
 * the click came. Names from the layout become mode values through VtUIUtils, where None also
 * stands for a name that wasn't found.
 */
#include "ui/window/VtUIHandlers.h"

#include "engine/asset/Fields.h"
#include "generated/enums/eVtUIMode.h"
#include "ui/render/VtUIUtils.h"
#include "ui/tween/VtUtilTween.h"
#include "ui/widgets/VtUISubState.h"
#include "ui/widgets/VtUISwipeToggle.h"
#include "ui/window/VtUIMode.h"

ENUM_VALUES(VtUISubStateHandler_eHandlerType, {"SetSubState", 0}, {"WindowShow_SubStateChange", 1},
            {"ToggleSubState", 2})
DESCRIBE(VtUISubStateHandler, Component, FIELD(HandlerType), FIELD(SubState), FIELD(SubStateName), FIELD(WaitSeconds),
         FIELD(IgnoreOnClick))
DESCRIBE(VtUIModeHandler, Component, FIELD(modeName), FIELD(WaitSeconds))
DESCRIBE(VtUISelectTabHandler, Component, FIELD(m_TabType))
DESCRIBE_EMPTY(VtUIToggledObjects, ToggledObjects)
DESCRIBE(eVtUIModeSelect, void, FIELD(enumName), FIELD(enumValue))
HANDLERS(VtUISubStateHandler, HANDLER(OnClick), HANDLER(OnSettingSubState))
HANDLERS(VtUIModeHandler, HANDLER(InitMode), HANDLER(BeginMode), HANDLER(EndMode), HANDLER(ForceEndMode),
         HANDLER(SecondMode))
HANDLERS(VtUISelectTabHandler, HANDLER(UpdateTabByType))
HANDLERS(VtUIToggledObjects, HANDLER(Toggle))

void VtUISubStateHandler::OnCreated() {
    if (!SubState) SubState = GetAbove<VtUISubState>();
    if (SubState) SubStateToggleNames = SubState->SubStateNames();
}

void VtUISubStateHandler::OnClick() {
    const bool isIgnored =
        VtTutorialState::IsRunning() ? !VtTutorialState::IsClickAllowed(GetNode().name) : IgnoreOnClick;
    if (!isIgnored) OnSettingSubState();
}

void VtUISubStateHandler::OnSettingSubState() {
    // WindowShow_SubStateChange only stores the name in the window, so it ignores WaitSeconds.
    if (!SubState) return;
    if (HandlerType == eHandlerType::WindowShow_SubStateChange) {
        if (VtUIHostWindow* window = SubState->Get<VtUIHostWindow>()) window->SetCustomSubState(SubStateName);
        return;
    }
    if (HandlerType == eHandlerType::ToggleSubState) ChooseNext();
    // SubState is tested again because it may have been destroyed during the wait.
    const auto apply = [this] {
        if (SubState) SubState->SetState(SubStateName, false);
    };
    if (WaitSeconds <= 0) return apply();
    CallLater(WaitSeconds, apply);
}

// Sets SubStateName to the state that follows the current one in SubStateToggleNames.
void VtUISubStateHandler::ChooseNext() {
    // With the names A, B and C and the current state C, place is 2 and (2 + 1) % 3 gives 0, so A
    // follows. If the current state isn't in the list, the search starts from SubStateName. If
    // that is missing too, place is 0 and the second name is chosen, or the only one.
    const List<std::string>& names = SubStateToggleNames;
    if (names.empty()) return;
    auto present = std::find(names.begin(), names.end(), SubState->LastSubStateName());
    if (SubState->LastSubStateName().empty() || present == names.end())
        present = std::find(names.begin(), names.end(), SubStateName);
    const size_t place = present == names.end() ? 0 : size_t(present - names.begin());
    SubStateName = names[(place + 1) % names.size()];
}

// The name is resolved once, so a later change of modeName has no effect.
void VtUIModeHandler::OnCreated() { mode = VtUIUtils::eVtUIMode_GetValue(modeName); }

void VtUIModeHandler::Act(std::function<void()> action) {
    if (WaitSeconds <= 0) return action();
    CallLater(WaitSeconds, std::move(action));
}

// False for the mode None and while there is no window manager. Callers ask inside Act, so the
// limits are those that hold after the wait.
bool VtUIModeHandler::CanBegin() const {
    VtUIGlobalWindowMgr* windows = mode == eVtUIMode::None ? nullptr : VtUIGlobalWindowMgr::Get();
    return windows && !windows->IsCheckLimitOption(mode, true);
}

void VtUIModeHandler::InitMode() {
    Act([this] {
        VtUIMode::Init(mode);
        VtUIMode::Begin(mode, VtUIMode::useWindowTask);
    });
}
void VtUIModeHandler::BeginMode() {
    // The tutorial is asked at the time of the click, before the wait.
    if (!VtTutorialState::IsClickAllowed(GetNode().name)) return;
    Act([this] {
        if (CanBegin()) VtUIMode::Begin(mode, VtUIMode::useWindowTask);
    });
}
void VtUIModeHandler::EndMode() {
    if (!VtTutorialState::IsClickAllowed(GetNode().name)) return;
    Act([this] { VtUIMode::End(mode, VtUIMode::useWindowTask); });
}
// The top mode is looked up after the wait, so this ends whichever mode is on top by then.
void VtUIModeHandler::ForceEndMode() { Act(VtUIMode::ForceEnd); }
void VtUIModeHandler::SecondMode() {
    Act([this] {
        if (CanBegin()) VtUIMode::SecondMode(mode, VtUIMode::useWindowTask);
    });
}

eVtUIModeSelect::eVtUIModeSelect(eVtUIMode mode) : enumName(VtUIUtils::eVtUIMode_GetName(mode)), enumValue(mode) {}

eVtUIMode eVtUIModeSelect::Get() {
    // Only the first call looks up the name. Later calls return the stored value, even if enumName
    // has changed.
    if (!std::exchange(init, true)) enumValue = GetEnumByName(enumName, enumValue);
    return enumValue;
}
eVtUIMode eVtUIModeSelect::GetEnumByName(std::string_view findName, eVtUIMode defaultValue) {
    const eVtUIMode found = VtUIUtils::eVtUIMode_GetValue(findName);
    // None is accepted only if the name really is "None". For an unknown name and the default
    // Shop_Main, the result is Shop_Main.
    return found != eVtUIMode::None || findName == "None" ? found : defaultValue;
}

void VtUIToggledObjects::OnCreated() {
    // With a swipe toggle, the base class's OnCreated is skipped and changes arrive through
    // onChange.
    swipeToggle = Get<VtUISwipeToggle>();
    if (swipeToggle)
        swipeToggle->onChange.Add({this, &VtUIToggledObjects::Toggle});
    else
        ToggledObjects::OnCreated();
}

void VtUIToggledObjects::Toggle() {
    if (!swipeToggle) return ToggledObjects::Toggle();
    if (IsEnabled()) SetActive(swipeToggle->GetValue(), false);
}

void VtUIToggledObjects::Set(Node* object, bool state, bool instant) {
    // A swipe toggle cancels `instant`, so its nodes change with their animations.
    VtUtil::SetActiveWithTweenPlayer(object, state, instant && !swipeToggle, false);
}
