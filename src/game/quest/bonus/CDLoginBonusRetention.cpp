#include "game/quest/bonus/CDLoginBonusRetention.h"

#include "game/NotBuilt.h"

DESCRIBE(CDLoginBonusRetention, Context, OBSERVED(LoginBonusRetentionIconShow))

void CDLoginBonusRetention::SetByNimbo(const CheckInGamePromotionRes& res) { NotBuilt(); }

void CDLoginBonusRetention::SetByNimbo(const GetTodayInGamePromotionsRes& res) { NotBuilt(); }
