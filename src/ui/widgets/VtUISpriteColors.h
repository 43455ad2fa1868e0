// Gives a widget two colours that are multiplied: the first is its own tint, the second what code and bindings set.
#pragma once

#include "engine/base/Geometry.h"
#include "engine/scene/Component.h"

class VtUISpriteColors final : public Component {
    CLASS_TYPE(VtUISpriteColors)

public:
    void SetFirstColor(const Color& color);
    void SetSecondColor(const Color& color);

private:
    void Apply();

    Color FirstColor{1}, SecondColor{1};
};
