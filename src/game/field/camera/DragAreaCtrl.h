// A touch area of the edit overlay. Presses and drags go to the held object, and the wheel to the camera.
#pragma once

#include "engine/ui/Touch.h"

class DragAreaCtrl final : public Component, public TouchReceiver {
    CLASS_TYPE(DragAreaCtrl)

public:
    void OnPress(bool isDown) override;
    void OnDrag(glm::vec2 delta) override;
    void OnScroll(float delta) override;
};
