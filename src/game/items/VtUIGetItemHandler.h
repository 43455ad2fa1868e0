// A component for a button that takes the player to a place where an item is available, such as the shop.
#pragma once

#include "engine/scene/Component.h"
#include "game/items/VtGetItemMgr.h"

class VtUIGetItemHandler final : public Component {
    CLASS_TYPE(VtUIGetItemHandler)

public:
    // Leads the player to a source of the item that the item information window shows.
    void OnButton_GetItemQuickMove();
    // Leads the player to a source of the items that a quest step or a daily mission asks for.
    void OnButton_QuestQuickMove();

    eQuickMove QuickMove = eQuickMove::None;
};
