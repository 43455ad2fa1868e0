/*
 * Turns touches on a field sprite into camera movement. When it is created, the listener hooks the
 * base class's three handlers to the TouchListener on the sprite's node. Drags and scrolls go on
 * to the camera if there is one, while presses and drags also reach virtual methods that do
 * nothing unless a subclass overrides them.
 */
#include "game/field/scenery/ObjectBase.h"

#include "engine/asset/Fields.h"
#include "engine/asset/Messages.h"
#include "engine/gfx/SpriteRenderer.h"
#include "engine/ui/Touch.h"
#include "game/field/camera/CameraCtrl.h"

ENUM_VALUES(ObjectType, {"NONE", 0}, {"TILE", 1}, {"FURNITURE", 2}, {"STUFF", 3}, {"BG_TILE", 4})
DESCRIBE(ObjectBase, VtFieldDepthChecker, FIELD(objectType), FIELD(objectNumber))
DESCRIBE(ObjectEventListener, ObjectBase, FIELD(m_SpriteObject))
DESCRIBE_EMPTY(ObjectAcivator, Component)
HANDLERS(ObjectAcivator, HANDLER(SetActive), HANDLER(SetDeActive))

void ObjectBase::DragHandler(glm::vec2 delta) {
    if (CameraCtrl::instance) CameraCtrl::instance->OnDragCamera(delta);
    Drag();
}

void ObjectBase::ZoomHandler(float delta) {
    if (CameraCtrl::instance) CameraCtrl::instance->OnWidgetZoom(delta);
}

void ObjectEventListener::OnCreated() {
    ObjectBase::OnCreated();
    if (!m_SpriteObject) m_SpriteObject = Get<SpriteRenderer>();
    // Without a sprite there is no node to listen on, so the object stays deaf to touches.
    if (!m_SpriteObject) return;
    TouchListener& touches = m_SpriteObject->GetNode().GetOrAdd<TouchListener>();
    touches.onPress.Add({this, &ObjectBase::PressHandler});
    touches.onDrag.Add({this, &ObjectBase::DragHandler});
    touches.onScroll.Add({this, &ObjectBase::ZoomHandler});
}

void ObjectAcivator::SetActive() { GetNode().SetActive(true); }

void ObjectAcivator::SetDeActive() { GetNode().SetActive(false); }
