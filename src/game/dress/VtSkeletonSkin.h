// Gives the skeletons of a pooled object a main skin that depends on the kind of field in which it is spawned.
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
