// Tells a field object when a character or another object begins or ceases to overlap this node's collider.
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
