// The quest book.
#pragma once

#include "ui/window/VtUIWindow.h"

class VtUIWindowQuestMain final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowQuestMain)

public:
    enum class eSetQuestInfoResult : int32_t { None = 0, QuestMode = 1, CutSceneMode = 2 };

    // Opens a quest, with its cut scene first if it has one. None for an unknown quest.
    eSetQuestInfoResult SetQuestInfo(int32_t QuestID);
    void UpdateQuestInfo();
    // How many of an item the step needs whose shortcut was taken last.
    int32_t CurrentQuestRequireCount(int32_t CurrentTargetItemId) const;

    // Sends the quest's villager away.
    void OutQuestNpc();
};
