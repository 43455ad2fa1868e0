// Offers the places where the items of a quest's step can be had.
#pragma once

#include "game/items/VtGetItemMgr.h"
#include "ui/window/VtUIWindow.h"

enum class Type_ShortcutType : int32_t;

class VtUIWindowQuestStepShortcut final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowQuestStepShortcut)

public:
    Type_ShortcutType GetShortCutType() const;

    List<int32_t> itemIdlist;
    QuickMoves quickMoves;
};
