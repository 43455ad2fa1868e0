// The HUD's list of quests.
#pragma once

#include "ui/window/VtUIWindow.h"

class VtUIWindowRoomQuest final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowRoomQuest)

public:
    bool IsListOpenState() const;
    void UpdateQuestList();
};
