// The quests of a returning player.
#pragma once

#include "ui/window/VtUIWindow.h"

class VtUIWindowQuestRetentionMain final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowQuestRetentionMain)

public:
    void UpdateQuestList();
    // How many of an item the step needs whose shortcut was taken last.
    int32_t CurrentQuestRequireCount(int32_t CurrentTargetItemId) const;
};
