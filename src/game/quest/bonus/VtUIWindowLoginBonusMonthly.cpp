#include "game/quest/bonus/VtUIWindowLoginBonusMonthly.h"

#include "game/NotBuilt.h"
#include "game/quest/bonus/CDLoginBonusMonthly.h"
#include "ui/window/VtUIPlainWindow.h"

DESCRIBE_NOT_BUILT(VtUIWindowLoginBonusMonthly, VtUIWindow)

void VtUIWindowLoginBonusMonthly::ShowMonthLoginBonus(CDLoginBonusMonthly& loginBonus, bool bShowResult) { NotBuilt(); }
