// The owner of effects. An effect holds its owner weakly, and a looping effect ends when the owner is gone.
#pragma once

#include "engine/scene/Object.h"

class VtEffectControl;

class VtEffectOwner : public Object {
public:
    // Called when an effect of this owner has ended by itself.
    virtual void OnDespawnedEffect(VtEffectControl& ctrl) {}
};
