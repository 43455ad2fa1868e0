#include "script/FieldTargets.h"

#include "game/NotBuilt.h"

std::vector<glm::vec2> FieldTargets::FindTile(glm::ivec2) { return NotBuilt(std::vector<glm::vec2>()); }
std::vector<glm::vec2> FieldTargets::FindItems(int32_t) { return NotBuilt(std::vector<glm::vec2>()); }
