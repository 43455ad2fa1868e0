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
};
