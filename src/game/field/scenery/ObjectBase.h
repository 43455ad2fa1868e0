// Small components for field templates: scenery that passes touches on to the camera, and ObjectAcivator, through which
// events show and hide a node.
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

// Takes the touches on a sprite.
class ObjectEventListener final : public ObjectBase {
    CLASS_TYPE(ObjectEventListener)

public:
    Ref<SpriteRenderer> m_SpriteObject;  // the one on its own node, unless the template names another

private:
    void OnCreated() override;
};

class ObjectAcivator final : public Component {
    CLASS_TYPE(ObjectAcivator)

public:
    void SetActive();
    void SetDeActive();
};
