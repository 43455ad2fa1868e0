/*
 * Listens for touches on the sprite's node and routes them: drags go to the ObjectManager or the
 * camera, and scrolling goes to the camera.
 */
#include "game/field/objects/FurnitureDragCtrl.h"

#include "engine/asset/Fields.h"
#include "engine/gfx/SpriteRenderer.h"
#include "engine/ui/Touch.h"
#include "game/field/camera/CameraCtrl.h"
#include "game/field/objects/ObjectManager.h"

DESCRIBE(FurnitureDragCtrl, Component, FIELD(m_SpriteObject))

void FurnitureDragCtrl::OnCreated() {
    if (!m_SpriteObject) m_SpriteObject = Get<SpriteRenderer>();
    if (!m_SpriteObject) return;
    // Reuses a listener that the node already has.
    TouchListener& touches = m_SpriteObject->GetNode().GetOrAdd<TouchListener>();
    touches.onDrag.Add({this, &FurnitureDragCtrl::DragHandler});
    touches.onScroll.Add({this, &FurnitureDragCtrl::ZoomHandler});
}

void FurnitureDragCtrl::DragHandler(glm::vec2 delta) {
    ObjectManager* objects = ObjectManager::instance.Get();
    // Holding an object isn't enough: it must also have been pressed. Otherwise the drag moves the
    // camera, even in edit mode.
    if (objects && objects->attachObject() && objects->isEditMode && objects->selectedFurniture)
        objects->OnDrag(delta);
    else if (CameraCtrl::instance)
        CameraCtrl::instance->OnDragCamera(delta);
}

void FurnitureDragCtrl::ZoomHandler(float delta) {
    if (CameraCtrl::instance) CameraCtrl::instance->OnWidgetZoom(delta);
}
