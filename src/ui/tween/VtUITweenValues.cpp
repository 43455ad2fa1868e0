/*
 * Moves label colours, a counting number, a sprite's fill and a widget's anchors from a start to
 * an end value. The Begin functions store both values in the tween and call FinishIfShort last,
 * because it samples what has just been stored. After that, OnUpdate blends the two values by the
 * tween's progress and writes the result through the setters. The getters read the live widget,
 * which is how a tween can start from what is on screen.
 */
#include "ui/tween/VtUITweenValues.h"

#include "core/text/ReadNumber.h"
#include "core/text/VtUtilText.h"
#include "engine/asset/Fields.h"
#include "engine/base/Digits.h"

DESCRIBE(VtUITweenLabelColor, UITweener, FIELD(from), FIELD(to), FIELD(fromEffect), FIELD(toEffect))
ENUM_VALUES(VtUITweenNumberLabel_eValueType, {"Int", 0}, {"Float", 1})
DESCRIBE(VtUITweenNumberLabel, UITweener, FIELD(from), FIELD(to), FIELD(mValueType))
DESCRIBE(VtUITweenSpriteAmount, UITweener, FIELD(from), FIELD(to))
ENUM_VALUES(VtUITweenAnchor_ePosType, {"absolute", 0}, {"relative", 1})
DESCRIBE(VtUITweenAnchor, UITweener, FIELD(from), FIELD(to), FIELD(posType))

void FinishIfShort(UITweener& tween) {
    if (tween.duration > 0) return;
    // Sampling comes first and uses the stored values, so a caller must have set them all before.
    // A negative duration counts as none.
    tween.Sample(1, true);
    tween.SetEnabled(false);
}

// The widget that a tween works on, looked up when it is first needed.
template <class T>
static T* Find(Ref<T>& target, const Node& object) {
    // A failed search isn't remembered: the next call searches again, so a widget that is added
    // later is still found.
    if (!target) target = object.GetBelow<T>(true);
    return target.Get();
}

template <class T>
static T Between(const T& from, const T& to, float factor) {
    // The clamp cuts off curves that overshoot: from 10 to 20, a factor of 0.25 gives 12.5, but
    // 1.2 gives 20.
    return from + (to - from) * std::clamp(factor, 0.0f, 1.0f);
}

VtUITweenLabelColor& VtUITweenLabelColor::Begin(Node& object, float duration, const Color& color,
                                                const Color& effectColor, TweenStyle style, TweenMethod method) {
    VtUITweenLabelColor& tween = object.GetOrAdd<VtUITweenLabelColor>();
    // The current colours are read before the other overload replaces the tween's values. Without
    // a label, both start from opaque black.
    return Begin(object, duration, tween.GetValue(), color, tween.GetEffectColor(), effectColor, style, method);
}

VtUITweenLabelColor& VtUITweenLabelColor::Begin(Node& object, float duration, const Color& from, const Color& to,
                                                const Color& fromEffect, const Color& toEffect, TweenStyle style,
                                                TweenMethod method) {
    VtUITweenLabelColor& tween = UITweener::Begin<VtUITweenLabelColor>(object, duration);
    tween.from = from;
    tween.to = to;
    tween.fromEffect = fromEffect;
    tween.toEffect = toEffect;
    tween.style = style;
    tween.method = method;
    FinishIfShort(tween);
    return tween;
}

Color VtUITweenLabelColor::GetValue() {
    if (!mLabel) mLabel = GetNode().Get<Label>();
    return mLabel ? mLabel->GetColor() : Color(0, 0, 0, 1);
}
void VtUITweenLabelColor::SetValue(const Color& value) {
    if (!mLabel) mLabel = GetNode().Get<Label>();
    if (mLabel) mLabel->SetColor(value);
}
Color VtUITweenLabelColor::GetEffectColor() {
    if (!mLabel) mLabel = GetNode().Get<Label>();
    return mLabel ? mLabel->GetEffectColor() : Color(0, 0, 0, 1);
}
void VtUITweenLabelColor::SetEffectColor(const Color& value) {
    if (!mLabel) mLabel = GetNode().Get<Label>();
    if (mLabel) mLabel->SetEffectColor(value);
}

void VtUITweenLabelColor::OnUpdate(float factor, bool) {
    SetValue(Between(from, to, factor));
    SetEffectColor(Between(fromEffect, toEffect, factor));
}

VtUITweenNumberLabel& VtUITweenNumberLabel::Begin(Node& object, float duration, float from, float goal,
                                                  eValueType valueType) {
    VtUITweenNumberLabel& tween = UITweener::Begin<VtUITweenNumberLabel>(object, duration);
    // The type must be set before SetValue, which chooses the number format by it. Writing `from`
    // here shows the start value without waiting for the first update.
    tween.mValueType = valueType;
    tween.from = from;
    tween.to = goal;
    tween.SetValue(from);
    FinishIfShort(tween);
    return tween;
}

float VtUITweenNumberLabel::GetValue() {
    const Label* label = Find(mLabel, GetNode());
    if (!label) return currentValue;
    std::string text = label->GetText();
    // SetValue writes 1234 as "1,234", so the commas must go before the text is read as a number.
    // Reading back also loses what the label doesn't show: after SetValue(12.7) with Int, this
    // returns 12 and currentValue becomes 12 too.
    std::erase(text, ',');
    return currentValue = ReadNumber<float>(text).value_or(0);
}

void VtUITweenNumberLabel::SetValue(float value) {
    Label* label = Find(mLabel, GetNode());
    if (!label) return;
    currentValue = value;
    // Rounding down means that a number counting up to 100 shows 99 until it has fully arrived.
    // Negative values go away from zero: -0.5 is shown as -1.
    label->SetText(mValueType == eValueType::Int ? VtUtil::GetComma(int64_t(std::floor(value))) : ToGeneralText(value));
}

void VtUITweenNumberLabel::OnUpdate(float factor, bool isFinished) {
    // The last update writes `to` itself. A blended value could end just below 100 through float
    // rounding, and the label would then stay at 99.
    SetValue(isFinished ? to : Between(from, to, factor));
}

VtUITweenSpriteAmount& VtUITweenSpriteAmount::Begin(Node& object, float duration, float from, float goal) {
    VtUITweenSpriteAmount& tween = UITweener::Begin<VtUITweenSpriteAmount>(object, duration);
    tween.from = from;
    tween.to = goal;
    tween.SetValue(from);
    FinishIfShort(tween);
    return tween;
}

void VtUITweenSpriteAmount::Stop(const Node& object) {
    if (VtUITweenSpriteAmount* tween = object.Get<VtUITweenSpriteAmount>()) tween->SetEnabled(false);
}

float VtUITweenSpriteAmount::GetValue() {
    const Sprite* sprite = Find(mSprite, GetNode());
    // Remembers the fill amount that it reads, so that the last known value can be returned when
    // there is no sprite.
    return sprite ? currentValue = sprite->GetFillAmount() : currentValue;
}

void VtUITweenSpriteAmount::SetValue(float value) {
    Sprite* sprite = Find(mSprite, GetNode());
    if (!sprite) return;
    currentValue = value;
    sprite->SetFillAmount(value);
}

void VtUITweenSpriteAmount::OnUpdate(float factor, bool) { SetValue(Between(from, to, factor)); }

VtUITweenAnchor& VtUITweenAnchor::Begin(Node& object, float duration, const glm::vec4& goal, const Curve& curve,
                                        ePosType posType) {
    VtUITweenAnchor& tween = UITweener::Begin<VtUITweenAnchor>(object, duration);
    tween.posType = posType;
    // GetValue reads either parts or offsets depending on posType, so posType must be set first.
    // Otherwise `from` and `to` could be in different units.
    tween.from = tween.GetValue();
    tween.animationCurve = curve;
    tween.to = goal;
    FinishIfShort(tween);
    return tween;
}

VtUITweenAnchor* VtUITweenAnchor::Set(const Node& object, const glm::vec4& goal, ePosType posType) {
    VtUITweenAnchor* tween = object.Get<VtUITweenAnchor>();
    if (!tween) return nullptr;
    tween->posType = posType;
    // Leaves `from`, `to` and the enabled state alone, so a tween that is still running writes its
    // own values over these at its next update.
    tween->SetValue(goal);
    return tween;
}

glm::vec4 VtUITweenAnchor::GetValue() {
    const UIWidget* widget = Find(mWidget, GetNode());
    if (!widget) return glm::vec4(0);
    const glm::vec4 sides = posType == ePosType::relative ? widget->GetAnchorParts() : widget->GetAnchorOffsets();
    return {sides.x, sides.y, sides.w, sides.z};  // swaps bottom and top: in a tween's values, the top comes first
}

void VtUITweenAnchor::SetValue(const glm::vec4& value) {
    UIWidget* widget = Find(mWidget, GetNode());
    if (!widget) return;
    // The same swap as in GetValue, which undoes itself: (1, 2, 3, 4) becomes (1, 2, 4, 3) and
    // back.
    const glm::vec4 sides(value.x, value.y, value.w, value.z);
    // Only offsets are rounded down, so 10.7 becomes 10 and -10.2 becomes -11. Parts must keep
    // their fractions, since rounding would turn 0.5 into 0.
    if (posType == ePosType::relative)
        widget->SetAnchorParts(sides);
    else
        widget->SetAnchorOffsets(glm::floor(sides));
}

void VtUITweenAnchor::OnUpdate(float factor, bool) { SetValue(Between(from, to, factor)); }
