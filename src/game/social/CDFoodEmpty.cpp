/*
 * Registers IsAbleRefresh as an observed field, so that bound views can follow it.
 */
#include "game/social/CDFoodEmpty.h"

DESCRIBE(CDFoodEmpty, Context, OBSERVED(IsAbleRefresh))
