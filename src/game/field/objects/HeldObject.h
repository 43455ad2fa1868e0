#pragma once

#include "game/field/objects/ObjectManager.h"

// The object that the player is placing or moving. Null if there is none, or no field.
inline VtPlacementObject* HeldObject() {
    return ObjectManager::instance ? ObjectManager::instance->attachObject() : nullptr;
}
