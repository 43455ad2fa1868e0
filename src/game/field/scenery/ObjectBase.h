// Small components for field templates. ObjectEventListener moves the camera when the player drags a sprite. Events in
// templates call ObjectAcivator to show or hide a node.
#pragma once

#include "game/field/grid/VtFieldDepthChecker.h"

class SpriteRenderer;

enum class ObjectType : int32_t { NONE = 0, TILE = 1, FURNITURE = 2, STUFF = 3, BG_TILE = 4 };
ENUM_TYPE(ObjectType)

class ObjectBase : public VtFieldDepthChecker {
    CLASS_TYPE(ObjectBase)

public:
    void PressHandler(bool pressed) { Press(pressed); }
    void DragHandler(glm::vec2 delta);
    void ZoomHandler(float delta);

    ObjectType objectType = ObjectType::NONE;
    int32_t objectNumber = 0;

protected:
    virtual void Press(bool pressed) {}
    virtual void Drag() {}
};

// Moves and zooms the camera when the player drags or zooms on a sprite.
class ObjectEventListener final : public ObjectBase {
    CLASS_TYPE(ObjectEventListener)

public:
    Ref<SpriteRenderer> m_SpriteObject;  // by default the sprite on this node

private:
    void OnCreated() override;
};

class ObjectAcivator final : public Component {
    CLASS_TYPE(ObjectAcivator)

public:
    void SetActive();
    void SetDeActive();
};
