#include "game/quest/bonus/CDLoginBonus.h"

#include "game/NotBuilt.h"

DESCRIBE_EMPTY(CDLoginBonus, Context)

void CDLoginBonus::SetByNimbo(const CheckInGamePromotionRes& res) { NotBuilt(); }

void CDLoginBonus::SetEventCallback() { NotBuilt(); }
