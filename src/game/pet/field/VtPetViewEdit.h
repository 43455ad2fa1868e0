// A component for a scene in which artists preview pets. It lists the pets' skeletons.
#pragma once

#include "engine/scene/Component.h"

class SkeletonAnimation;

class VtPetViewEdit final : public Component {
    CLASS_TYPE(VtPetViewEdit)

public:
    List<Ref<SkeletonAnimation>> skelAnim = List<Ref<SkeletonAnimation>>(5);  // set by the scene
};
