#include "game/shop/CDMarket.h"

#include "game/NotBuilt.h"

DESCRIBE_EMPTY(CDMarket, Context)

void CDMarket::SetByDB(const VtDBMarket& dbMarket) { NotBuilt(); }

void CDMarket::CheckChangeAnimObject(VtPlacementObject* placementObject) { NotBuilt(); }
