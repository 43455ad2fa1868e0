// The frame of a large window. While the HUD is drawn over such a window, the HUD's second row is hidden.
#pragma once

#include "engine/scene/Component.h"

class Panel;

class VtUIWindowFrame final : public Component {
    CLASS_TYPE(VtUIWindowFrame)

public:
    // Whether a window with such a frame is open and drawn behind the panel.
    static bool IsAnyBehind(const Panel& panel);

private:
    void OnEnabled() override { all.push_back(this); }
    void OnDisabled() override { std::erase(all, this); }

    static inline std::vector<const VtUIWindowFrame*> all;  // all enabled instances
};
