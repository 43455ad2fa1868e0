// Gives one part of a field object a tint of its own. The part is drawn in TintColor times VisibleColor, which is the
// colour of the whole object.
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
