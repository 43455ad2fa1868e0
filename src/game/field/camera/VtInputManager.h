// Turns the player's touches into the gestures of the field: presses, drags and releases.
#pragma once

#include "engine/scene/Component.h"

class VtFieldDepthChecker;

enum class eVtInputEvent : int32_t {
    OnDown_Ground = 0,
    OnDown_FieldDepthChecker = 1,
    OnDownUp_Ground = 2,
    OnDownUp_FieldDepthChecker = 3,
    OnDragMove = 4
};

class VtInputManager final : public Component {
    CLASS_TYPE(VtInputManager)

public:
    static inline Ref<VtInputManager> instance;  // null outside the field's scene

    // Ends the current gesture; fingers that are down start no new one.
    void ClearLastTouchCount();

    // Touches of the field, with the object that was pressed, if any.
    static inline Event<eVtInputEvent, VtFieldDepthChecker*> OnInputEvent;
    bool StopTouch_ByTutorial = false;

private:
    void OnCreated() override { instance = this; }
};
