// The calendar of the monthly login bonus.
#pragma once

#include "ui/window/VtUIWindow.h"

class CDLoginBonusMonthly;

class VtUIWindowLoginBonusMonthly final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowLoginBonusMonthly)

public:
    void ShowMonthLoginBonus(CDLoginBonusMonthly& loginBonus, bool bShowResult);
};
