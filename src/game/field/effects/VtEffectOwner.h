// Something that keeps an effect going. The effect holds its owner weakly: a looping one ends when its owner is gone.
#pragma once

#include "engine/scene/Object.h"

class VtEffectControl;

class VtEffectOwner : public Object {
public:
    // Called when an effect of this owner has ended by itself.
    virtual void OnDespawnedEffect(VtEffectControl& ctrl) {}
};
