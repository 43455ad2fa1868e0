// The two buttons over an open zone that show its wall and floor skins while skins are edited.
#pragma once

#include "engine/scene/Component.h"
#include "game/items/slots/VtUILayoutInventorySlot.h"

enum class eVtFieldAreaKind : int32_t;
enum class Type_AtlasType : int32_t;

class VtUIRoomSkinSlot final : public Component {
    CLASS_TYPE(VtUIRoomSkinSlot)

public:
    // Shows the icon of the wall's or the floor's skin; the empty name hides its button.
    void SetSlotIcon(eVtFieldAreaKind kind, Type_AtlasType atlasType, const std::string& name);
    // A skin was dropped on the slot.
    void SetSkinByDrag(const VtUILayoutInventorySlot::ItemSlotData& slotData);
};
