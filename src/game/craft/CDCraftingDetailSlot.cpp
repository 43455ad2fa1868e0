#include "game/craft/CDCraftingDetailSlot.h"

DESCRIBE_EMPTY(CDCraftingDetailSlot, Context)
