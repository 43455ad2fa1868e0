// The base of classes that own effects. When an owner is destroyed, its looping effects end.
#pragma once

#include "engine/scene/Object.h"

class VtEffectControl;

class VtEffectOwner : public Object {
public:
    // Called when an effect of this owner has ended by itself.
    virtual void OnDespawnedEffect(VtEffectControl& ctrl) {}
};
