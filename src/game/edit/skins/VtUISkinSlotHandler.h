// The picture on a button that stands for a room's wall or floor skin.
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
