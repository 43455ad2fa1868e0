// Reports the overlaps of its object's collider to the figure or object above it, also where a touch area in between
// owns the collider. Stairs put one on each of their colliders.
#pragma once

#include "engine/scene/Component.h"

class Collider;
class VtFieldDepthChecker;
class VtFieldDepthTrigger;

class FurnitureColliderCtrl final : public Component {
    CLASS_TYPE(FurnitureColliderCtrl)

public:
    Ref<VtFieldDepthTrigger> parentDepthTrigger;  // the nearest one above, unless the template names another

private:
    void OnCreated() override;
    void Tell(void (VtFieldDepthChecker::*event)(VtFieldDepthChecker*), const Collider& other) const;
};
