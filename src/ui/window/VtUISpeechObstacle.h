// Speech balloons avoid widgets with this component, except widgets with GivesWay.
#pragma once

#include "engine/scene/Component.h"

class VtUISpeechObstacle final : public Component {
    CLASS_TYPE(VtUISpeechObstacle)

public:
    static const std::vector<const VtUISpeechObstacle*>& GetAll() { return all; }

    bool GivesWay = false;  // set by the layout: the widget hides while a speech balloon covers it

private:
    void OnEnabled() override { all.push_back(this); }
    void OnDisabled() override { std::erase(all, this); }

    static inline std::vector<const VtUISpeechObstacle*> all;  // all enabled instances
};
