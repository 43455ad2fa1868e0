// Requests about the comments on the timeline's articles, what readers do with an article, and the notices that tell
// the player what others have done.
#pragma once

#include "engine/scene/Routine.h"
#include "generated/net/timeline.h"
#include "ui/layout/PagedList.h"

namespace VtRequest {

// Loves an article, or takes that back. The player sees the change already.
Routine _Timeline_PreferArticle(Text articleId, bool Value);
// Deletes one of the player's own articles.
Routine _Timeline_RemoveArticle(Text articleId);
// Both hide an article from the player; the first also tells the operators.
Routine _Timeline_ReportArticle(Text articleId);
Routine _Timeline_DiscardArticle(Text articleId);
// Opens an article, if it is still there.
Routine _Timeline_GetArticle(Text contentId);

// An article's comments, and what readers do with a comment.
Routine _Timeline_GetTimeLineComments(Text articleId, ListPage page);
Routine _Timeline_WriteComment(WriteComment com);
Routine _Timeline_LoveComment(Comment comment, bool loveOrNot);
Routine _Timeline_DeleteComment(Comment delComment);
Routine _Timeline_ReportComment(Comment ReportComment);
Routine _Timeline_DiscardComment(Comment DiscardComment);

// The number of new notices, and a page of their list. After the first page, none counts as new.
Routine _Timeline_GetPlayerNoticeCount();
Routine _Timeline_GetPlayerNotices(ListPage page);
// Marks a notice as read or deletes it, and opens the article that it is about.
Routine _Timeline_ReadPlayerNotice(int64_t noticeSeq, Text contentId);
Routine _Timeline_DeletePlayerNotice(int64_t noticeSeq, Text contentId);

}  // namespace VtRequest
