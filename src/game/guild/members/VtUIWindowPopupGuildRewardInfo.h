// What checking in brings on how many days in a row, and how long it is until the next day's.
#pragma once

#include "ui/window/VtUIWindow.h"

class Label;

class VtUIWindowPopupGuildRewardInfo final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowPopupGuildRewardInfo)

public:
    void ShowRewardPopUp() { ShowWindow(); }
    void OnShowBefore() override;
    void OnUpdateUI() override;

    // Set by the layout; each has an entry for each of the rewards that fit.
    List<Ref<Label>> m_RewardNames, m_RewardCounts, m_RewardConditions;
};
