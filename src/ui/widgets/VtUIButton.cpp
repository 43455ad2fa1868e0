/*
 * Colours, animates and clicks the button, and lets a running tutorial decide which clicks count.
 * SetState switches the atlas when the button enters or leaves the disabled state, passes the
 * state to Button, and then hands it to the VtUIButtonColor components on the same node.
 * UpdateColor reads the stored state and picks the label colours and the animation record from it.
 * A click passes the tutorial's checks in OnClick before OnClickEvent runs the handlers. Those
 * handlers may destroy the button, so what is needed afterwards is copied or guarded first.
 */
#include "ui/widgets/VtUIButton.h"

#include "core/diagnostics/VtDebug.h"
#include "core/Hooks.h"
#include "core/scene/VtGameLayer.h"
#include "core/settings/Constants.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Toggle.h"
#include "generated/enums/eVtWindowType.h"
#include "ui/render/VtUtilAtlas.h"
#include "ui/tween/VtUITweenAnimManager.h"
#include "ui/tween/VtUITweenTransform.h"
#include "ui/tween/VtUITweenValues.h"
#include "ui/widgets/ClickSound.h"
#include "ui/widgets/VtTutorialState.h"
#include "ui/widgets/VtUtilUI.h"

DESCRIBE(VtUIButtonColor, Component, FIELD(tweenTarget), FIELD(Target_Normal), FIELD(Target_Hover),
         FIELD(Target_Pressed), FIELD(Target_Disabled), FIELD(UseTweenEffectColor), FIELD(Effect_Normal),
         FIELD(Effect_Hover), FIELD(Effect_Pressed), FIELD(Effect_Disabled), FIELD(SameColors))
DESCRIBE(VtUIButton, Button, FIELD(useTweenEffectColor), FIELD(hoverEffectColor), FIELD(pressedEffectColor),
         FIELD(disableEffectColor), FIELD(soundTypeName), FIELD(buttonTypeName), FIELD(useGrayScaleAtlasByDisable),
         FIELD(useShineAtlasByEnable))

namespace {

// Returns a reference to one of its arguments, so the colours passed in must outlive the result.
// The callers here pass members. A state without a case of its own gets the normal colour.
const Color& Choose(Button::State state, const Color& normal, const Color& hover, const Color& pressed,
                    const Color& disabled) {
    switch (state) {
        case Button::State::Hover:
            return hover;
        case Button::State::Pressed:
            return pressed;
        case Button::State::Disabled:
            return disabled;
        default:
            return normal;
    }
}

void FadeLabel(Node& object, float seconds, const Color& color, const Color& effectColor, bool instant) {
    VtUITweenLabelColor& tween = VtUITweenLabelColor::Begin(object, seconds, color, effectColor);
    if (!instant) return;
    // Sampling the tween at 1 applies its end colours at once. Disabling it then keeps it from
    // running on in later frames.
    tween.Sample(1, true);
    tween.SetEnabled(false);
}

void Play(Node& object, const VtUITweenAnimData& record, bool instant) {
    // A record that is not in use is skipped entirely, so its sound stays silent too.
    if (!record.UseData) return;
    record.PlaySound();
    VtUITweenTransform::Begin(object, record, instant);
}

}  // namespace

void VtUIButtonColor::SetState(Button::State state, float duration, bool instant) {
    UIWidget* widget = tweenTarget ? tweenTarget->Get<UIWidget>() : nullptr;
    if (!widget) return;
    const Color& color = Choose(state, Target_Normal, Target_Hover, Target_Pressed, Target_Disabled);
    // A plain widget, or a label without effect colours, is done here. SameColors is followed only
    // on the path below, where both the text colour and the effect colour are faded.
    if (!UseTweenEffectColor || !tweenTarget->Get<Label>())
        return VtUtil::FadeWidget(*widget, color, duration, instant);
    const Color& effect = Choose(state, Effect_Normal, Effect_Hover, Effect_Pressed, Effect_Disabled);
    FadeLabel(*tweenTarget, duration, color, effect, instant);
    for (const Ref<Node>& label : SameColors)
        if (label) FadeLabel(*label, duration, color, effect, instant);
}

void VtUIButton::OnInit() {
    Button::OnInit();
    // Without a label, both colours keep their initial opaque black. mStartingEffectColor is not
    // changed after this, so ResetDefaultColor can return to it.
    if (const Label* label = FindLabel()) mDefaultEffectColor = mStartingEffectColor = label->GetEffectColor();
}

// Looks up the label each time. A stored Ref would become null when the button returns to a pool.
Label* VtUIButton::FindLabel() const { return (tweenTarget ? *tweenTarget : GetNode()).Get<Label>(); }

const Color& VtUIButton::GetDefaultEffectColor() {
    Init();
    return mDefaultEffectColor;
}

void VtUIButton::SetDefaultEffectColor(const Color& color) {
    // Init must come first. If OnInit ran after the assignment, it would overwrite the new colour
    // with the label's own. The colour is only stored here, and UpdateColor uses it the next time
    // it runs in the normal state.
    Init();
    mDefaultEffectColor = color;
}

void VtUIButton::ResetDefaultColor() {
    Init();
    // Undoes SetDefaultEffectColor. The effect colour is restored before the base call, so that
    // any repaint made there already uses it.
    mDefaultEffectColor = mStartingEffectColor;
    Button::ResetDefaultColor();
}

void VtUIButton::SetState(State wanted, bool immediate) {
    Init();
    // Setting the same state again does nothing, unless `immediate` asks for it to be applied once
    // more.
    if (wanted == GetState() && !immediate) return;
    const bool off = wanted == State::Disabled;
    // Only a change into or out of Disabled touches the atlases. A change from Normal to Hover,
    // for example, skips this block.
    if (off || GetState() == State::Disabled) {
        // Sprites must return to the plain atlas before they can change between the gray and the shining atlas.
        if (useShineAtlasByEnable && off) VtUtil::SetShineAtlas(&GetNode(), false, true);
        if (useGrayScaleAtlasByDisable) VtUtil::SetGrayScale(&GetNode(), off, true);
        if (useShineAtlasByEnable && !off) VtUtil::SetShineAtlas(&GetNode(), true, true);
    }
    Button::SetState(wanted, immediate);
    for (Component* component : std::vector(GetNode().GetComponents()))  // a copy, since SetState may add components
        if (component->GetType().Is(VtUIButtonColor::type))
            static_cast<VtUIButtonColor*>(component)->SetState(wanted, duration, immediate);
}

void VtUIButton::UpdateColor(bool instant) {
    Init();
    const Label* label = useTweenEffectColor ? FindLabel() : nullptr;
    if (label)
        FadeLabel(label->GetNode(), duration, GetStateColor(),
                  Choose(GetState(), mDefaultEffectColor, hoverEffectColor, pressedEffectColor, disableEffectColor),
                  instant || !IsRunning());
    else
        Button::UpdateColor(instant);
    const VtUITweenButtonData* set = GetTweenData();
    if (!set) return;
    // Hover falls back to the normal record if its own is not in use. Pressed and Disabled have no
    // such fallback: if their record is not in use, Play does nothing.
    const VtUITweenAnimData& record = GetState() == State::Pressed                           ? set->pressedData
                                      : GetState() == State::Disabled                        ? set->disableData
                                      : GetState() == State::Hover && set->hoverData.UseData ? set->hoverData
                                                                                             : set->normalData;
    Play(tweenTarget ? *tweenTarget : GetNode(), record, instant);
}

const VtUITweenButtonData* VtUIButton::GetTweenData() const {
    // Asks whether the manager exists before fetching it. Callers must expect null and then leave
    // out the animation.
    return VtUITweenAnimManager::IsInstancing() ? VtUITweenAnimManager::Get()->GetButtonData(buttonTypeName) : nullptr;
}

void VtUIButton::OnDragOver() {
    if (!Constants::IsStartTutorial) Button::OnDragOver();
}

void VtUIButton::OnDragOut() {
    if (!Constants::IsStartTutorial) Button::OnDragOut();
}

void VtUIButton::OnClick() {
    if (!VtTutorialState::IsRunning()) return OnClickEvent();
    // This comes before the test for free buttons, so even a message box's button is refused while
    // the camera moves or a second finger is down.
    if (VtTutorialState::IsClickRefused()) return;
    // While IsStopClick is set, a click on a disabled button may still count, because the button may be the tutorial's
    // target.
    if (!VtTutorialState::IsStopClick && !GetUsable()) return;
    // A copy, because the name is still needed after the click, when the node may be gone.
    const std::string name = GetNode().name;
    const auto click = [&] {
        // OnClickEvent ignores a button that is not usable, so a click accepted by the tutorial
        // has to enable the button first.
        SetUsable(true);
        OnClickEvent();
    };
    if (IsFreeInTutorial()) return click();

    const VtTutorialTarget* standsFor = GetNode().Get<VtTutorialTarget>();
    // The item's id can replace the name. If the tutorial wants item 7 and this button stands for
    // item 7, needsName is false and any button name will do. An id of 0 means no item and never
    // matches, even if TUTO_TargetItemId is 0 as well.
    const int id = VtTutorialState::IsStopClick && standsFor ? standsFor->GetTutorialTargetId() : 0;
    const bool needsName = VtTutorialState::IsStopClick && !(id > 0 && id == Constants::TUTO_TargetItemId);
    if (needsName && !VtTutorialState::IsTarget(name)) return;
    // A target that can be clicked more than once may be disabled for a reason, such as a blocked tile. So don't let
    // `click` enable it.
    if (VtTutorialState::KeepsTargetNames && !GetUsable()) return;
    // Looked up before the click, since the node's components may no longer exist after it.
    const bool keepsNames = GetNode().Get<VtTutorialClickReceiver>() || GetNode().Get<Toggle>();
    click();
    Hooks::tutorialButtonClick(name);
    if (!needsName || keepsNames || VtTutorialState::KeepsTargetNames) return;
    // Makes the target good for a single click. A click that matched by item id, or that came
    // while IsStopClick was off, has returned above and leaves the names alone.
    Constants::TUTO_Target_ButtonName.clear();
    VtTutorialState::Click_Target_Button_Name.clear();
}

// Whether the button works even during tutorials, as all buttons of message boxes do.
bool VtUIButton::IsFreeInTutorial() const {
    const std::string& name = GetNode().name;
    return GetNode().GetLayer() == VtGameLayer::UI_Common || Hooks::isShowWindow(eVtWindowType::LoginBonus_Result) ||
           ((name == "Btn_Next" || name == "Sprite_btn_bg") && Hooks::isShowWindow(eVtWindowType::Cut_Scene_main));
}

void VtUIButton::OnClickEvent() {
    // `current` is the button whose click is being handled. While it is set, a click triggered
    // from inside a handler is dropped, on this button or another.
    if (current || !GetUsable() || !IsRunning()) return;
    // Clears `current` however the function ends, including after an exception. Otherwise all
    // later clicks would be dropped.
    struct Running {
        ~Running() { current = nullptr; }
    } running;
    const Ref<VtUIButton> self(this);
    current = this;
    try {
        // Created before the handlers run, because soundTypeName belongs to the button and may be
        // gone afterwards. `self` turns null in that case and stops the click animation.
        const ClickSound sound(soundTypeName);
        onClick();
        sound.Play();  // plays even if the click has destroyed the button
        if (!self) return;
        if (const VtUITweenButtonData* set = GetTweenData()) Play(GetNode(), set->clickData, false);
    } catch (const std::exception& error) {
        VtDebug::Crash_Critical_Exception(error.what());
    }
}
