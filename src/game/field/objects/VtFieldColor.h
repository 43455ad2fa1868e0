// Gives a drawing part a tint of its own. Its renderers get the product of that tint and the colour that the field
// object asks for.
#pragma once

#include "engine/base/Geometry.h"
#include "engine/scene/Component.h"
#include "ui/tween/VtUITweenTransform.h"

class VtFieldColor final : public Component, public VtTweenTint {
    CLASS_TYPE(VtFieldColor)

public:
    Color GetSpriteVisibleColor() const { return VisibleColor; }
    void SetSpriteVisibleColor(const Color& color);

    Color GetTintColor() const override { return TintColor; }
    void SetTintColor(const Color& color) override;

    Color TintColor{1};  // set in the .template file, or by a tween
    Color VisibleColor{1};
};
