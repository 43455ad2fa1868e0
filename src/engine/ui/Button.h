// A button. Colours and sprites show whether it is disabled, hovered or pressed, and a click fires onClick.
#pragma once

#include "engine/asset/Messages.h"
#include "engine/ui/Touch.h"
#include "engine/ui/UIWidget.h"

class Button : public Component, public TouchReceiver {
    CLASS_TYPE(Button)

public:
    enum class State : int32_t { Normal, Hover, Pressed, Disabled };
    // The button whose listeners are running, or null.
    static inline Ref<Button> current;

    // The node whose colour shows the state; null for the button's own node.
    Ref<Node> tweenTarget;
    Color hover{0.95f, 0.95f, 0.95f, 1}, pressed{0.8f, 0.8f, 0.8f, 1}, disabledColor{0.6f, 0.6f, 0.6f, 1};
    float duration = 0.12f;
    // The names of the sprites that tweenTarget shows in these states. An empty name stands for the normal sprite.
    std::string hoverSprite, pressedSprite, disabledSprite;
    EventList onClick;

    // Whether the button can be clicked. An unusable one looks disabled but still blocks touches.
    bool GetUsable() const { return usable; }
    void SetUsable(bool wanted);
    State GetState() const { return state; }
    // The colour of the normal state; initially the target's colour.
    void SetDefaultColor(const Color& color);
    virtual void ResetDefaultColor();

    virtual void SetState(State wanted, bool immediate);
    // Changes the target's colour to that of the current state, at once or within `duration` seconds.
    virtual void UpdateColor(bool instant);

    void OnPress(bool isPressed) override;
    void OnHover(bool over) override;
    void OnDragOver() override;
    void OnDragOut() override;
    void OnClick() override;

protected:
    void OnEnabled() override;
    void OnDisabled() override;
    // Called before the first change of state.
    virtual void OnInit();
    void Init() {
        if (!initialized) OnInit();
    }
    UIWidget* GetTarget() const { return target.Get(); }
    Color GetStateColor() const;

private:
    Routine Fade(Color from, Color to);
    void UpdateSprite();

    Ref<UIWidget> target;
    Color defaultColor{1}, startingColor{1};
    std::string normalSprite;
    RoutineHandle fading;
    State state = State::Normal;
    bool usable = true;
    bool initialized = false;
};
