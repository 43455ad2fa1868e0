// An object that the player has placed from an item. It shows a CDFieldObject and takes the player's touches;
// ObjectManager owns it.
#pragma once

#include "game/field/objects/VtFieldObject.h"

enum class Ref_AnimationLists : int32_t;

class VtPlacementObject : public VtFieldObject {
    CLASS_TYPE(VtPlacementObject)

public:
    void SetAniState(Ref_AnimationLists animation);
};
