// Gives a drawing part a tint of its own. Its renderers get the product of that tint and the colour that the field
// object asks for.
#pragma once

#include "engine/base/Geometry.h"
#include "engine/scene/Component.h"

class VtFieldColor final : public Component {
    CLASS_TYPE(VtFieldColor)

public:
    Color GetSpriteVisibleColor() const { return VisibleColor; }
    void SetSpriteVisibleColor(const Color& color);

    Color TintColor{1};  // set by the template
    Color VisibleColor{1};
};
