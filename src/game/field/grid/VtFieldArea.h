// A rectangle or a wall strip of tiles with one meaning: a floor, a wall, a door, a beach. Some kinds show a picture.
#pragma once

#include "engine/scene/Component.h"
#include "generated/enums/eVtFieldAreaKind.h"

class VtFieldArea final : public Component {
    CLASS_TYPE(VtFieldArea)

public:
    // Shows a wall or floor skin; the empty name means the area's own picture.
    void SetAreaSprite(const std::string& spriteName);
    // False while the material of the picture is loading.
    bool IsAreaSpriteLoadingCompleate() const;

    eVtFieldAreaKind AreaKind = eVtFieldAreaKind::Floor;
};
