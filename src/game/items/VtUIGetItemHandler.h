// A component on a button that leads to one of the places where an item can be had.
#pragma once

#include "engine/scene/Component.h"
#include "game/items/VtGetItemMgr.h"

class VtUIGetItemHandler final : public Component {
    CLASS_TYPE(VtUIGetItemHandler)

public:
    // Leads to a place where the player can get the item in the item information window.
    void OnButton_GetItemQuickMove();
    // Leads to a place where the player can get the items for the quest step in the shortcut window.
    void OnButton_QuestQuickMove();

    eQuickMove QuickMove = eQuickMove::None;
};
