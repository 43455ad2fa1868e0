#include "game/quest/bonus/CDLoginBonusMonthly.h"

#include "game/NotBuilt.h"

DESCRIBE_EMPTY(CDLoginBonusMonthly, Context)

void CDLoginBonusMonthly::SetByNimbo(const CheckInGamePromotionRes& res) { NotBuilt(); }
