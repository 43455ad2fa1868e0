// Scenery: an object that belongs to a field's template and has no record.
#pragma once

#include "game/field/objects/VtFieldObject.h"

class VtFieldStaticObject : public VtFieldObject {
    CLASS_TYPE(VtFieldStaticObject)

public:
    void SetSpriteDepth(const std::string& sortinglayerName, int32_t& depth) override;
};
