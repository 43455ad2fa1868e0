// The monthly login bonus.
#pragma once

#include "game/quest/bonus/VtUIWindowLoginBonus.h"

class VtUIWindowLoginBonusMonthly final : public VtUIWindowLoginBonus {
    CLASS_TYPE(VtUIWindowLoginBonusMonthly)

public:
    void OnShowAfter() override;

    // Set by the layout.
    Ref<Label> m_MonthLabel;
};
