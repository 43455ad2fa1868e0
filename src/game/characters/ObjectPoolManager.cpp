#include "game/characters/ObjectPoolManager.h"

#include "game/NotBuilt.h"

DESCRIBE_EMPTY(ObjectPoolManager, Component)

void ObjectPoolManager::DestroyAllDespawned() { NotBuilt(); }
