// Where things of the field are on the screen. A point may lie outside it.
#pragma once

#include "engine/base/Geometry.h"

namespace FieldTargets {

// The middle of a tile; nothing without a field.
std::vector<glm::vec2> FindTile(glm::ivec2 tile);
// A point for each placed object of an item.
std::vector<glm::vec2> FindItems(int32_t itemId);

}  // namespace FieldTargets
