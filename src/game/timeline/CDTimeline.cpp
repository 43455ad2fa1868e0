/*
 * Registers the timeline's two counts as observed values of its context.
 */
#include "game/timeline/CDTimeline.h"

DESCRIBE(CDTimeline, Context, OBSERVED(NewArticleCount), OBSERVED(NoticeCount))
