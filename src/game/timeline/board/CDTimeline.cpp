/*
 * Registers the timeline's observable values; UIType, a plain member, isn't among them.
 */
#include "game/timeline/board/CDTimeline.h"

DESCRIBE(CDTimeline, Context, OBSERVED(NewArticleCount), OBSERVED(NoticeCount), OBSERVED(Refresh),
         OBSERVED(IsArticleEmpty), OBSERVED(IsShowWriteComment), OBSERVED(IsWriteComment), OBSERVED(RemainText))
