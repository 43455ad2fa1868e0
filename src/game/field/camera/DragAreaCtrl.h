// A touch area of the edit overlay. Forwards presses and drags to the held object, and the mouse wheel to the camera.
#pragma once

#include "engine/ui/Touch.h"

class DragAreaCtrl final : public Component, public TouchReceiver {
    CLASS_TYPE(DragAreaCtrl)

public:
    void OnPress(bool isDown) override;
    void OnDrag(glm::vec2 delta) override;
    void OnScroll(float delta) override;
};
