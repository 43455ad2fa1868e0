// One balloon over the field. VtUIPanelFieldBalloon owns it, and the object below it refers to it.
#pragma once

#include "engine/base/Geometry.h"
#include "engine/scene/Object.h"

class VtUIFieldBalloonInfo final : public Object {
public:
    // Gives the balloon's renderers the orders from `depth` on, and advances it past them.
    void SetSpriteDepth(const std::string& sortingLayerName, int32_t& depth);

    glm::vec3 SrcWorldPos{0};  // the point of the field over which it floats
};
