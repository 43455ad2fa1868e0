/*
 * Turns touch events into a state and shows it through the colour and sprite name of a target
 * widget. The touch handlers, SetUsable and the enable and disable hooks go through SetState,
 * which records the state and then updates colour and sprite. UpdateColor either sets the colour
 * at once or starts Fade, whose handle is kept so that a later change can stop it. SetState and
 * UpdateColor call Init first, because the normal look is read from the target there.
 */
#include "engine/ui/Button.h"

#include "engine/asset/Fields.h"
#include "engine/scene/Clock.h"
#include "engine/ui/Sprite.h"

DESCRIBE(Button, Component, FIELD(tweenTarget), FIELD(hover), FIELD(pressed), FIELD(disabledColor), FIELD(duration),
         FIELD(hoverSprite), FIELD(pressedSprite), FIELD(disabledSprite), FIELD(onClick), PROPERTY(Usable))
HANDLERS(Button, HANDLER(OnClick))

void Button::OnInit() {
    // Set before the early return, so that a button without a widget doesn't repeat this work on
    // each Init.
    initialized = true;
    target = tweenTarget ? tweenTarget->Get<UIWidget>() : Get<UIWidget>();
    if (!target) return;
    defaultColor = startingColor = target->GetColor();
    if (const Sprite* sprite = target->Get<Sprite>()) normalSprite = sprite->GetSpriteName();
}

void Button::OnEnabled() {
    // If the button has been in an ObjectPool since its last use, the pool has nulled `target`.
    if (initialized && !target) target = tweenTarget ? tweenTarget->Get<UIWidget>() : Get<UIWidget>();
    // A usable button that was never initialized is left alone here; its first SetState call will
    // run Init.
    if (initialized || !usable) SetState(usable ? State::Normal : State::Disabled, true);
}

void Button::OnDisabled() {
    // Hover and pressed are dropped, so that the button doesn't come back in a state whose touch
    // is long gone.
    fading.Stop();
    if (initialized && state != State::Disabled) SetState(State::Normal, true);
}

void Button::SetUsable(bool wanted) {
    if (usable == wanted) return;
    usable = wanted;
    if (IsRunning()) SetState(usable ? State::Normal : State::Disabled, false);
}

void Button::SetDefaultColor(const Color& color) {
    // Must come first: a later OnInit would overwrite the new colour with the target's.
    Init();
    defaultColor = color;
    if (state == State::Normal) UpdateColor(true);
}
void Button::ResetDefaultColor() { SetDefaultColor(startingColor); }

Color Button::GetStateColor() const {
    switch (state) {
        case State::Hover:
            return hover;
        case State::Pressed:
            return pressed;
        case State::Disabled:
            return disabledColor;
        default:
            return defaultColor;
    }
}

void Button::SetState(State wanted, bool immediate) {
    Init();
    if (state == wanted && !immediate) return;
    state = wanted;
    UpdateColor(immediate);
    UpdateSprite();
}

void Button::UpdateSprite() {
    Sprite* sprite = target ? target->Get<Sprite>() : nullptr;
    if (!sprite || normalSprite.empty()) return;
    const std::string& own = state == State::Hover      ? hoverSprite
                             : state == State::Pressed  ? pressedSprite
                             : state == State::Disabled ? disabledSprite
                                                        : normalSprite;
    sprite->SetSpriteName(own.empty() ? normalSprite : own);
}

void Button::UpdateColor(bool instant) {
    Init();
    // A fade still running would go on writing its old colour over the new one.
    fading.Stop();
    if (!target) return;
    const Color to = GetStateColor();
    // With a duration of 0 the loop in Fade would end without setting any colour.
    if (instant || duration <= 0 || !IsRunning())
        target->SetColor(to);
    else if (target->GetColor() != to)
        fading = Start(Fade(target->GetColor(), to));
}

Routine Button::Fade(Color from, Color to) {
    for (float passed = 0; passed < duration;) {
        co_await NextFrame();
        passed += Clock::UnscaledFrameTime();
        if (!target) co_return;
        // The cap makes the last step land exactly on `to`: with 0.12 seconds and frames of 0.05,
        // the factors are about 0.42, 0.83 and 1.
        target->SetColor(glm::mix(from, to, std::min(passed / duration, 1.0f)));
    }
}

void Button::OnPress(bool isPressed) {
    if (!usable || !IsRunning()) return;
    const bool under = Touch::Current().over == &GetNode();
    SetState(isPressed ? State::Pressed : under && Touch::Current().id < 0 ? State::Hover : State::Normal, false);
}

void Button::OnHover(bool over) {
    if (!usable || !IsRunning() || state == State::Pressed) return;
    SetState(over ? State::Hover : State::Normal, false);
}

void Button::OnDragOver() {
    // Only the button where the touch began reacts, so a finger can slide off it and back.
    if (usable && IsRunning() && Touch::Current().pressed == &GetNode()) SetState(State::Pressed, false);
}

void Button::OnDragOut() {
    if (usable && IsRunning() && Touch::Current().pressed == &GetNode()) SetState(State::Normal, false);
}

void Button::OnClick() {
    // `current` is shared by all buttons, so a click raised while listeners run is ignored.
    if (current || !usable || !IsRunning()) return;
    // The destructor clears `current` however the listeners end, and needs no access to the
    // button, which a listener may destroy.
    struct Running {
        ~Running() { current = nullptr; }
    } running;
    current = this;
    onClick();
}
