// The dark ground behind a prize. It grows while a large window lies behind the prize, so that the window's words can't
// be read.
#pragma once

#include "engine/scene/Component.h"

class VtUIWindowDusk final : public Component {
    CLASS_TYPE(VtUIWindowDusk)

public:
    float ScaleOverWindow = 1;

private:
    void OnEnabled() override { SetScale(1); }
    void OnFrame() override;
    void SetScale(float scale);
};
