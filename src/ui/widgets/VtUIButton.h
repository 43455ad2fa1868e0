// The button of every window: a Button whose click sounds and moves, which can turn gray or shine, gives other objects
// their own colours for its states, and during a tutorial lets only the tutorial's target through.
//
//     button->onClick.Add({this, &VtUIWindowShop::OnClickBuy});
//     VtUtil::SetEnable(button, canPay);
#pragma once

#include "engine/ui/Button.h"

class Label;
struct VtUITweenButtonData;

// On a button's object: colours another object (or the same one) for each state of the button.
class VtUIButtonColor final : public Component {
    CLASS_TYPE(VtUIButtonColor)

public:
    Ref<Node> tweenTarget;
    Color Target_Normal = Color(225, 200, 150, 255) / 255.0f, Target_Hover = Target_Normal;
    Color Target_Pressed = Color(183, 163, 123, 255) / 255.0f, Target_Disabled{0.5f, 0.5f, 0.5f, 1};
    // Of the outline or shadow, where the target is a label and these are wanted.
    bool UseTweenEffectColor = false;
    Color Effect_Normal = Target_Normal, Effect_Hover = Target_Normal, Effect_Pressed = Target_Normal,
          Effect_Disabled = Target_Normal;

    void SetState(Button::State state, float duration, bool instant);
};

class VtUIButton : public Button {
    CLASS_TYPE(VtUIButton)

public:
    // The outline or shadow of a label changes with the button's colour.
    bool useTweenEffectColor = true;
    Color hoverEffectColor{0, 0, 0, 1}, pressedEffectColor{0, 0, 0, 1}, disableEffectColor{0, 0, 0, 1};
    // The sound of a click, and the named set of animations (see VtUITweenAnimManager).
    std::string soundTypeName = "Default", buttonTypeName = "Default";
    // All sprites on the button and below it are gray while it can't be used, and shine while it can.
    bool useGrayScaleAtlasByDisable = false, useShineAtlasByEnable = false;

    // The effect colour of the normal state: at first the label's own.
    Color GetDefaultEffectColor();
    void SetDefaultEffectColor(const Color& color);
    void ResetDefaultColor() override;

    void SetState(State wanted, bool immediate) override;
    void UpdateColor(bool instant) override;

    void OnDragOver() override;
    void OnDragOut() override;
    // A click of the player. During a tutorial it may be refused, or make the button usable first.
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
