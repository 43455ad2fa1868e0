// The HUD's icon of the event for returning players.
#pragma once

#include "engine/scene/Component.h"

class VtUIWindowWidgetEventQuest final : public Component {
    CLASS_TYPE(VtUIWindowWidgetEventQuest)

public:
    // Shows the icon until the event ends.
    void UpdatrEventQuest();
    void SetEventQuestArrow(bool bol);
};
