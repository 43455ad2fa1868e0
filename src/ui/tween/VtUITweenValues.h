// Tweens that change a label's colours, a number in a label, a sprite's fill amount or a widget's anchors.
#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Tween.h"

// If a tween has no duration, applies the tween's end value at once and stops the tween.
void FinishIfShort(UITweener& tween);

// Changes the colours of a label. The tween must be on the label's node.
class VtUITweenLabelColor final : public UITweener {
    CLASS_TYPE(VtUITweenLabelColor)

public:
    // Start from the current colours, or from given ones.
    static VtUITweenLabelColor& Begin(Node& object, float duration, const Color& color, const Color& effectColor,
                                      TweenStyle style = TweenStyle::Once, TweenMethod method = TweenMethod::Linear);
    static VtUITweenLabelColor& Begin(Node& object, float duration, const Color& from, const Color& to,
                                      const Color& fromEffect, const Color& toEffect, TweenStyle style,
                                      TweenMethod method);

    Color from{1}, to{1}, fromEffect{1}, toEffect{1};

    // The colour of the node's label, or black if the node has no label.
    Color GetValue();
    void SetValue(const Color& value);
    Color GetEffectColor();
    void SetEffectColor(const Color& value);
    void SetStartToCurrentValue() { from = GetValue(); }
    void SetEndToCurrentValue() { to = GetValue(); }

protected:
    void OnUpdate(float factor, bool isFinished) override;

private:
    Ref<Label> mLabel;
};

class VtUITweenNumberLabel final : public UITweener {
    CLASS_TYPE(VtUITweenNumberLabel)

public:
    // Whole numbers are written with commas (1,234), others as they are.
    enum class eValueType : int32_t { Int = 0, Float = 1 };

    static VtUITweenNumberLabel& Begin(Node& object, float duration, float from, float goal, eValueType valueType);

    float from = 0, to = 0;
    eValueType mValueType = eValueType::Int;

    // The number that the label shows, or 0 if its text is no number. Without a label, returns the last known number.
    float GetValue();
    void SetValue(float value);
    void SetStartToCurrentValue() { from = GetValue(); }
    void SetEndToCurrentValue() { to = GetValue(); }

protected:
    void OnUpdate(float factor, bool isFinished) override;

private:
    float currentValue = 0;
    Ref<Label> mLabel;
};
using VtUITweenNumberLabel_eValueType = VtUITweenNumberLabel::eValueType;
ENUM_TYPE(VtUITweenNumberLabel_eValueType)

class VtUITweenSpriteAmount final : public UITweener {
    CLASS_TYPE(VtUITweenSpriteAmount)

public:
    static VtUITweenSpriteAmount& Begin(Node& object, float duration, float from, float goal);
    // Stops the tween and leaves the fill amount as it is.
    static void Stop(const Node& object);

    float from = 0, to = 0;

    float GetValue();
    void SetValue(float value);
    void SetStartToCurrentValue() { from = GetValue(); }
    void SetEndToCurrentValue() { to = GetValue(); }

protected:
    void OnUpdate(float factor, bool isFinished) override;

private:
    float currentValue = 0;
    Ref<Sprite> mSprite;
};

class VtUITweenAnchor final : public UITweener {
    CLASS_TYPE(VtUITweenAnchor)

public:
    // Which member of each SideAnchor the tween changes.
    enum class ePosType : int32_t { absolute = 0, relative = 1 };

    // Starts from the current anchors. The goal's order is left, right, top, bottom.
    static VtUITweenAnchor& Begin(Node& object, float duration, const glm::vec4& goal, const Curve& curve,
                                  ePosType posType);
    // If the node has a VtUITweenAnchor, sets the anchors at once and returns this tween. Otherwise returns null.
    static VtUITweenAnchor* Set(const Node& object, const glm::vec4& goal, ePosType posType);

    glm::vec4 from{0}, to{0};
    ePosType posType = ePosType::absolute;

    glm::vec4 GetValue();
    void SetValue(const glm::vec4& value);
    void SetStartToCurrentValue() { from = GetValue(); }
    void SetEndToCurrentValue() { to = GetValue(); }

protected:
    void OnUpdate(float factor, bool isFinished) override;

private:
    Ref<UIWidget> mWidget;
};
using VtUITweenAnchor_ePosType = VtUITweenAnchor::ePosType;
ENUM_TYPE(VtUITweenAnchor_ePosType)
