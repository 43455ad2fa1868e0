// On a widget that lies over the field, in front of the characters' speech. Their bubbles keep off it, or it hides from
// them.
#pragma once

#include "engine/scene/Component.h"

class VtUISpeechObstacle final : public Component {
    CLASS_TYPE(VtUISpeechObstacle)

public:
    static const std::vector<const VtUISpeechObstacle*>& GetAll() { return all; }

    bool GivesWay = false;  // set by the template: hides while speech lies there

private:
    void OnEnabled() override { all.push_back(this); }
    void OnDisabled() override { std::erase(all, this); }

    static inline std::vector<const VtUISpeechObstacle*> all;  // the enabled ones
};
