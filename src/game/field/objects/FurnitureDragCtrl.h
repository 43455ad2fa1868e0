// Passes the drags and the wheel that a piece of furniture gets as a widget on to the held object or to the camera.
#pragma once

#include "engine/scene/Component.h"
#include "engine/ui/Touch.h"

class FurnitureDragCtrl final : public Component, public TouchReceiver {
    CLASS_TYPE(FurnitureDragCtrl)

public:
    void DragHandler(glm::vec2 delta);
    void ZoomHandler(float delta);

private:
    void OnDrag(glm::vec2 delta) override { DragHandler(delta); }
    void OnScroll(float amount) override { ZoomHandler(amount); }
};
