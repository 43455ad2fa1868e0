/*
 * Registers the four observed flags of the timeline's settings.
 */
#include "game/timeline/board/CDTimelineSetting.h"

DESCRIBE(CDTimelineSetting, Context, OBSERVED(IsShare), OBSERVED(IsDelete), OBSERVED(IsHide), OBSERVED(IsReport))
