#pragma once

#include "game/field/objects/ObjectManager.h"

// The object that the player is placing or moving, or null.
inline VtPlacementObject* HeldObject() {
    return ObjectManager::instance ? ObjectManager::instance->attachObject() : nullptr;
}
