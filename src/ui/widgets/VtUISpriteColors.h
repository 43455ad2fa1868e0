// Multiplies two colours and gives the result to the widget. VtUtil::SetWidgetColor changes only the second colour.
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
