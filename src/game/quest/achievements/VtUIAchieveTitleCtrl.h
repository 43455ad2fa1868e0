// Shows a player's name with the title that they wear.
#pragma once

#include "engine/scene/Component.h"

class Label;

class VtUIAchieveTitleCtrl final : public Component {
    CLASS_TYPE(VtUIAchieveTitleCtrl)

public:
    void SetData(const Text& nameText, const Text& titleText);

    // Set by the layout; each may be missing.
    Ref<Label> name, title;
};
