/*
 * Describes the context without fields, and SetEmpty only calls NotBuilt.
 */
#include "game/shop/CDExchangeItem.h"

#include "game/NotBuilt.h"

DESCRIBE_EMPTY(CDExchangeItem, Context)

void CDExchangeItem::SetEmpty() { NotBuilt(); }
