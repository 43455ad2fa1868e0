// A component on a button that leads to one of the places where an item can be had.
#pragma once

#include "engine/scene/Component.h"
#include "game/items/VtGetItemMgr.h"

class VtUIGetItemHandler final : public Component {
    CLASS_TYPE(VtUIGetItemHandler)

public:
    // For the item that the item information shows.
    void OnButton_GetItemQuickMove();
    // For the items of the quest's step that the shortcut window shows.
    void OnButton_QuestQuickMove();

    eQuickMove QuickMove = eQuickMove::None;
};
