// Requests about the timeline's articles and their comments, and about the notices of what others have done.
#pragma once

#include "engine/scene/Routine.h"
#include "generated/net/timeline.h"
#include "ui/layout/PagedList.h"

namespace VtRequest {

// Tells the server whether the player loves an article. The caller updates the screen with VtTimelineMgr::SetLoved.
Routine _Timeline_PreferArticle(Text articleId, bool Value);
// Deletes one of the player's own articles.
Routine _Timeline_RemoveArticle(Text articleId);
// Hide an article from the player. _Timeline_ReportArticle also reports the article to the operators.
Routine _Timeline_ReportArticle(Text articleId);
Routine _Timeline_DiscardArticle(Text articleId);
// Opens an article, if it is still there.
Routine _Timeline_GetArticle(Text contentId);

// Load an article's comments, or write, love, delete, report or hide a comment.
Routine _Timeline_GetTimeLineComments(Text articleId, ListPage page);
Routine _Timeline_WriteComment(WriteComment com);
Routine _Timeline_LoveComment(Comment comment, bool loveOrNot);
Routine _Timeline_DeleteComment(Comment delComment);
Routine _Timeline_ReportComment(Comment ReportComment);
Routine _Timeline_DiscardComment(Comment DiscardComment);

// Load the number of new notices, or one page of the list of all notices. Loading the first page resets the number to
// 0.
Routine _Timeline_GetPlayerNoticeCount();
Routine _Timeline_GetPlayerNotices(ListPage page);
// Mark a notice as read, or delete it. Both functions then open the article that the notice is about.
Routine _Timeline_ReadPlayerNotice(int64_t noticeSeq, Text contentId);
Routine _Timeline_DeletePlayerNotice(int64_t noticeSeq, Text contentId);

}  // namespace VtRequest
