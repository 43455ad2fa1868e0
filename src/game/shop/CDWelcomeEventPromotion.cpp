/*
 * Passes both methods straight to NotBuilt; HasAbleReward returns what NotBuilt makes of false.
 */
#include "game/shop/CDWelcomeEventPromotion.h"

#include "game/NotBuilt.h"

DESCRIBE_EMPTY(CDWelcomeEventPromotion, Context)

void CDWelcomeEventPromotion::SetByNimbo(const GetWelcomeEventPromotionRes& res) { NotBuilt(); }

bool CDWelcomeEventPromotion::HasAbleReward() const { return NotBuilt(false); }
