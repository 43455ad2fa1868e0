// On a widget that lies over the field, in front of the characters' speech: their bubbles keep off it.
#pragma once

#include "engine/scene/Component.h"

class VtUISpeechObstacle final : public Component {
    CLASS_TYPE(VtUISpeechObstacle)

public:
    static const std::vector<const VtUISpeechObstacle*>& GetAll() { return all; }

private:
    void OnEnabled() override { all.push_back(this); }
    void OnDisabled() override { std::erase(all, this); }

    static inline std::vector<const VtUISpeechObstacle*> all;  // the enabled ones
};
