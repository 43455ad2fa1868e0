#include "game/hud/CDMainMenu.h"

DESCRIBE(CDMainMenu, Context, OBSERVED(TimelineAlarmCount), OBSERVED(SocialAlarmCount),
         OBSERVED(GuideBook_ShowNewBadge))
