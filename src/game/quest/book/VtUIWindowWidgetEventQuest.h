// The HUD's icon of the event for returning players.
#pragma once

#include "engine/base/Date.h"
#include "engine/scene/Component.h"

class Label;

class VtUIWindowWidgetEventQuest final : public Component {
    CLASS_TYPE(VtUIWindowWidgetEventQuest)

public:
    Ref<Node> m_EventQuest, m_arrow;
    Ref<Label> m_RemainTime;

    // Shows the icon until the event ends.
    void UpdatrEventQuest();
    void SetEventQuestArrow(bool bol);

private:
    void OnCreated() override { UpdatrEventQuest(); }
    void OnFrame() override;

    Date ExpireTime;
    bool m_first = false;  // nothing has been claimed yet
};
