/*
 * Registers the component without layout fields; both of its methods only call NotBuilt and ignore
 * their arguments.
 */
#include "game/edit/VtUIRoomSkinSlot.h"

#include "game/NotBuilt.h"

DESCRIBE_EMPTY(VtUIRoomSkinSlot, Component)

void VtUIRoomSkinSlot::SetSlotIcon(eVtFieldAreaKind, Type_AtlasType, const std::string&) { NotBuilt(); }

void VtUIRoomSkinSlot::SetSkinByDrag(const VtUILayoutInventorySlot::ItemSlotData& slotData) { NotBuilt(); }
