// The base of components that give an NPC its behaviour.
#pragma once

#include "engine/scene/Component.h"

class VtNpcBase : public Component {
    CLASS_TYPE(VtNpcBase)

public:
    virtual bool OnSpawn() { return true; }
    virtual void OnTalk() {}
    virtual void OnMove() {}
    virtual void OnPatroll() {}
};
