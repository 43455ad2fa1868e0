/*
 * Describes CDLoginBonus as a Context with no observed members; dailyReset is a plain field.
 */
#include "game/quest/CDLoginBonus.h"

DESCRIBE_EMPTY(CDLoginBonus, Context)
