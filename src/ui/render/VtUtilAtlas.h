// Sprites between an atlas and its gray and shining twins.
#pragma once

class Node;
class Sprite;

namespace VtUtil {

// A sprite changes over only where atlas and twin name each other. Of an object: its own sprite, or all on it and
// below, inactive ones too.
void SetGrayScale(Sprite* sprite, bool grayScale);
void SetGrayScale(Node* object, bool grayScale, bool childAll = false);
bool IsGrayScale(const Sprite* sprite);
bool IsGrayScale(const Node* object);
void SetShineAtlas(Sprite* sprite, bool useShineAtlas);
void SetShineAtlas(Node* object, bool useShineAtlas, bool childAll = false);
bool IsShineAtlas(const Sprite* sprite);
bool IsShineAtlas(const Node* object);

}  // namespace VtUtil
