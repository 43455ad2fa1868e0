#include "game/field/objects/FurnitureDragCtrl.h"

#include "engine/device/Device.h"
#include "game/field/camera/CameraCtrl.h"
#include "game/field/objects/ObjectManager.h"

DESCRIBE_EMPTY(FurnitureDragCtrl, Component)

void FurnitureDragCtrl::DragHandler(glm::vec2 delta) {
    ObjectManager* objects = ObjectManager::instance.Get();
    if (objects && objects->attachObject() && objects->isEditMode && objects->selectedFurniture)
        objects->OnDrag(delta);
    else if (CameraCtrl::instance)
        CameraCtrl::instance->OnDragCamera(delta);
}

void FurnitureDragCtrl::ZoomHandler(float delta) {
    if (!CameraCtrl::instance) return;
    if (Device::Get().platform == DevicePlatform::Desktop)
        CameraCtrl::instance->OnScroll(delta);
    else
        CameraCtrl::instance->OnZoom(delta);
}
