// The icons at the top right of the HUD: the mailbox, and the event for returning players.
#pragma once

#include "ui/window/VtUIWindow.h"

class VtUIWindowWidgetEventQuest;

class VtUIWindowPanelhudGroupRT final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowPanelhudGroupRT)

public:
    void OnShowAfter() override;
    // Shows or hides the arrow that points at the event.
    void SetEventQuestArrow(bool bol);

    Ref<VtUIWindowWidgetEventQuest> eventQuest;
};
