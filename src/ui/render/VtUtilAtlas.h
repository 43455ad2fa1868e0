// Gives sprites their pictures, and switches them between an atlas and its gray and shine twins.
#pragma once

class Node;
class Sprite;
enum class Type_AtlasType : int32_t;

namespace VtUtil {

// Shows a picture that a table names. Does nothing without a sprite, or before the atlases are loaded.
void SetAtlasSprite(Sprite* sprite, Type_AtlasType atlasType, const std::string& name);

// Switch a sprite to the gray or shining twin of its atlas, or back. The functions for a node change the node's sprite.
// With childAll, they change all sprites in the subtree, even inactive sprites.
void SetGrayScale(Sprite* sprite, bool grayScale);
void SetGrayScale(Node* object, bool grayScale, bool childAll = false);
bool IsGrayScale(const Sprite* sprite);
bool IsGrayScale(const Node* object);
void SetShineAtlas(Sprite* sprite, bool useShineAtlas);
void SetShineAtlas(Node* object, bool useShineAtlas, bool childAll = false);
bool IsShineAtlas(const Sprite* sprite);
bool IsShineAtlas(const Node* object);

}  // namespace VtUtil
