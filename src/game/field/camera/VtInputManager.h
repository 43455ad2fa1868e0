// Turns the player's touches into the gestures of the field: presses, drags and releases.
#pragma once

#include "engine/scene/Component.h"

class VtInputManager final : public Component {
    CLASS_TYPE(VtInputManager)

public:
    static inline Ref<VtInputManager> instance;  // null outside the field's scene

    // Ends the current gesture; fingers that are down start no new one.
    void ClearLastTouchCount();

private:
    void OnCreated() override { instance = this; }
};
