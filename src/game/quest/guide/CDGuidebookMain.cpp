/*
 * Describes CDGuidebookMain as a CDProductSearch that adds no fields.
 */
#include "game/quest/guide/CDGuidebookMain.h"

DESCRIBE_EMPTY(CDGuidebookMain, CDProductSearch)
