#include "game/field/scenery/VtFieldStaticObject.h"

#include "core/settings/Constants.h"

DESCRIBE_EMPTY(VtFieldStaticObject, VtFieldObject)

// Notes its sorting orders, since walking characters are fitted in between those of standing objects.
void VtFieldStaticObject::SetSpriteDepth(const std::string& sortinglayerName, int32_t& depth) {
    MyStartSortingOrder = depth;
    MyLastSortingLayerName = sortinglayerName;
    VtFieldObject::SetSpriteDepth(sortinglayerName, depth);
    MyLastSortingOrder = depth;
    depth += Constants::FIELD_OBJECT_SPRITE_DEPTH_GAP;
}
