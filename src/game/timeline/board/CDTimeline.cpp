#include "game/timeline/board/CDTimeline.h"

DESCRIBE(CDTimeline, Context, OBSERVED(NewArticleCount), OBSERVED(NoticeCount))
