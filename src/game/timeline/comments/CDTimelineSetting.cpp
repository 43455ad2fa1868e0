/*
 * Registers the four flags as observed, so that bindings can follow them.
 */
#include "game/timeline/comments/CDTimelineSetting.h"

DESCRIBE(CDTimelineSetting, Context, OBSERVED(IsShare), OBSERVED(IsDelete), OBSERVED(IsHide), OBSERVED(IsReport))
