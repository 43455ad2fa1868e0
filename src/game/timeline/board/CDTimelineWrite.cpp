/*
 * Registers two observed values for writing posts; Init only calls NotBuilt.
 */
#include "game/timeline/board/CDTimelineWrite.h"

#include "game/NotBuilt.h"

DESCRIBE(CDTimelineWrite, Context, OBSERVED(IsWrite), OBSERVED(RemainText))

void CDTimelineWrite::Init() { NotBuilt(); }
