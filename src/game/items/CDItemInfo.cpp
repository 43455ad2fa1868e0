#include "game/items/CDItemInfo.h"

DESCRIBE_EMPTY(CDItemInfo, Context)
