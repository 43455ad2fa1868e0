// Marks a widget in front of the field. The characters' speech bubbles avoid the widget, unless it gives way.
#pragma once

#include "engine/scene/Component.h"

class VtUISpeechObstacle final : public Component {
    CLASS_TYPE(VtUISpeechObstacle)

public:
    static const std::vector<const VtUISpeechObstacle*>& GetAll() { return all; }

    bool GivesWay = false;  // set by the template: it hides while a bubble covers it

private:
    void OnEnabled() override { all.push_back(this); }
    void OnDisabled() override { std::erase(all, this); }

    static inline std::vector<const VtUISpeechObstacle*> all;  // the enabled ones
};
