// Passes drags and mouse-wheel turns on a furniture sprite to the held object or to the camera.
#pragma once

#include "engine/scene/Component.h"

class SpriteRenderer;

class FurnitureDragCtrl final : public Component {
    CLASS_TYPE(FurnitureDragCtrl)

public:
    void DragHandler(glm::vec2 delta);
    void ZoomHandler(float delta);

    Ref<SpriteRenderer> m_SpriteObject;  // by default, the one on the same node

private:
    void OnCreated() override;
};
