// The birds or waves of a field: its object's looping sound, heard while the player has sound effects switched on.
#pragma once

#include "engine/scene/Component.h"

class VtAmbience final : public Component {
    CLASS_TYPE(VtAmbience)

private:
    void OnFrame() override;
};
