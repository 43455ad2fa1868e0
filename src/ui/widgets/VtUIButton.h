// The game's button. It adds a click sound, animations and more colours to Button. While a tutorial waits for a click
// on one button, most others do nothing.
//
//     button->onClick.Add({this, &VtNPCAICtrl::OnTalkButtonClick});
//     VtUtil::SetEnable(button, canPay);
#pragma once

#include "engine/ui/Button.h"

class Label;
struct VtUITweenButtonData;

// Sits on a button's node, and colours the node `tweenTarget` to match the button's state.
class VtUIButtonColor final : public Component {
    CLASS_TYPE(VtUIButtonColor)

public:
    Ref<Node> tweenTarget;
    Color Target_Normal = Color(225, 200, 150, 255) / 255.0f, Target_Hover = Target_Normal;
    Color Target_Pressed = Color(183, 163, 123, 255) / 255.0f, Target_Disabled{0.5f, 0.5f, 0.5f, 1};
    // Optional outline or shadow colours, for a target that is a label.
    bool UseTweenEffectColor = false;
    Color Effect_Normal = Target_Normal, Effect_Hover = Target_Normal, Effect_Pressed = Target_Normal,
          Effect_Disabled = Target_Normal;
    List<Ref<Node>> SameColors;  // more labels that get the same colours as tweenTarget

    void SetState(Button::State state, float duration, bool instant);
};

class VtUIButton : public Button {
    CLASS_TYPE(VtUIButton)

public:
    // Whether the outline or shadow of a label has its own colour for each state of the button.
    bool useTweenEffectColor = true;
    Color hoverEffectColor{0, 0, 0, 1}, pressedEffectColor{0, 0, 0, 1}, disableEffectColor{0, 0, 0, 1};
    // The names of the click's sound and of the button's set of animations (see VtUITweenAnimManager).
    std::string soundTypeName = "Default", buttonTypeName = "Default";
    // Whether the button's sprites turn gray while it is disabled, and shine while it is enabled.
    bool useGrayScaleAtlasByDisable = false, useShineAtlasByEnable = false;

    // The colour of the label's outline or shadow in the normal state. The initial value comes from the label.
    const Color& GetDefaultEffectColor();
    void SetDefaultEffectColor(const Color& color);
    void ResetDefaultColor() override;

    void SetState(State wanted, bool immediate) override;
    void UpdateColor(bool instant) override;

    void OnDragOver() override;
    void OnDragOut() override;
    // A tutorial may ignore the click, or accept the click although the button is disabled.
    void OnClick() override;

protected:
    void OnInit() override;

private:
    void OnClickEvent();
    bool IsFreeInTutorial() const;
    const VtUITweenButtonData* GetTweenData() const;

    Label* FindLabel() const;

    Color mDefaultEffectColor{0, 0, 0, 1}, mStartingEffectColor{0, 0, 0, 1};
};
