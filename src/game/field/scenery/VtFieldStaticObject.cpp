#include "game/field/scenery/VtFieldStaticObject.h"

#include "core/settings/Constants.h"

DESCRIBE_EMPTY(VtFieldStaticObject, VtFieldObject)

// Stores the object's sorting orders, and leaves a gap after them for characters who walk in front of the object.
void VtFieldStaticObject::SetSpriteDepth(const std::string& sortinglayerName, int32_t& depth) {
    MyStartSortingOrder = depth;
    MyLastSortingLayerName = sortinglayerName;
    VtFieldObject::SetSpriteDepth(sortinglayerName, depth);
    MyLastSortingOrder = depth;
    depth += Constants::FIELD_OBJECT_SPRITE_DEPTH_GAP;
}
