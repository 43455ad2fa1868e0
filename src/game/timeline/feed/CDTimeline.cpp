/*
 * Describes CDTimeline as a Context and lists the fields that its header declares with OBSERVABLE,
 * in the same order.
 */
#include "game/timeline/feed/CDTimeline.h"

DESCRIBE(CDTimeline, Context, OBSERVED(NewArticleCount), OBSERVED(NoticeCount), OBSERVED(Refresh),
         OBSERVED(IsArticleEmpty), OBSERVED(IsNoticeEmpyt), OBSERVED(SelectTag), OBSERVED(Sympathy_title),
         OBSERVED(Sympathy_ea), OBSERVED(LoveUserCount), OBSERVED(IsSympathyIcon), OBSERVED(IsShowWriteComment),
         OBSERVED(IsWriteComment), OBSERVED(RemainText))
