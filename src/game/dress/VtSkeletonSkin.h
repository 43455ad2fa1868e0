// Sets the skin of an object's skeletons when the object is spawned. Each FieldType can have a different skin.
#pragma once

#include "engine/scene/Component.h"

class VtSkeletonSkin final : public Component {
    CLASS_TYPE(VtSkeletonSkin)

public:
    // Called by the pool.
    void OnSpawned();

    List<std::string> SettingSkinName = List<std::string>(6);  // by FieldType

    // For the content tools.
    bool IsEqualSKin = false;
    List<std::string> SkinNames;
};
