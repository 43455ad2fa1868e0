/*
 * Describes CDRequestSelect as a Context with no observed members.
 */
#include "game/quest/CDRequestSelect.h"

DESCRIBE_EMPTY(CDRequestSelect, Context)
