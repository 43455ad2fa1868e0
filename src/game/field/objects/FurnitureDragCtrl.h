// Dragging a furniture sprite moves the object that the player holds. If the player holds no object, the camera moves
// instead. The mouse wheel zooms.
#pragma once

#include "engine/scene/Component.h"

class SpriteRenderer;

class FurnitureDragCtrl final : public Component {
    CLASS_TYPE(FurnitureDragCtrl)

public:
    void DragHandler(glm::vec2 delta);
    void ZoomHandler(float delta);

    Ref<SpriteRenderer> m_SpriteObject;  // by default, the SpriteRenderer on the same node

private:
    void OnCreated() override;
};
