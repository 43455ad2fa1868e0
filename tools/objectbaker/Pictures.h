// Paints the objects' sprites and icons, and a contact sheet on which artists can check the drawings.
#pragma once

#include "objectbaker/Orders.h"

// The name by which templates refer to the sprite collection with all layers.
inline const std::string OBJECT_SPRITES = "@sp_objs/objects";

// The game enlarges a layer's sprite by this factor. Shadows and lights are blurred, so small sprites are enough.
inline int MagnificationOf(Layer layer) { return layer == Layer::Shadow || layer == Layer::Light ? 3 : 1; }
constexpr int LIGHT_MAGNIFICATION = 3;  // the game enlarges the light overlays of mirrored objects by this factor

// The name of the sprite that corrects the light on a layer. Objects are drawn with light from the left, so the game
// draws this sprite over the layer while the object is mirrored.
inline std::string LightName(const ObjectDrawing& drawing, Layer layer) {
    return drawing.SpriteName(layer) + "_mirrored";
}

SheetDrawing DrawObjectSprites(const ObjectDrawings& drawings);
SheetDrawing DrawObjectIcons(const Orders& orders);

// Paints each object over its tiles. Each seat gets a dot, and the area on which things can be stacked gets an outline.
Picture PaintObjectSheet(const std::vector<ObjectOrder>& objects);
