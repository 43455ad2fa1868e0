// Reports the overlaps of its object's collider to the character or field object that contains it, even if a touch area
// lies between the two. Stairs add one of these to each of their colliders.
#pragma once

#include "engine/scene/Component.h"

class Collider;
class VtFieldDepthChecker;
class VtFieldDepthTrigger;

class FurnitureColliderCtrl final : public Component {
    CLASS_TYPE(FurnitureColliderCtrl)

public:
    Ref<VtFieldDepthTrigger> parentDepthTrigger;  // by default, the nearest one among the parent objects

private:
    void OnCreated() override;
    void Tell(void (VtFieldDepthChecker::*event)(VtFieldDepthChecker*), const Collider& other) const;
};
