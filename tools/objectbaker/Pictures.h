// Paints the objects' sprites and icons, and a contact sheet on which artists can check the drawings.
#pragma once

#include "objectbaker/Orders.h"

// The name by which templates refer to the sprite collection with all layers.
inline const std::string OBJECT_SPRITES = "@sp_objs/objects";

// The game enlarges a layer's sprite by this factor. Shadows and lights are blurred, so small sprites are enough.
inline int MagnificationOf(Layer layer) { return layer == Layer::Shadow || layer == Layer::Light ? 3 : 1; }
constexpr int LIGHT_MAGNIFICATION = 3;  // for the sprites that LightName names

// Objects are drawn with light from the left. While the game shows an object mirrored, an overlay sprite with this name
// corrects the light on the layer.
inline std::string LightName(const ObjectDrawing& drawing, Layer layer) {
    return drawing.SpriteName(layer) + "_mirrored";
}

SheetDrawing DrawObjectSprites(const ObjectDrawings& drawings);
SheetDrawing DrawObjectIcons(const Orders& orders);

// Paints each object over its tiles, with a dot on each seat and the outline of the area on which things can be
// stacked.
Picture PaintObjectSheet(const std::vector<ObjectOrder>& objects);
