#include "game/pet/field/VtPetManager.h"

#include "game/NotBuilt.h"

DESCRIBE_EMPTY(VtPetManager, Component)

Routine VtPetManager::initVelmora() {
    NotBuilt();
    co_return;
}

Routine VtPetManager::initFriendHome() {
    NotBuilt();
    co_return;
}

Routine VtPetManager::initSquare() {
    NotBuilt();
    co_return;
}
