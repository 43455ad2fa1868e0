/*
 * Describes CDRequestSelect as a CDProductSearch, with no fields of its own.
 */
#include "game/quest/board/CDRequestSelect.h"

DESCRIBE_EMPTY(CDRequestSelect, CDProductSearch)
