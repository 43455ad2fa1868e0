#include "game/edit/VtFieldSkinManager.h"

#include "game/NotBuilt.h"

DESCRIBE_EMPTY(VtFieldSkinManager, Component)

VtUIRoomSkinSlot* VtFieldSkinManager::GetSkinSlot(const VtFieldArea&) const { return NotBuilt(nullptr); }
