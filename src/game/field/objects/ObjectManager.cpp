#include "game/field/objects/ObjectManager.h"

#include "game/field/model/CDFieldObject.h"
#include "game/NotBuilt.h"

DESCRIBE_EMPTY(ObjectManager, Component)

VtPlacementObject* ObjectManager::GetFurnitureByFieldObjectUniqueKey(int64_t uniqueKey) const {
    return NotBuilt(nullptr);
}

void ObjectManager::SetObjectActiveAll(bool active) { NotBuilt(); }

void ObjectManager::SetWanderingLock(eVtWanderingLock lock, bool isLock) { NotBuilt(); }

void ObjectManager::showTimer(int layer, const glm::vec3& centre, float ShowTime, float CoolTime) { NotBuilt(); }

void ObjectManager::closeTimer() { NotBuilt(); }

void ObjectManager::ApplyContextDataByFieldObjectUniqueKey(int64_t uniqueKey,
                                                           const std::shared_ptr<CDFieldObject>& record) {
    NotBuilt();
}
std::vector<VtPlacementObject*> ObjectManager::GetFurnituresByItemId(int32_t) const {
    return NotBuilt(std::vector<VtPlacementObject*>());
}

void ObjectManager::SetViewMode_Normal() { NotBuilt(); }

void ObjectManager::SetViewMode_Carpet() { NotBuilt(); }

void ObjectManager::SetViewMode_Flat() { NotBuilt(); }
