/*
 * Describes CDLoginBonusMonthly as a Context with no observed members.
 */
#include "game/quest/CDLoginBonusMonthly.h"

DESCRIBE_EMPTY(CDLoginBonusMonthly, Context)
