#include "game/field/grid/VtFieldArea.h"

#include "game/NotBuilt.h"

DESCRIBE(VtFieldArea, Component, FIELD(AreaKind))

void VtFieldArea::SetAreaSprite(const std::string&) { NotBuilt(); }

bool VtFieldArea::IsAreaSpriteLoadingCompleate() const { return NotBuilt(true); }
