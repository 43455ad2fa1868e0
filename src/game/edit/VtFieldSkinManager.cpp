#include "game/edit/VtFieldSkinManager.h"

#include "game/field/render/kit2dSpriteCollectionData.h"
#include "game/NotBuilt.h"

DESCRIBE(VtFieldSkinManager, Component, FIELD(_roomSkinSpriteCollectionList))

VtUIRoomSkinSlot* VtFieldSkinManager::GetSkinSlot(const VtFieldArea&) const { return NotBuilt(nullptr); }
