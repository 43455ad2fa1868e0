// Reports the overlaps of its object's collider to the character or field object above it, even if a touch area lies
// between the two. Stairs add one of these to each of their colliders.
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
