// A zone as the scene shows it: the areas that are opened together. CDZone is its record.
#pragma once

#include "engine/scene/Component.h"

class VtFieldArea;

class VtFieldZone final : public Component {
    CLASS_TYPE(VtFieldZone)

public:
    std::vector<Ref<VtFieldArea>> MyAreaList;
};
