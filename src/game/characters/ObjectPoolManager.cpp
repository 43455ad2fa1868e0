#include "game/characters/ObjectPoolManager.h"

#include "game/NotBuilt.h"

DESCRIBE_EMPTY(ObjectPoolManager, Component)

void ObjectPoolManager::DestroyAllDespawned() { NotBuilt(); }

VtPlacementObject* ObjectPoolManager::Spawn(Node* target, const std::shared_ptr<CDFieldObject>& furniture,
                                            eVtSpawnType spawnType) {
    NotBuilt();
    return {};
}

void ObjectPoolManager::Despawn(VtPlacementObject* fur) { NotBuilt(); }

VtObjectHandler* ObjectPoolManager::SpawnNPCHandler(Node* parent, glm::vec3 pos) {
    NotBuilt();
    return {};
}

VtObjectHandler* ObjectPoolManager::SpawnFriendHandler(Node* parent, glm::vec3 pos) {
    NotBuilt();
    return {};
}

VtObjectHandler* ObjectPoolManager::SpawnPetHandler(Node* parent, glm::vec3 pos) {
    NotBuilt();
    return {};
}

void ObjectPoolManager::DespawnAll() { NotBuilt(); }

void ObjectPoolManager::OnCreated() { instance = this; }

VtObjectHandler* ObjectPoolManager::SpawnHandler(const Ref<Template>& source, Node* parent, glm::vec3 pos) {
    NotBuilt();
    return {};
}

void ObjectPoolManager::DespawnHandler(VtObjectHandler* handler) { NotBuilt(); }

void ObjectPoolManager::Release(Node& copy) { NotBuilt(); }
