// Gives sprites their pictures, and switches sprites between an atlas and its gray or shiny copy.
#pragma once

class Node;
class Sprite;
enum class Type_AtlasType : int32_t;

namespace VtUtil {

// Shows a picture whose name comes from a table. Does nothing without a sprite, or before the atlases are loaded.
void SetAtlasSprite(Sprite* sprite, Type_AtlasType atlasType, const std::string& name);

// Make a sprite gray or shiny, or normal again. With childAll, change all sprites in the node's subtree, even inactive
// sprites.
void SetGrayScale(Sprite* sprite, bool grayScale);
void SetGrayScale(Node* object, bool grayScale, bool childAll = false);
bool IsGrayScale(const Sprite* sprite);
bool IsGrayScale(const Node* object);
void SetShineAtlas(Sprite* sprite, bool useShineAtlas);
void SetShineAtlas(Node* object, bool useShineAtlas, bool childAll = false);
bool IsShineAtlas(const Sprite* sprite);
bool IsShineAtlas(const Node* object);

}  // namespace VtUtil
