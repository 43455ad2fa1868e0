// The quests of a returning player.
#pragma once

#include "ui/window/VtUIWindow.h"

class VtUIWindowQuestRetentionMain final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowQuestRetentionMain)

public:
    void UpdateQuestList();
};
