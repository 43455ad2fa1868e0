/*
 * AddHarvestList leaves its arguments unused and only calls NotBuilt.
 */
#include "game/shop/CDShopEditBottom.h"

#include "game/NotBuilt.h"

DESCRIBE_EMPTY(CDShopEditBottom, Context)

void CDShopEditBottom::AddHarvestList(const VtPlacementObject&, const CDFarm&, int32_t) { NotBuilt(); }
