// Shows the icon of a wall or floor skin on a button of a VtUIRoomSkinSlot.
#pragma once

#include "engine/scene/Component.h"
#include "generated/enums/Type_ItemPlaceSkinType.h"

class Sprite;
class VtUIRoomSkinSlot;

class VtUISkinSlotHandler final : public Component {
    CLASS_TYPE(VtUISkinSlotHandler)

public:
    // Show a skin's icon, or the icon for an empty slot. False if mSprite is null.
    bool SetSprite(const std::string& spriteName);
    bool ResetSprite();

    // Set by the layout.
    Ref<VtUIRoomSkinSlot> roomSkinSlot;
    Ref<Sprite> mSprite;
    Type_ItemPlaceSkinType skinType{};
    std::string defaultIconName;

    bool isItemInstalled = false;
};
