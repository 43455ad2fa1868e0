// The window that shows the reward for checking in. Beside the reward is a picture: a sun for the daily reward, or a
// gift for a full week or month.
#pragma once

#include "engine/bind/Context.h"
#include "game/player/SharedContext.h"
#include "ui/window/VtUIWindow.h"

class Label;
class VtUIItemIcon;

class CDGuildAttendResult final : public Context, public SharedContext<CDGuildAttendResult> {
    CLASS_TYPE(CDGuildAttendResult)

public:
    // Reads the reward from the row with this id in the table GuildReward. Does nothing if there is no such row.
    void SetAttendReward(int32_t rewardId);

    OBSERVABLE(int32_t, RewardID, 0)  // an item id
    OBSERVABLE(int32_t, RewardCount, 0)
};

class VtUIWindowGuildAttendResult final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowGuildAttendResult)

public:
    // Shows the reward that CDGuildAttendResult holds. The type is 1 for a day, and 2 for a full week or month.
    void ShowResultWindow(int32_t rewardType);

    // Set by the layout.
    Ref<Label> m_CountLabel;
    Ref<VtUIItemIcon> m_RewardIcon;
    Ref<Node> m_Certificate, m_Box;
};
