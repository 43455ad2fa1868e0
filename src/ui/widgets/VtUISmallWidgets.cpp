/*
 * Implements small independent components that copy a size, set label texts, switch objects, open
 * links or play sounds. They act on events of their own node, such as being enabled, the first
 * frame or a click, or on calls from elsewhere. Labels, sliders and widgets are looked up on the
 * node at each use instead of being stored.
 */
#include "ui/widgets/VtUISmallWidgets.h"

#include "data/text/VtLanguage.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/device/Device.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "engine/ui/UIInput.h"
#include "generated/enums/Ref_FreeBundleString.h"
#include "generated/enums/Ref_UIString.h"
#include "ui/tween/VtUITweenAnimData.h"
#include "ui/widgets/VtUtilUI.h"

ENUM_VALUES(VtUIRectSizeHandler_eUpdateKind, {"onEnable", 0}, {"onUpdate", 1}, {"onStart", 2})
DESCRIBE(VtUIRectSizeHandler, Component, FIELD(UpdateKind), FIELD(TargetRect))
DESCRIBE(VtUIString, Component, FIELD(stringID))
DESCRIBE(VtUIStringFreeBundle, Component, FIELD(stringID))
DESCRIBE(VtUIFilterHandler, Component, FIELD(selectActivateObject), FIELD(selectDeactivateObject))
DESCRIBE(VtUIOpenURL, Component, FIELD(m_url))
DESCRIBE(VtUITapSound, Component, FIELD(soundTypeName))
DESCRIBE_EMPTY(VtUISliderSound, Component)
DESCRIBE_EMPTY(VtUIEventSender, Component)
DESCRIBE_EMPTY(VtUIEditorPauseHandler, Component)
HANDLERS(VtUIRectSizeHandler, HANDLER(UpdateRectSize))
HANDLERS(VtUIOpenURL, HANDLER(OnOpenURL))
HANDLERS(VtUIEditorPauseHandler, HANDLER(OnEditorPause))

void VtUIRectSizeHandler::OnEnabled() {
    if (UpdateKind == eUpdateKind::onEnable) UpdateRectSize();
}
void VtUIRectSizeHandler::OnFirstFrame() {
    if (UpdateKind == eUpdateKind::onStart) UpdateRectSize();
}
void VtUIRectSizeHandler::OnFrame() {
    if (UpdateKind == eUpdateKind::onUpdate) UpdateRectSize();
}

void VtUIRectSizeHandler::UpdateRectSize() {
    UIWidget* widget = Get<UIWidget>();
    // Sizes are rounded down to whole units, so a target of 100.7 by 40.2 gives 100 by 40.
    if (widget && TargetRect) widget->SetSize(glm::ivec2(glm::floor(TargetRect->GetLocalRect().Size())));
}

VtUIString::VtUIString() : stringID(Ref_UIString::Max) {}

// Sets the text before the first frame, so that layouts can measure the label.
void VtUIString::OnEnabled() {
    // A label that is enabled again keeps its text unless the language has changed since it was
    // set.
    if (CurrentLanguage != VtLanguage::CurrentLanguage) OnFirstFrame();
}
// Sets the text again, for a text field that wasn't ready earlier.
void VtUIString::OnFirstFrame() {
    CurrentLanguage = VtLanguage::CurrentLanguage;
    SettingLabel();
}

// Shows the text on the label or, if the label belongs to a text field, as the field's placeholder.
void VtUIString::SettingLabel() {
    const std::string text = stringID == Ref_UIString::Max ? std::string() : std::string(VtString::Get(stringID));
    Label* label = Get<Label>();
    // Only the label that the field names as its own is handled through the placeholder. Another
    // label below the field, such as a caption, gets its text directly.
    if (UIInput* input = GetAbove<UIInput>(); label && input && input->label == label)
        input->SetPlaceholder(text);
    else
        VtUtil::SetLabelText(label, text);
}

VtUIStringFreeBundle::VtUIStringFreeBundle() : stringID(Ref_FreeBundleString::Max) {}

void VtUIStringFreeBundle::SettingLabel() {
    VtUtil::SetLabelText(Get<Label>(), stringID == Ref_FreeBundleString::Max ? std::string() : VtString::Get(stringID));
}

void VtUIFilterHandler::ChangeActiveObject(bool isSelect) {
    VtUtil::SetActive(selectActivateObject.Get(), isSelect);
    VtUtil::SetActive(selectDeactivateObject.Get(), !isSelect);
}

void VtUIOpenURL::OnOpenURL() {
    // The test is case-sensitive and looks at the start of the address. An empty address or one
    // with another scheme is ignored without a message.
    if (m_url.starts_with("http://") || m_url.starts_with("https://")) Device::Get().OpenLink(m_url);
}

void VtUITapSound::OnClick() { VtUITweenAnimData::PlaySound(soundTypeName); }

void VtUISliderSound::OnFirstFrame() {
    if (Slider* slider = Get<Slider>()) slider->onChange.AddOnce({this, &VtUISliderSound::OnChange});
}

void VtUISliderSound::OnChange() {
    constexpr int32_t mostNotches = 20;
    const Slider* slider = Get<Slider>();
    if (!slider) return;
    // A slider with n steps has n - 1 gaps between them: 11 steps give 10 notches, and 51 steps
    // give 50, cut to 20. With 0 or 1 steps there are no gaps to count, so 20 is used.
    const int32_t steps = slider->numberOfSteps - 1, notches = steps > 0 ? std::min(steps, mostNotches) : mostNotches;
    // With 20 notches, a value of 0.52 gives 10.4 and so notch 10, while 0.53 gives 10.6 and notch
    // 11. The new notch is stored even if no sound follows; otherwise a change made by code would
    // cause a late tick at the next touch.
    const int32_t before = std::exchange(notch, int32_t(std::lround(slider->GetValue() * float(notches))));
    const Node* pressed = Touch::Current().pressed.Get();
    // The touch may have begun on the slider's node or on its thumb. Changes without such a touch,
    // for example when code sets the value, stay silent.
    const bool isMovedByFinger = pressed && (pressed == &GetNode() || pressed == slider->thumb.Get());
    if (notch != before && isMovedByFinger) VtUITweenAnimData::PlaySound("notch");
}
