#include "game/shop/CDShopNpc.h"

#include "game/NotBuilt.h"

DESCRIBE_EMPTY(CDShopNpc, Context)

void CDShopNpc::SetByDB(const VtDBShopNpc& record) { NotBuilt(); }
