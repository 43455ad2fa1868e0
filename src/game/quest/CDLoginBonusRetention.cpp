/*
 * Describes CDLoginBonusRetention as a Context with no observed members; both SetByNimbo overloads
 * call NotBuilt.
 */
#include "game/quest/CDLoginBonusRetention.h"

#include "game/NotBuilt.h"

DESCRIBE_EMPTY(CDLoginBonusRetention, Context)

void CDLoginBonusRetention::SetByNimbo(const CheckInGamePromotionRes& res) { NotBuilt(); }

void CDLoginBonusRetention::SetByNimbo(const GetTodayInGamePromotionsRes& res) { NotBuilt(); }
