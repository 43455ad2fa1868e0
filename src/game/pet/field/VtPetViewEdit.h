// The skeletons of a scene in which artists check the pets that they draw.
#pragma once

#include "engine/scene/Component.h"

class SkeletonAnimation;

class VtPetViewEdit final : public Component {
    CLASS_TYPE(VtPetViewEdit)

public:
    List<Ref<SkeletonAnimation>> skelAnim = List<Ref<SkeletonAnimation>>(5);  // set by the scene
};
