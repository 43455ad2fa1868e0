// The ambient sound of a field, such as birds or waves. Plays its node's looping sound while sound effects are on.
#pragma once

#include "engine/scene/Component.h"

class VtAmbience final : public Component {
    CLASS_TYPE(VtAmbience)

private:
    void OnFrame() override;
};
