// Requests about the timeline's articles and their comments, and about the notices of what others have done.
#pragma once

#include "engine/scene/Routine.h"
#include "generated/net/timeline.h"
#include "ui/layout/PagedList.h"

namespace VtRequest {

// Tells the server that the player loves an article, or no longer does. The screen shows the change already.
Routine _Timeline_PreferArticle(Text articleId, bool Value);
// Deletes one of the player's own articles.
Routine _Timeline_RemoveArticle(Text articleId);
// Hide an article from the player. Reporting it also tells the operators.
Routine _Timeline_ReportArticle(Text articleId);
Routine _Timeline_DiscardArticle(Text articleId);
// Opens an article, if it is still there.
Routine _Timeline_GetArticle(Text contentId);

// Load an article's comments, write one, and love, delete, report or hide one.
Routine _Timeline_GetTimeLineComments(Text articleId, ListPage page);
Routine _Timeline_WriteComment(WriteComment com);
Routine _Timeline_LoveComment(Comment comment, bool loveOrNot);
Routine _Timeline_DeleteComment(Comment delComment);
Routine _Timeline_ReportComment(Comment ReportComment);
Routine _Timeline_DiscardComment(Comment DiscardComment);

// The number of new notices, and a page of all notices. Loading the first page sets the number to 0.
Routine _Timeline_GetPlayerNoticeCount();
Routine _Timeline_GetPlayerNotices(ListPage page);
// Mark a notice as read, or delete it. Both then open the article that the notice is about.
Routine _Timeline_ReadPlayerNotice(int64_t noticeSeq, Text contentId);
Routine _Timeline_DeletePlayerNotice(int64_t noticeSeq, Text contentId);

}  // namespace VtRequest
